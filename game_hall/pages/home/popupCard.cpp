/*
 * Gives the home popups a common look and a common way to wait. whenInSight delays a notice until
 * nothing lies in the window's dialog layer, openPopup makes the card, and the add functions put a
 * face, a main button and a cancel line on it. The buttons keep references to views and page, so
 * they rely on being part of the sheet they act on.
 */
#include "game_hall/pages/home/popupCard.h"

#include <utility>

#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallContext.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {

void whenInSight(PageHost& page, const LifeSign& owner, std::function<void()> show) {
  constexpr double Pause = 0.5;
  // Runs show within this very call if the way is clear. Otherwise it looks again every half
  // second: a dialog closed 0.2 seconds after a look delays the notice by another 0.3.
  if (page.window().above(PageWindow::Above::Dialog).children().empty()) return show();
  page.after(Pause, owner, [&page, owner, show = std::move(show)] { whenInSight(page, owner, show); });
}

PopoverContainerView& openPopup(const HallContext& hall, HostView& layer, const PopupLook& look) {
  constexpr double Beside = 30;
  PopoverContainerView& sheet = openCenterCard(
      hall.page(), &layer,
      {.width = look.width, .dim = look.dim, .closesOutside = look.closesOutside, .turnedAway = look.turnedAway});
  // Without a fixed width the limit follows the window: a column of 375 gives a card of at most
  // 315. A width from the look is left as it is.
  if (look.width == 0)
    hall.page().window().onSize(sheet, [&hall, &sheet](Size) { sheet.panel().maxWidth(hall.column() - 2 * Beside); });
  return sheet;
}

HostImageView& addPopupFace(HostView& card, std::string_view picture, double side) {
  // Half the side as corner makes a circle, such as 78 for a side of 156.
  return card.add<HostImageView>().image(picture).size(side, side).corner(side / 2).border(1.5, {238, 240, 246});
}

HostLabel& addPopupButton(const HallContext& hall, HostView& card, std::string_view text,
                          std::function<void()> action) {
  HostLabel& button = addCardText(card, text, 14, white(), Weight::Medium).lines(1);
  button.size(200, 50).corner(25).background(PopupBlue).marginTop(26);
  hall.host().lastTap.guard(button, std::string(text));
  return button.onTap([&page = hall.page(), &button, action = std::move(action)] {
    // Comes before the action, which may dismiss the sheet that holds the button.
    safeClick(page, button);
    action();
  });
}

HostLabel& addPopupCancel(PopoverContainerView& sheet, std::string_view text) {
  HostLabel& button = addCardText(sheet.panel(), text, 14, PopupQuiet).lines(1);
  return button.size(200, 40).marginTop(6).marginBottom(-14).onTap([&sheet] { sheet.dismiss(); });
}

}  // namespace kx::hall
