#pragma once
#include <memory>

#include "nimbus/cards/InfoView.h"
#include "nimbus/pages/questions/WorryText.h"
#include "platform/views/HostScrollView.h"

namespace kx::nimbus {

// A stranger's worry on a sheet of letter paper.
class NimbusHelpUserContentView {
 public:
  NimbusHelpUserContentView(HostView& parent, NimbusContext& nimbus, double partOfScreen = 0.6);

  void fillData(const Value& worry);
  HostView& contentView() const { return *m_view; }

 private:
  Ref<HostLinearLayout> m_view;
  Ref<HostScrollView> m_scroll;
  std::unique_ptr<InfoView> m_author;
  std::unique_ptr<WorryText> m_text;
};

}  // namespace kx::nimbus
