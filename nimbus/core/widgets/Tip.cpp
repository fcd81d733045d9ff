/*
 * Lays a tip over the page's window and takes it away after some seconds, at a press or when the
 * window changes its size. These ways meet in end(), which calls `m_ended` before the fade.
 * showTipOnce() uses that call to store its key, so a tip counts as seen when it ends and not when
 * it appears.
 */
#include "nimbus/core/widgets/Tip.h"

#include <algorithm>
#include <string>
#include <utility>

#include "nimbus/core/NimbusContext.h"
#include "nimbus/core/look.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {
namespace {

constexpr double Height = 54, TipGap = 5, Shown = 3, Fade = 0.2, Edge = 10;

}  // namespace

Tip::Tip(PageHost& page, double seconds, std::function<void()> ended) : m_page(page), m_ended(std::move(ended)) {
  fill();
  page.after(seconds, *this, [this] { end(); });
  page.window().onSizeChanged(*this, [this](Size) { end(); });  // what it points at has moved
}

bool Tip::pressed() {
  end();
  return false;
}

void Tip::end() {
  if (m_ended) m_ended();
  // A tip that fades takes no more touches; it is silenced after the same 0.2 seconds that the
  // fade lasts.
  touchable(false);
  m_page.animate(*this).alpha({}, 0).seconds(Fade).start();
  m_page.after(Fade, *this, [this] { silence(*this); });
}

void showTipOnce(NimbusContext& nimbus, HostView& button, const ButtonTip& tip) {
  if (Value(nimbus.host().preferences.get(tip.key, "0")).num(1) != 0) return;
  PageHost& page = nimbus.page();
  const Rect place = button.frameInWindow();
  if (place.empty()) return;
  // Centred over the button but 10 points from the window's edges. With a width of 194 in a window
  // of 390, a button centred at 370 asks for 273 and gets 390 - 194 - 10 = 186. The window must be
  // at least 20 points wider than the tip.
  const double left = std::clamp(place.center().x - tip.width / 2, Edge, page.window().size().width - tip.width - Edge);
  // The key is copied into a string, as this runs after the caller's view of it may have ended.
  const auto remember = [&host = nimbus.host(), key = std::string(tip.key)] { host.preferences.set(key, "1"); };
  HostView& bubble = page.window().add<Tip>(page, Shown, remember).add<HostView>();
  bubble.placeAt({left, place.y - Height - TipGap, tip.width, Height});
  bubble.add<HostView>().size(15, 15).left(place.center().x - left - 7.5).bottom(5).rotate(45).background(tip.ground);
  HostView& body = bubble.add<HostView>().width(Dim::match()).height(44).corner(8).background(tip.ground);
  addNightText(body, tip.text, 15).center();
}

void showHelpTip(NimbusContext& nimbus, HostView& button, Color ground) {
  showTipOnce(nimbus, button, {.key = "key_has_guide_help", .text = "有烦恼就向陌生人求助吧", .ground = ground});
}

}  // namespace kx::nimbus
