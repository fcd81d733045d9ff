// What a page says above itself: toasts and the spinner.
#include "platform/views/PageMessages.h"

#include <algorithm>
#include <string>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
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

struct ToastBox : Chained<ToastBox, HostView> {
  ToastBox(std::string said, double end) : text(std::move(said)), until(end) {}
  const std::string text;
  const double until;
};

// A new toast takes the place of the last one.
void showToast(PageHost& page, std::string_view text, double seconds) {
  HostView& layer = page.window().above(PageWindow::Above::Toast).touchable(false);
  layer.removeAll();
  ToastBox& box = layer.add<ToastBox>(std::string(text), page.now() + seconds);
  box.center().padding({16, 11, 16, 11}).background(Ground).corner(10);
  box.add<HostLabel>()
      .text(text)
      .font(15)
      .color(white())
      .align(Align::Center)
      .lines(0)
      .lineSpacing(3)
      .maxWidth(ToastWidth);
  page.animate(box).alpha(FirstAlpha, 1).seconds(MessageFadeIn).start();
  const Ref<HostView> kept(box);
  page.after(seconds, page.life(), [&page, kept] { page.animate(*kept).alpha({}, 0).seconds(MessageFadeOut).start(); });
  page.after(seconds + MessageFadeOut, page.life(), [kept] { kept->removeFromParent(); });
}

const ToastBox* toastOf(PageHost& page) {
  const auto& said = page.window().above(PageWindow::Above::Toast).children();
  const auto* toast = said.empty() ? nullptr : dynamic_cast<const ToastBox*>(said.back().get());
  return toast && toast->until > page.now() ? toast : nullptr;
}

struct Spinner : Chained<Spinner, HostView> {};

Ref<HostView> spinnerOf(const PageHost& page) {
  const auto& views = page.window().above(PageWindow::Above::Loading).children();
  const auto isSpinner = [](const Ref<HostView>& view) { return dynamic_cast<Spinner*>(view.get()) != nullptr; };
  const auto found = std::ranges::find_if(views, isSpinner);
  return found == views.end() ? nullptr : *found;
}

}  // namespace

void PageHost::toast(std::string_view text, double seconds, int style) {
  if (text.empty()) return;
  if (m_host.onCall) m_host.onCall("toast", Value::map({{"text", text}, {"seconds", seconds}, {"style", style}}));
  showToast(*this, text, seconds);
}

void handOnToast(PageHost& closed, PageHost& next) {
  const ToastBox* toast = toastOf(closed);
  if (toast && !toastOf(next)) showToast(next, toast->text, toast->until - next.now());
}

void PageHost::showLoading() {
  if (spinnerOf(*this)) return;
  HostView& veil = window().above(PageWindow::Above::Loading).add<Spinner>().fill().swallow();
  HostView& box = veil.add<HostView>().size(80, 80).center().background(Ground).corner(14);
  HostCanvasView& arc =
      box.add<HostCanvasView>().size(SpinnerSide, SpinnerSide).center().onDraw([](Painter& painter, Rect area) {
        const double radius = area.width / 2 - 2;
        painter.stroke(Path().arc(area.center(), radius, 0, 360), 3, white(0.25));
        painter.stroke(Path().arc(area.center(), radius, -90, 90), 3, white());
      });
  animate(box).alpha(FirstAlpha, 1).seconds(MessageFadeIn).start();
  animate(arc).rotate(0, 360).seconds(SpinnerTurn).curve(Curve::Linear).times(HostAnimation::Forever).start();
}

void PageHost::hideLoading() {
  if (const Ref<HostView> spinner = spinnerOf(*this)) spinner->removeFromParent();
}

}  // namespace kx
