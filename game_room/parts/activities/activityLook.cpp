/*
 * Gives the activities of a room common measures and card pieces. The heights build on one
 * another, from the dock up to the entrances, and depend on the game mode that the store holds at
 * the time of the call. Cards are opened on a layer of the room or above everything, then filled
 * by the caller with pieces such as the gift plate or the option.
 */
#include "game_room/parts/activities/activityLook.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/logs/RecordUtils.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/widgets/looks.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr double ApplyButton = 36, Gap = 8;

const GameMode& modeOf(const RoomContext& room) { return gameMode(room.store().getGameMode()); }

}  // namespace

double dockHeight(const RoomContext& room) { return DockHeight + belowDock(room); }

// With an apply button the result is the dock's height + 8 + 36, so 44 above the dock; in the
// AnyGame mode it is only 8 above.
double entranceBottom(const RoomContext& room) {
  return dockHeight(room) + Gap + (modeOf(room).is(GameMode::AnyGame) ? 0 : ApplyButton);
}

bool hidesEntrances(const RoomContext& room) { return modeOf(room).is(GameMode::Werewolf | GameMode::Undercover); }

void recordClanContest(const Host& host, std::string_view source) {
  recordClick(host, {.requireId = "14292",
                     .page = "wolf.clan_contest",
                     .action = "main_page",
                     .args = Value::map({{"source", source}})});
}

PopoverContainerView& openCard(RoomContext& room, const CardPlace& place) {
  // A null layer stands for "above everything".
  HostView* layer = place.layer ? &room.layers().getLayerView(*place.layer) : nullptr;
  return openCenterCard(room.page(), layer,
                        {.width = place.width, .hasCross = place.hasCross, .turnedAway = place.turnedAway});
}

void addGiftPlate(HostView& card, const Value& gift) {
  const std::string name = gift["name"].text();
  HostLinearLayout& plate = card.add<HostLinearLayout>().size(150, 150).marginTop(16).corner(15);
  plate.background(Gradient{{{255, 240, 246}, {240, 234, 255}}, Gradient::TopToBottom});
  plate.contentGravity({Align::Center, Align::Center}).gap(10);
  plate.add<HostImageView>().image(gift["icon"].text()).fit(PictureFit::Fit).size(80, 80);
  const double price = gift["price"].num();
  // A price of 520 gives the name followed by "·520缇缇币"; a price of 0 leaves the name alone.
  addCardText(plate, price > 0 ? name + "·" + Value(price).text() + "缇缇币" : name, 13, Ink, Weight::Medium).lines(1);
}

CardOption::CardOption(HostView& card, std::string_view text) {
  HostLinearLayout& row = card.add<HostLinearLayout>().across().gap(6).marginTop(14);
  row.contentGravity({Align::Unset, Align::Center});
  m_row = row;
  // The first picture must agree with m_chosen, which starts as true, because choose() isn't
  // called here.
  row.add<HostImageView>().image("check_round").size(16, 16);
  row.add<HostLabel>().text(text).font(13).color({120, 120, 126});
  // The row keeps `this`, so the option must stay at its address for as long as the row can be
  // tapped.
  row.onTap([this] { choose(!m_chosen); });
}

void CardOption::choose(bool chosen) {
  m_chosen = chosen;
  // The cast relies on the picture being the row's first child; anything added before it in the
  // constructor would break this.
  static_cast<HostImageView&>(*m_row->children().front()).image(chosen ? "check_round" : "check_empty");
}

}  // namespace kx::room
