/*
 * Shows a bubble over a button until a tap, a new window size or three seconds end it. A layer
 * over the whole window holds the bubble and catches the tap. All three ways run the same `end`,
 * which stores the key and removes the layer if it still has a parent.
 */
#include "nimbus/core/widgets/helpTip.h"

#include <algorithm>
#include <string>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double Height = 54, TipGap = 5, Shown = 3, Edge = 10;

}  // namespace

void showHelpTip(NimbusContext& nimbus, HostView& button, Color ground) {
  showTipOnce(nimbus, button, {.key = "key_has_guide_help", .text = "有烦恼就向陌生人求助吧", .ground = ground});
}

void showTipOnce(NimbusContext& nimbus, HostView& button, const ButtonTip& tip) {
  if (Value(nimbus.host().preferences.get(tip.key, "0")).num(1) != 0) return;
  PageHost& page = nimbus.page();
  const Rect place = button.frameInWindow();
  // A button without a place shows nothing and stores nothing, so the tip can still come another
  // time.
  if (place.empty()) return;
  // A button centred at 40 asks for 40 - 97 = -57 and gets 10; the pointer's left edge then stands
  // at 40 - 10 - 7.5 = 22.5, still under the button's centre.
  const double left = std::clamp(place.center().x - tip.width / 2, Edge, page.window().size().width - tip.width - Edge);
  const Ref<HostView> layer(page.window().add<HostView>().fill());
  const auto end = [&host = nimbus.host(), key = std::string(tip.key)](HostView& shown) {
    host.preferences.set(key, "1");
    if (shown.parent()) silence(shown);
  };
  layer->onTap([end, &shown = *layer] { end(shown); });
  page.window().onSizeChanged(*layer, [end, &shown = *layer](Size) { end(shown); });  // its button has moved
  // This timer hangs on the page's life, so it can fire after a tap has removed the layer. Its Ref
  // keeps the layer alive for the parent check in `end`.
  page.after(Shown, page.life(), [end, layer] { end(*layer); });
  HostView& bubble = layer->add<HostView>().placeAt({left, place.y - Height - TipGap, tip.width, Height});
  bubble.add<HostView>().size(15, 15).left(place.center().x - left - 7.5).bottom(5).rotate(45).background(tip.ground);
  HostView& body = bubble.add<HostView>().width(Dim::match()).height(44).corner(8).background(tip.ground);
  addNightText(body, tip.text, 15).center();
}

}  // namespace kx::nimbus
