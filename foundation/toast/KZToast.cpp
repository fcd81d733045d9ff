/*
 * Shows a message in a label that is made for it and removed after its fade out. Nothing else
 * keeps track of the label: nested callbacks carry it from one stage to the next.
 */
#include "foundation/toast/KZToast.h"

#include <algorithm>

#include "foundation/page/leadOn.h"
#include "platform/PageHost.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double Fade = 0.3, DefaultSeconds = 1.5;
constexpr double Slack = 86, Widest = 245;
constexpr double MeasuredSize = 15;  // a little larger than it is drawn

}  // namespace

void KZToast(PageHost& page, std::string_view text, const ToastLook& look) {
  if (text.empty() || text == "nil") return;
  // A container given by the caller is used even when another page is on top. The phone's toast
  // gets only the text and the time, where a negative time stands for the default.
  if (!look.container && !isOnTop(page)) return page.toast(text, look.seconds >= 0 ? look.seconds : DefaultSeconds);
  // A card that is open may be what it speaks of.
  HostView& container = look.container ? *look.container : page.window().above(PageWindow::Above::Dialog);
  HostLabel& label = container.add<HostLabel>();
  label.center().centerY(look.offset).touchable(false).background(look.background).alpha(0);
  label.text(text).color(white()).align(Align::Center).lines(0).lineSpacing(1.5);
  if (look.isSmall && look.width <= 0) {
    label.font(14, Weight::Bold).corner(4).padding(Insets::all(6)).maxWidth(0.7 * page.window().size().width);
  } else {
    label.font(MeasuredSize, Weight::Bold).corner(10).padding({26, 18, 26, 18});
    // Takes off the padding of 26 on either side, then adds `Slack`: a text 100 wide gives a label
    // of 186, and one of 200 stops at 245.
    const double natural = label.naturalWidth() - 52;
    label.font(14, Weight::Bold).width(look.width > 0 ? look.width : std::min(natural + Slack, Widest));
  }

  page.animate(label).alpha(0, 1).seconds(Fade).start();
  // The stay is counted from the start of the fade in, so 1.5 seconds include the first 0.3.
  page.after(look.seconds >= 0 ? look.seconds : DefaultSeconds, label, [&page, &label] {
    page.animate(label).alpha(1, 0).seconds(Fade).start();
    page.after(Fade, label, [&label] { label.removeFromParent(); });
  });
}

}  // namespace kx
