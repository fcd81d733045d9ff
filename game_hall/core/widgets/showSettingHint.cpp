/*
 * Asks the user to confirm a switch on a centred card with a picture, a text and one button. The
 * button closes the card and runs the handler, while the cross closes it without telling the
 * caller.
 */
#include "game_hall/core/widgets/showSettingHint.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {

void showSettingHint(PageHost& page, std::string_view text, std::function<void()> confirmed, std::string_view picture) {
  PopoverContainerView& sheet = openSheet(page, nullptr, AnimationDirection::Center).disableDismissOnTouchOutside();
  // The back key gets a handler that does nothing, and taps outside are disabled, so the choice is
  // left to the cross and the button.
  sheet.onBack([] {});
  HostView& card = sheet.panel().width(315).corner(15).add<HostView>().size(315, 373);
  card.add<HostImageView>().image(picture).size(119, 119).top(30.5).centerX();
  card.add<HostLabel>().text("切换提示").font(18).color(Ink).top(175).centerX();
  card.add<HostLabel>().text(text).font(14).color(Quiet).align(Align::Center).lines(4).width(255).top(203).centerX();
  card.add<HostImageView>().image("close_gray").size(24, 24).right(12).top(12).onTap([&sheet] { sheet.dismiss(); });
  HostLabel& sure =
      card.add<HostLabel>().text("确定").font(14, Weight::Medium).color(white()).align(Align::Center).background(Blue);
  // Owns the handler, as the tap comes after this function has returned. An empty one is allowed:
  // the card then just closes.
  sure.size(200, 50).corner(25).bottom(30).centerX().onTap([&sheet, confirmed = std::move(confirmed)] {
    sheet.dismiss();
    if (confirmed) confirmed();
  });
}

}  // namespace kx::hall
