#pragma once
#include "nimbus/core/NimbusContext.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostEditText.h"

namespace kx {
struct ApiReply;
}

namespace kx::nimbus {

// What the user calls somebody, for his own eyes. All pages that show that person hear of the new name.
class NimbusIMRemarks final : public Page {
 public:
  NimbusIMRemarks(PageHost& page, const NimbusSettings& settings);

 private:
  void buildField(HostView& column);
  void typed(bool isEmpty);
  void saveRemarks();
  void popBack();

  NimbusContext m_nimbus;
  Ref<HostEditText> m_field;
  Ref<HostView> m_clear;
  Lifetime m_life;
};

}  // namespace kx::nimbus
