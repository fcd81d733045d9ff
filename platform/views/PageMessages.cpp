// What a page says above itself: toasts and the spinner. Both live in layers of its window, which hold nothing else.
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/HostCanvasView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"
#include "platform/views/Painter.h"

namespace kx {
namespace {

constexpr double ToastWidth = 245, FadeIn = 0.15, FadeOut = 0.25;
constexpr double FirstAlpha = 0.2;
constexpr double SpinnerSide = 32, SpinnerTurn = 0.9;

}  // namespace

// A new toast takes the place of the last one.
void PageHost::toast(std::string_view text, double seconds, int style) {
  if (text.empty()) return;
  if (m_host.onCall) m_host.onCall("toast", Value::map({{"text", text}, {"seconds", seconds}, {"style", style}}));
  HostView& layer = window().above(PageWindow::Above::Toast).touchable(false);
  layer.removeAll();
  HostView& box = layer.add<HostView>().center().padding({16, 11, 16, 11}).background(black(0.78)).corner(10);
  box.add<HostLabel>()
      .text(text)
      .font(15)
      .color(white())
      .align(Align::Center)
      .lines(0)
      .lineSpacing(3)
      .maxWidth(ToastWidth);
  animate(box).alpha(FirstAlpha, 1).seconds(FadeIn).start();
  const Ref<HostView> kept(box);
  after(seconds, m_life, [this, kept] { animate(*kept).alpha({}, 0).seconds(FadeOut).start(); });
  after(seconds + FadeOut, m_life, [kept] { kept->removeFromParent(); });
}

void PageHost::showLoading() {
  HostView& layer = window().above(PageWindow::Above::Loading);
  if (!layer.children().empty()) return;
  HostView& veil = layer.add<HostView>().fill().swallow();
  HostView& box = veil.add<HostView>().size(80, 80).center().background(black(0.7)).corner(14);
  HostCanvasView& arc =
      box.add<HostCanvasView>().size(SpinnerSide, SpinnerSide).center().onDraw([](Painter& painter, Rect area) {
        const double radius = area.width / 2 - 2;
        painter.stroke(Path().arc(area.center(), radius, 0, 360), 3, white(0.25));
        painter.stroke(Path().arc(area.center(), radius, -90, 90), 3, white());
      });
  animate(box).alpha(FirstAlpha, 1).seconds(FadeIn).start();
  animate(arc).rotate(0, 360).seconds(SpinnerTurn).curve(Curve::Linear).times(HostAnimation::Forever).start();
}

void PageHost::hideLoading() { window().above(PageWindow::Above::Loading).removeAll(); }

}  // namespace kx
