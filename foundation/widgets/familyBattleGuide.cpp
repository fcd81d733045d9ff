/*
 * Builds the card of the battle guide from top to bottom: titles, a close picture in the corner, a
 * square of four prizes and the button that leads on. Distances come from the look, so that a
 * caller can resize the card without a change here. The card goes back unattached, and placing it
 * is up to the caller.
 */
#include "foundation/widgets/familyBattleGuide.h"

#include <utility>

#include "foundation/widgets/safeClick.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/LastTap.h"

namespace kx {

Ref<HostView> makeFamilyBattleGuide(PageHost& page, std::function<void()> close, std::function<void()> go,
                                    const BattleGuideLook& look) {
  constexpr Color Purple{106, 64, 205};
  const Ref<HostView> card = makeRef<HostView>();
  card->size(look.card.width, look.card.height)
      .corner(15)
      .swallow()
      .background(Gradient{{{134, 84, 240}, {74, 44, 170}}, Gradient::TopToBottom});
  card->add<HostLabel>().text("参与狼族战").font(18, Weight::Bold).color(white()).centerX().top(look.titleTop);
  card->add<HostLabel>().text("参与狼族战，免费拿礼物").font(14).color(white(0.7)).centerX().top(look.titleTop + 28);
  // Passes `close` on unmoved, as the button below still needs it.
  card->add<HostView>()
      .size(48, 48)
      .right(0)
      .top(0)
      .onTap(close)
      .add<HostImageView>()
      .image("close")
      .size(24, 24)
      .center();

  HostView& prizes = card->add<HostView>().width(2 * look.tile + look.acrossGap).centerX().top(look.tilesTop);
  prizes.height(2 * look.tile + look.downGap);
  int at = 0;
  for (const std::string_view prize : {"gift_castle", "gift_rocket", "gift_bear", "gift_balloon"}) {
    HostView& tile =
        prizes.add<HostView>().size(look.tile, look.tile).corner(10).border(1, {190, 165, 255}).background(white(0.2));
    // Fills the rows from the left. The bear, at 2, gets column 0 and row 1, which is left 0 and
    // top 126 in the default look.
    tile.left(at % 2 * (look.tile + look.acrossGap)).top(at / 2 * (look.tile + look.downGap));
    tile.add<HostImageView>().image(prize).size(look.picture, look.picture).center();
    ++at;
  }

  HostLabel& button =
      card->add<HostLabel>().text("去看看").font(16, Weight::Semibold).color(Purple).align(Align::Center);
  button.size(200, 50).corner(25).background(white()).centerX().bottom(look.buttonBottom);
  page.host().lastTap.guard(button, "battle");  // the answer that brings it may come at once after a tap
  button.onTap([&page, &button, close = std::move(close), go = std::move(go)] {
    // Turns the button off first, so that a second tap within the second can't run both callbacks
    // again. `close` comes last, since it may remove the card with this button.
    safeClick(page, button, 1);
    go();
    close();
  });
  return card;
}

}  // namespace kx
