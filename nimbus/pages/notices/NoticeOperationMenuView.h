#pragma once
#include <functional>
#include <string_view>

#include "platform/values/Value.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::nimbus {

// What can be done about a notice, as the service names it.
namespace MenuActionType {
inline constexpr std::string_view thank = "THANK", reply = "REPLY", chat = "HAVE_A_CHAT";
}

// The buttons below a notice, in a strip that scrolls when they are many.
class NoticeOperationMenuView {
 public:
  using Tapped = std::function<void(const Value& button)>;
  NoticeOperationMenuView(HostView& parent, Tapped tapped);
  void bindActionList(const Value& buttons);

 private:
  const Tapped m_tapped;
  Ref<HostView> m_view;
  Ref<HostLinearLayout> m_buttons;
};

}  // namespace kx::nimbus
