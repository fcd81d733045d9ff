/*
 * Builds centred cards of one width, either with a fixed height and free placing or with a title
 * row above a panel that grows. Both switch off the cross of openCenterCard and draw their own,
 * which dismisses the sheet. The two button helpers place their labels by the distance from the
 * bottom of the card's view, so they suit the card of fixed height.
 */
#include "game_hall/core/widgets/cards.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/sheet/cardParts.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {

Card openCard(PageHost& page, const CardLook& look) {
  PopoverContainerView& sheet = openCenterCard(
      page, nullptr, {.width = CardWidth, .dim = look.dim, .hasCross = false, .closesOutside = look.closesOutside});
  // The panel's padding is removed so that the view fills the card and distances count from its
  // edges.
  HostView& view = sheet.panel().padding({}).add<HostView>().size(CardWidth, look.height);
  // The padding leaves 24 for the picture, while the finger has 36.
  HostImageView& cross = view.add<HostImageView>().image("close_gray").size(36, 36).padding(Insets::all(6));
  cross.right(6).top(6).onTap([&sheet] { sheet.dismiss(); });
  return {sheet, view};
}

// Runs the action and leaves the card open; closing it is up to the action.
HostLabel& addCardButton(const Card& card, std::string_view text, double bottom, std::function<void()> action) {
  HostLabel& button = card.view.add<HostLabel>().text(text).font(14, Weight::Medium).color(white());
  button.align(Align::Center).background(Azure).size(200, 50).corner(25).bottom(bottom).centerX();
  return button.onTap(std::move(action));
}

HostLabel& addCancelButton(const Card& card, std::string_view text, double bottom) {
  HostLabel& button = card.view.add<HostLabel>().text(text).font(14).color(Quiet).align(Align::Center);
  // Binds to the sheet and not to the Card, which may be a temporary that is gone before the tap.
  return button.size(200, 48).bottom(bottom).centerX().onTap([&sheet = card.sheet] { sheet.dismiss(); });
}

PopoverContainerView& openCard(PageHost& page, std::string_view title, bool closesOutside, HostView* layer) {
  PopoverContainerView& sheet =
      openCenterCard(page, layer, {.width = CardWidth, .hasCross = false, .closesOutside = closesOutside});
  sheet.panel().padding({}).contentGravity({Align::Start, Align::Start});
  HostView& head = sheet.panel().add<HostView>().width(Dim::match()).height(56);
  head.add<HostLabel>().text(title).font(18, Weight::Medium).color(Ink).centerX().top(20);
  HostImageView& cross =
      head.add<HostImageView>().image("close_gray").size(36, 36).padding(Insets::all(6)).right(8).top(8);
  cross.onTap([&sheet] { sheet.dismiss(); });
  return sheet;
}

}  // namespace kx::hall
