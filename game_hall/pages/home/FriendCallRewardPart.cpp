/*
 * Turns a reward event into a card among the home page's popups. The event itself shows nothing:
 * it posts an offer with a closure, to be called with a layer and an `over` callback when the
 * card's turn has come. The card calls `over` after it has disappeared.
 */
#include "game_hall/pages/home/FriendCallRewardPart.h"

#include <memory>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/text/ShortNumber.h"
#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallEvents.h"
#include "game_hall/core/widgets/cards.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

// Whole minutes, with the rest cut off: 5400 seconds give 90 and 119 give 1. Without a value the
// text names no length.
std::string textOf(const Value& seconds) {
  return seconds ? shortNumber(seconds.whole() / 60) + "分钟·座驾时长" : "座驾使用时长";
}

void showReward(const HallContext& hall, HostView& layer, const Value& reward, std::function<void()> over) {
  PopoverContainerView& sheet = openCard(hall.page(), "", true, &layer);
  HostLinearLayout& column = sheet.panel().contentGravity({.x = Align::Center});
  hall.page().window().onSize(column, [&hall, &column](Size) { column.maxWidth(hall.column() - 60); });
  column.add<HostImageView>().image("friend_call").size(200, 130).marginTop(-20);
  column.add<HostLabel>().text(textOf(reward["carTime"])).font(18, Weight::Semibold).color(Ink).marginTop(12);
  HostLabel& use =
      column.add<HostLabel>().text("领取并使用").font(16, Weight::Medium).color(white()).align(Align::Center);
  use.size(240, 46).corner(23).background(Blue).marginTop(20).marginBottom(24);
  // Shared because both handlers outlive this function: the tap sets it, and the disappearance
  // reads it to log how the card ended.
  const auto isUsed = std::make_shared<bool>(false);
  use.onTap([&hall, &sheet, isUsed, target = reward["goto_url"].text()] {
    *isUsed = true;
    hall.open(target);
    sheet.dismiss();
  });
  // Bound to the disappearance and not to the button, so a card closed without using the reward
  // gives up its turn as well.
  sheet.didDisappear(hall.life(), [&hall, isUsed, over = std::move(over)] {
    over();
    hall.appLogClick(*isUsed ? "closefriend014" : "closefriend015");
  });
}

}  // namespace

FriendCallRewardPart::FriendCallRewardPart(HallContext& hall, const HomeLayers&) {
  hall.events().on<FriendCallReward>(m_life, [&hall](const FriendCallReward& came) {
    // The closure keeps the reward itself, as it may run long after the event has passed.
    hall.events().post(PopupOffered{[&hall, reward = came.reward](HostView& layer, std::function<void()> over) {
      showReward(hall, layer, reward, std::move(over));
    }});
  });
}

}  // namespace kx::hall
