#include "nimbus/cards/starRewardTip.h"

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "nimbus/core/widgets/Tip.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view Key = "Nimbus_star_reward_navigator";
constexpr Size Hint{140, 45};
constexpr double ToEdge = 65, Shown = 2;

}  // namespace

void checkStarRewardTip(NimbusContext& nimbus, HostView& bar, int count) {
  if (nimbus.host().preferences.get(Key, "1") != "1") return;
  nimbus.host().preferences.set(Key, "0");
  if (count > 1) return;

  PageWindow& window = nimbus.page().window();
  HostView& bubble = window.add<Tip>(nimbus.page(), Shown).add<HostView>();
  bubble.placeAt(
      {window.size().width - ToEdge - Hint.width, bar.frameInWindow().center().y - 24, Hint.width, Hint.height});
  bubble.add<HostView>().fill().marginRight(6).corner(8).background(Pill);
  bubble.add<HostView>().size(11, 11).right(1).centerY().rotate(45).background(Pill);
  addNightText(bubble, "长按可连续打赏流星", 13).center().centerX(-6);
}

}  // namespace kx::nimbus
