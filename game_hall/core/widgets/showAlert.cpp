/*
 * Shows a message on a centred card with one or two pill buttons. An empty cancel text decides the
 * form: the card then has a cross and one wide button, otherwise two narrower ones and no cross.
 * Both buttons come from addPill, which closes the sheet before it runs the action.
 */
#include "game_hall/core/widgets/showAlert.h"

#include "foundation/color/palette.h"
#include "foundation/sheet/cardParts.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"

namespace kx::hall {
namespace {

constexpr double Width = 315, Beside = 20;

HostLabel& addPill(HostView& row, PopoverContainerView& sheet, const std::string& text, double width,
                   const std::function<void()>& action) {
  HostLabel& pill = row.add<HostLabel>().text(text).font(14, Weight::Bold).align(Align::Center);
  // The action is copied, so the Alert needn't outlive the call. It may be empty, and is checked
  // before it runs.
  return pill.size(width, 50).corner(25).onTap([&sheet, action] {
    sheet.dismiss(false);  // what follows is tapped at once
    if (action) action();
  });
}

}  // namespace

PopoverContainerView& showAlert(PageHost& page, HostView* layer, const Alert& alert) {
  const bool asks = !alert.cancel.empty();
  PopoverContainerView& sheet =
      openCenterCard(page, layer, {.width = Width, .hasCross = !asks, .turnedAway = alert.cancelled});
  HostLinearLayout& card = sheet.panel().padding({Beside, asks ? 30. : 6., Beside, 30});
  addCardText(card, alert.title, 18, Ink).lines(1).marginTop(asks ? 0 : -12);
  addCardText(card, alert.message, 14, Ink).lineSpacing(4).maxWidth(Width - 70).marginTop(6);
  HostLinearLayout& row = card.add<HostLinearLayout>().across().gap(15).marginTop(30);
  if (asks) {
    // Two pills of 120 and the gap of 15 make 255, which fits into the 275 between the paddings.
    HostLabel& cancel = addPill(row, sheet, alert.cancel, 120, alert.cancelled).color(Ink);
    if (!page.host().system.isIos()) cancel.border(0.5, {200, 200, 200});
  }
  addPill(row, sheet, alert.confirm, asks ? 120 : 200, alert.confirmed)
      .font(14, asks ? Weight::Bold : Weight::Medium)
      .color(white())
      .background(Blue);
  return sheet;
}

}  // namespace kx::hall
