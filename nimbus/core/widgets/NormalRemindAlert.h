#pragma once
#include <functional>
#include <string_view>

namespace kx {
class HostView;
}

namespace kx::nimbus {

class NimbusContext;
class ZoomCard;

// A question with two buttons. The right one stands out; each may do nothing but close the card.
struct RemindAlert {
  std::string_view title, message = "";
  std::string_view cancel = "取消", confirm = "确定";
  std::function<void()> onConfirm, onCancel = {};
  bool closesOutside = true;   // false: only a button ends it
  bool prefersCancel = false;  // the left button stands out instead
};
// Returns the card. Keep it as `Owned`, so that it closes with the thing that it asks about.
HostView& showNormalRemindAlert(const NimbusContext& nimbus, const RemindAlert& alert);

// A question about meteors. The answer "yes" is counted.
ZoomCard& showProfileAlert(NimbusContext& nimbus, RemindAlert alert);

}  // namespace kx::nimbus
