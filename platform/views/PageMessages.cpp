// What pages say above themselves: toasts and the spinner.
#include <algorithm>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostCanvasView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"
#include "platform/views/Painter.h"
#include "platform/views/cardLook.h"

namespace kx {
namespace {

constexpr double ToastWidth = 245, MessageFadeIn = 0.15, MessageFadeOut = 0.25;
constexpr Color Ground = Color::pair(black(0.78), {66, 68, 80, 0.96});  // black would be lost on a dark page
constexpr double SpinnerSide = 32, SpinnerTurn = 0.9;

// A type of its own only so that `spinnerOf` can tell it by `dynamic_cast` from the dialogs that
// may share the loading layer.
struct Spinner : Chained<Spinner, HostView> {};

// Null if nothing turns. Asking makes the layer if there is none; `above` takes an empty one for
// no spinner, so dialogs don't go there.
Ref<HostView> spinnerOf(const PageHost& page) {
  const auto& views = page.window().above(PageWindow::Above::Loading).children();
  const auto isSpinner = [](const Ref<HostView>& view) { return dynamic_cast<Spinner*>(view.get()) != nullptr; };
  const auto found = std::ranges::find_if(views, isSpinner);
  return found == views.end() ? nullptr : *found;
}

}  // namespace

void PageHost::toast(std::string_view text, double seconds, int style) { m_host.navigator.toast(text, seconds, style); }

void HostNavigator::toast(std::string_view text, double seconds, int style) const {
  if (text.empty()) return;
  PageHost& page = glass();
  if (const auto& hears = page.host().onCall)
    hears("toast", Value::map({{"text", text}, {"seconds", seconds}, {"style", style}}));
  HostView& layer = page.window().above(PageWindow::Above::Toast).touchable(false);
  // One toast at a time: a new one takes the place of the last.
  layer.removeAll();
  HostView& box = layer.add<HostView>().center().padding({16, 11, 16, 11}).background(Ground).corner(10);
  box.add<HostLabel>()
      .text(text)
      .font(15)
      .color(white())
      .align(Align::Center)
      .lines(0)
      .lineSpacing(3)
      .maxWidth(ToastWidth);
  page.animate(box).alpha(FirstAlpha, 1).seconds(MessageFadeIn).start();
  page.after(seconds, box, [&page, &box] { page.animate(box).alpha({}, 0).seconds(MessageFadeOut).start(); });
  // With `seconds` = 2 the fading starts at 2 and the box goes at 2.25, when it can no longer be
  // seen.
  page.after(seconds + MessageFadeOut, box, [&box] { box.removeFromParent(); });
}

// What is asked while it turns lies in the same layer, and can be answered.
HostView& PageHost::showLoading(bool blocks) {
  // Calls are not counted: a second one only changes whether the spinner blocks, and a single
  // `hideLoading` ends it.
  if (const Ref<HostView> spinner = spinnerOf(*this)) return spinner->touchable(blocks);
  HostView& veil = window().above(PageWindow::Above::Loading).add<Spinner>().fill().swallow().touchable(blocks);
  HostView& box = veil.add<HostView>().size(80, 80).center().background(Ground).corner(14);
  HostCanvasView& arc =
      box.add<HostCanvasView>().size(SpinnerSide, SpinnerSide).center().onDraw([](Painter& painter, Rect area) {
        // 32 / 2 - 2 = 14; half of the stroke of 3 reaches out to 15.5, still inside the 16 that
        // there are.
        const double radius = area.width / 2 - 2;
        painter.stroke(Path().arc(area.center(), radius, 0, 360), 3, white(0.25));
        // The pale ring looks the same at every angle; only this brighter piece lets the turning
        // be seen.
        painter.stroke(Path().arc(area.center(), radius, -90, 90), 3, white());
      });
  animate(box).alpha(FirstAlpha, 1).seconds(MessageFadeIn).start();
  animate(arc).rotate(0, 360).seconds(SpinnerTurn).curve(Curve::Linear).times(HostAnimation::Forever).start();
  return veil;
}

void PageHost::hideLoading() {
  // The spinner is the whole veil, so box and arc go with it, while dialogs in the same layer
  // stay.
  if (const Ref<HostView> spinner = spinnerOf(*this)) spinner->removeFromParent();
}

}  // namespace kx
