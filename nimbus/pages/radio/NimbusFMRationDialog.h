#pragma once
#include <optional>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/widgets/CountedField.h"
#include "nimbus/pages/radio/RadioForm.h"
#include "platform/services/HostNavigator.h"

namespace kx {
struct ApiReply;
}

namespace kx::nimbus {

// Where a radio show begins, or gets another name and description from its host.
class NimbusFMRationDialog final : public Page {
 public:
  NimbusFMRationDialog(PageHost& page, const NimbusSettings& settings);

 private:
  void gotoCreatPage();
  void cancelConflict();
  void dismiss();

  NimbusContext m_nimbus;
  const bool m_isEdit;
  bool m_isSending = false;
  std::optional<RadioForm> m_form;
  Ref<CountedField> m_title, m_desc;
  Lifetime m_life;
};

}  // namespace kx::nimbus
