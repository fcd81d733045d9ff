/*
 * Builds centred cards on top of `openSheet`, along with the rows that fill them. `openCenterCard`
 * sets up the panel and returns the sheet, so callers add their content afterwards. The cross and
 * a tap on the ground share one closure, which makes both ways of closing act alike. A button is a
 * card text that gets a size, a background and a tap.
 */
#include "foundation/sheet/cardParts.h"

#include "platform/views/HostImageView.h"

namespace kx {
namespace {

constexpr double Beside = 15;  // at least, also when the phone is folded meanwhile

}  // namespace

PopoverContainerView& openCenterCard(PageHost& page, HostView* layer, const CenterCard& look) {
  PopoverContainerView& sheet = openSheet(page, layer, AnimationDirection::Center).ground(black(look.dim));
  // Copies `turnedAway`, because `look` may be gone by the time the user taps. It runs before the
  // dismissal begins.
  const auto close = [&sheet, tell = look.turnedAway] {
    if (tell) tell();
    sheet.dismiss();
  };
  sheet.disableDismissOnTouchOutside(!look.closesOutside).hookDismissOnTouchOutside(close);
  HostLinearLayout& card = sheet.panel();
  card.marginLeft(Beside)
      .marginRight(Beside)
      .maxWidth(look.width)
      .corner(15)
      .clip()
      .padding({20, 6, 20, 24})
      .contentGravity({Align::Center, Align::Start});
  if (look.hasCross) {
    addCross(card, close);
  } else {
    // Replaces the top padding of 6, which counts on the 36 high row of the cross to keep the
    // content off the edge.
    card.padding({20, 26, 20, 24});
  }
  return sheet;
}

void addCross(HostView& card, std::function<void()> tapped) {
  HostView& cross = card.add<HostView>().size(40, 36).gravity({Align::End, Align::Start}).marginRight(-16);
  cross.onTap(std::move(tapped)).add<HostImageView>().image("close_gray").size(24, 24).center();
}

HostLinearLayout& addColumn(HostView& body) {
  return body.add<HostLinearLayout>().width(Dim::match()).contentGravity({Align::Center, Align::Start});
}

HostLabel& addCardText(HostView& card, std::string_view text, double size, Color color, Weight weight) {
  return card.add<HostLabel>().text(text).font(size, weight).color(color).align(Align::Center).lines(0).lineSpacing(3);
}

HostLabel& addCardButton(HostView& card, std::string_view text, std::function<void()> tapped) {
  HostLabel& button = addCardText(card, text, 16, white(), Weight::Semibold).lines(1);
  // The corner is half the height of 46, so both ends are round.
  return button.size(220, 46).corner(23).background(Festive).marginTop(20).onTap(std::move(tapped));
}

}  // namespace kx
