#pragma once
#include <functional>
#include <string_view>

namespace kx {
class HostView;
}

namespace kx::nimbus {

class NimbusContext;
class ZoomCard;

// A question with two buttons. The right one is what the feature would like; either may do nothing but close it.
struct RemindAlert {
  std::string_view title, message = "";
  std::string_view cancel = "取消", confirm = "确定";
  std::function<void()> onConfirm, onCancel = {};
  bool closesOutside = true;   // false: only a button ends it
  bool prefersCancel = false;  // the left button stands out instead
};
// The card is given back, as it must go with what it asks about: keep it as `Owned`.
HostView& showNormalRemindAlert(const NimbusContext& nimbus, const RemindAlert& alert);

// A question about meteors. Whoever agrees is counted.
ZoomCard& showProfileAlert(NimbusContext& nimbus, RemindAlert alert);

}  // namespace kx::nimbus
