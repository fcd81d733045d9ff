/*
 * Holds what the activities' entrances and cards have in common: distances from the bottom edge,
 * texts for remaining time, and the parts of a card. openCard() makes a sheet whose panel is a
 * column, and the add functions append to the view they are given, so the order of calls is the
 * order on the card. Those that return the new view let the caller go on styling it. Only
 * CardOption keeps state, which its picture mirrors.
 */
#include "game_room/activities/activityLook.h"

#include <algorithm>
#include <cstdio>
#include <utility>

#include "foundation/logs/RecordUtils.h"
#include "game_room/RoomContext.h"
#include "game_room/bridge/KXWolfBridge.h"
#include "game_room/defs/GameMode.h"
#include "game_room/layers/LayerManager.h"
#include "game_room/page/RoomFrame.h"
#include "game_room/state/KXWolfRoomMsgDataPool.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr double ApplyButton = 36, Gap = 8;
constexpr int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;
constexpr Color Ink{50, 51, 51};

// Text beyond 39 bytes is cut off. The longest format here, days and hours, needs at most 10 + 3 +
// 2 + 6 bytes for a positive int. The format must fit the numbers in count and type.
template <class... Numbers>
std::string printed(const char* format, Numbers... numbers) {
  char text[40];
  std::snprintf(text, sizeof text, format, numbers...);
  return text;
}

const GameMode& modeOf(const RoomContext& room) { return gameMode(room.store().getGameMode()); }

}  // namespace

double dockHeight(const RoomContext& room) { return RoomFrame::botHeight + room.bridge().homeBarHeight(); }

// The entrances stand 8 above the dock in an AnyGame room, and 44 above it elsewhere, to leave
// room for the apply button.
double entranceBottom(const RoomContext& room) {
  return dockHeight(room) + Gap + (modeOf(room).is(GameMode::AnyGame) ? 0 : ApplyButton);
}

bool hidesEntrances(const RoomContext& room) { return modeOf(room).is(GameMode::Werewolf | GameMode::Undercover); }

std::string clockText(int t) { return printed("%02d:%02d:%02d", t / Hour, t % Hour / Minute, t % Minute); }

// Only the minutes are capped, the seconds run on: 3725 with a most of 59 gives 59:05.
std::string minutesText(int t, int most) { return printed("%02d:%02d", std::min(t / Minute, most), t % Minute); }

// The units change with the size: 90000 gives 1天1小时, 3725 gives 01:02 in hours and minutes, or
// 01:02:05 if exact, and 125 gives 02:05 in minutes and seconds.
std::string daysText(int t, bool exact) {
  if (t >= Day) return printed("%d天%d小时", t / Day, t % Day / Hour);
  if (t < Hour) return minutesText(t);
  return exact ? clockText(t) : printed("%02d:%02d", t / Hour, t % Hour / Minute);
}

void recordClanContest(const Host& host, std::string_view source) {
  recordClick(host, {.requireId = "14292",
                     .page = "wolf.clan_contest",
                     .action = "main_page",
                     .args = Value::map({{"source", source}})});
}

PopoverContainerView& openCard(RoomContext& room, const CardPlace& place) {
  HostView* layer = place.layer ? &room.layers().getLayerView(*place.layer) : nullptr;
  PopoverContainerView& sheet = openSheet(room.page(), layer, AnimationDirection::Center).ground(black(0.4));
  // Shared by the cross and a touch outside. turnedAway is copied because the closure outlives
  // place. It is told only on these two ways out, not when the owner of the card dismisses the
  // sheet himself.
  const auto close = [&sheet, tell = place.turnedAway] {
    if (tell) tell();
    sheet.dismiss();
  };
  sheet.hookDismissOnTouchOutside(close);
  HostLinearLayout& card = sheet.panel();
  card.width(place.width).corner(15).clip().padding({20, 6, 20, 24}).contentGravity({Align::Center, Align::Start});
  // The cross brings its own height of 36, so the top padding shrinks from 26 to 6. The cast to
  // void gives both branches the same type.
  place.hasCross ? addCross(card, close) : void(card.padding({20, 26, 20, 24}));
  return sheet;
}

void addCross(HostView& card, std::function<void()> tapped) {
  HostView& cross = card.add<HostView>().size(40, 36).gravity({Align::End, Align::Start}).marginRight(-12);
  cross.onTap(std::move(tapped)).add<HostImageView>().image("close_gray").size(20, 20).center();
}

HostLinearLayout& addColumn(HostView& body) {
  return body.add<HostLinearLayout>().width(Dim::match()).contentGravity({Align::Center, Align::Start});
}

HostLabel& addCardText(HostView& card, std::string_view text, double size, Color color, Weight weight) {
  return card.add<HostLabel>().text(text).font(size, weight).color(color).align(Align::Center).lines(0).lineSpacing(3);
}

HostLabel& addCardButton(HostView& card, std::string_view text, std::function<void()> tapped) {
  HostLabel& button = addCardText(card, text, 16, white(), Weight::Semibold).lines(1);
  return button.size(220, 46).corner(23).background(Festive).marginTop(20).onTap(std::move(tapped));
}

// A price above 0 is appended to the name; otherwise the name stands alone.
void addGiftPlate(HostView& card, const Value& gift) {
  const std::string name = gift["name"].text();
  HostLinearLayout& plate = card.add<HostLinearLayout>().size(150, 150).marginTop(16).corner(15);
  plate.background(Gradient{{{255, 240, 246}, {240, 234, 255}}, Gradient::TopToBottom});
  plate.contentGravity({Align::Center, Align::Center}).gap(10);
  plate.add<HostImageView>().image(gift["icon"].text()).fit(PictureFit::Fit).size(80, 80);
  const double price = gift["price"].num();
  addCardText(plate, price > 0 ? name + "·" + Value(price).text() + "缇缇币" : name, 13, Ink, Weight::Medium).lines(1);
}

// The row's tap handler holds this, so the option must stay where it is for as long as the row can
// be tapped. The picture starts as the chosen one without a call of choose(), which fits only if
// m_chosen starts as true.
CardOption::CardOption(HostView& card, std::string_view text) {
  HostLinearLayout& row = card.add<HostLinearLayout>().across().gap(6).marginTop(14);
  row.contentGravity({Align::Unset, Align::Center});
  m_row = row;
  row.add<HostImageView>().image("check_round").size(16, 16);
  row.add<HostLabel>().text(text).font(13).color({120, 120, 126});
  row.onTap([this] { choose(!m_chosen); });
}

void CardOption::choose(bool chosen) {
  m_chosen = chosen;
  // The picture is found as the row's first child, so nothing may be added before it in the
  // constructor.
  static_cast<HostImageView&>(*m_row->children().front()).image(chosen ? "check_round" : "check_empty");
}

}  // namespace kx::room
