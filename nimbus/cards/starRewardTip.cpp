#include "nimbus/cards/starRewardTip.h"

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr std::string_view Key = "Nimbus_star_reward_navigator";
constexpr Size Hint{140, 45};
constexpr double ToEdge = 65, Shown = 2, Fade = 0.2;

}  // namespace

void checkStarRewardTip(NimbusContext& nimbus, HostView& bar, int count) {
  if (nimbus.host().preferences.get(Key, "1") != "1") return;
  nimbus.host().preferences.set(Key, "0");
  if (count > 1) return;

  PageHost& page = nimbus.page();
  const Rect place = bar.frameInWindow();
  const Size window = page.window().size();
  const Rect hint{window.width - ToEdge - Hint.width, place.center().y - 24, Hint.width, Hint.height};
  const Ref<HostView> layer(page.window().add<HostView>().fill());
  // The meteor button, at the right of the hint, stays free.
  const auto hide = [&page, layer] {
    if (!layer->parent()) return;
    page.animate(*layer).alpha({}, 0).seconds(Fade).start();
    layer->touchable(false);
    page.after(Fade, page.life(), [layer] { silence(*layer); });
  };
  for (const Rect& cover : {Rect{0, 0, window.width, hint.y}, Rect{0, hint.y, hint.right(), hint.height},
                            Rect{0, hint.bottom(), window.width, window.height - hint.bottom()}}) {
    layer->add<HostView>().placeAt(cover).onTap(hide);
  }
  HostView& bubble = layer->add<HostView>().placeAt(hint).touchable(false);
  bubble.add<HostView>().fill().marginRight(6).corner(8).background(Pill);
  bubble.add<HostView>().size(11, 11).right(1).centerY().rotate(45).background(Pill);
  addNightText(bubble, "长按可连续打赏流星", 13).center().centerX(-6);
  page.after(Shown, page.life(), hide);
}

}  // namespace kx::nimbus
