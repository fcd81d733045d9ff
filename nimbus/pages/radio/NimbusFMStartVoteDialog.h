/*
 * Declares the dialog page that keeps its form fields as members, so that a submission can read
 * them.
 */
#pragma once
#include <optional>
#include <vector>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/widgets/CountedField.h"
#include "nimbus/core/widgets/OptionInputView.h"
#include "nimbus/pages/radio/RadioForm.h"
#include "platform/services/HostNavigator.h"

namespace kx::nimbus {

// Where a vote among the listeners of a show is written.
class NimbusFMStartVoteDialog final : public Page {
 public:
  NimbusFMStartVoteDialog(PageHost& page, const NimbusSettings& settings);

 private:
  void gotoCreatPage();
  void dismiss();

  NimbusContext m_nimbus;
  bool m_isSending = false;
  std::optional<RadioForm> m_form;
  Ref<CountedField> m_title;
  // In the order shown, which is also the order in which the options are sent.
  std::vector<Ref<OptionInputView>> m_options;
  Lifetime m_life;
};

}  // namespace kx::nimbus
