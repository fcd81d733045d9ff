/*
 * Draws a row of seats over a game's area and keeps the players in step with what the room
 * reports. init() builds the area and the seats; after that, full records, pushes and seat changes
 * alter m_seats, and redraw() brings them to the screen. A player's readyStatus decides more than
 * his label: getIsKilling() and menuItems() read it too, so a seat can't be taken from somebody
 * who plays through the menu. destroy() takes back the wide chat that init() offered.
 */
#include "game_room/modes/hosted_games/HostedGamePresenter.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/HostedGameEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/widgets/looks.h"
#include "game_room/modes/SeatBoard.h"
#include "game_room/modes/hosted_games/HostedGameSeat.h"
#include "game_room/parts/seats/KXWolfComponenFunctionMenuView.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr double Edges = 20;                 // beside the row
constexpr std::string_view UnsaidSex = "M";  // a record of clicks asks for one, and these seats tell none

}  // namespace

HostedGamePresenter::HostedGamePresenter(const ModeServices& given, const Kind& kind)
    : SeatModePresenter(given, {.giftAppId = kind.giftAppId,
                                .refusals = {},
                                .sitsDirectly = true,
                                .closedToSeated = "游戏已开始，不允许更换座位",
                                .sparesGuest = false,
                                .menu = MenuPlace::FromArrow}),
      m_seats(addSeats<GameTable<>>(SeatCount)),
      m_kind(kind),
      m_followTips(given.room) {}
HostedGamePresenter::~HostedGamePresenter() = default;

// ---- Its life

void HostedGamePresenter::init() {
  const ScreenMetrics& screen = room().screen();
  m_area = makeRef<HostView>();
  m_area->size(screen.column, areaHeight()).centerX();
  // On a screen 375 wide at scale 1 a seat gets (375 - 20) / 8 = 44.375. The row is centred, which
  // leaves 10 on either side.
  const double width = (screen.column - Edges * screen.scale) / SeatCount;
  HostView& row = m_area->add<HostView>().size(SeatCount * width, SeatsHeight * screen.scale).top(0).centerX();
  auto& stage = addStage<SeatBoard<HostedGameSeat, GamePlayer>>(m_seats);
  stage.effects = SeatStage::Text;
  for (int i = 0; i < SeatCount; ++i) {
    // Positions count from 1, places from 0: seat 3 starts at 2 * width.
    stage.add(*this, row.add<HostView>().size(width, Dim::match()).left(i * width).top(0), i + 1);
  }
  redraw();
  room().page().window().onSizeChanged(life, [this](Size) { resizeArea(); });
  room().events().post(OfferWideChat{true});
}

double HostedGamePresenter::heightOnScreen(double drawn) const {
  constexpr double NewestLine = 72;
  const ScreenMetrics& screen = room().screen();
  // The scale isn't applied to these. If they came to 200, an area drawn 485 high at scale 1 would
  // get 467 on a screen 667 high, and its full 485 on one of 812.
  const double others = screen.statusBarHeight + TopBarHeight + NewestLine + DockHeight;
  return std::min(drawn * screen.scale, screen.height - others);
}

void HostedGamePresenter::resizeArea() {
  // The height comes first, so that whoever reacts to the refresh finds the new one.
  m_area->height(areaHeight());
  services.refreshGameArea();
}

void HostedGamePresenter::destroy() {
  room().events().post(OfferWideChat{false});
  SeatModePresenter::destroy();
  m_followTips.clear();
}

// ---- Who sits

void HostedGamePresenter::setupGameUserData(const RoomSync& sync) {
  takeRecord(m_seats, sync.roomInfo["game_info"], false);
  redraw();
}

void HostedGamePresenter::receivePushEventIMData(int eventId, const Value& push) {
  if (eventId != ReadyChanged) return;
  GamePlayer* player = m_seats.player(asInt(push["seat"]));
  if (!player) return;
  player->readyStatus = asInt(push["readyStatus"]);
  redraw();
}

void HostedGamePresenter::refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId,
                                                const Value& record) {
  if (!isOn) {
    // The open menu may be that of the user who leaves, so it goes before the base class handles
    // the change.
    services.menuContainerView->removeAll();
    m_followTips.clear();
    if (kanuid == ownId()) endRest();
  }
  SeatModePresenter::refreshUserSeatStatus(kanuid, isOn, flag, seatId, record);
}

void HostedGamePresenter::changeSeatInfo(const UserId& kanuid, int from, int to) {
  m_followTips.clear();
  if (clearSeatFor(kanuid, from, to)) SeatModePresenter::changeSeatInfo(kanuid, from, to);
}

void HostedGamePresenter::refreshUserMicStatus(const UserId& kanuid, int status, bool enteredAgain) {
  // Zero and below are dropped, so the seat keeps the microphone state it had.
  if (status > 0) SeatModePresenter::refreshUserMicStatus(kanuid, status, enteredAgain);
}

void HostedGamePresenter::playFollowRoomAlertTips(const UserId& kanuid, const std::string& tips, bool) {
  for (const KXModeCommonBaseHead* seat : heads()) {
    // The exchange stands last and runs only for a seat that matches, so following somebody
    // without a seat doesn't use up the one tip. An empty id is refused first, as it could equal
    // that of a free seat.
    if (kanuid.empty() || seat->kanuid() != kanuid || std::exchange(m_hasFollowed, true)) continue;
    m_followTips.show(seat->headView(), tips);
  }
}

// ---- Who plays

bool HostedGamePresenter::getIsKilling() const {
  const GamePlayer* own = m_seats.getItemByKanuId(ownId());
  return own && own->readyStatus == Plays;
}

std::string_view HostedGamePresenter::statusOf(const GamePlayer& player) const {
  return player.readyStatus == IsReady ? "已准备" : player.readyStatus == Plays ? "游戏中" : "";
}

std::vector<menuItem> HostedGamePresenter::menuItems(const KXWolfRoomUserModel& user) const {
  std::vector items{user.mic_status == MuteSound ? menuItem::Item_MicOn : menuItem::Item_MicOff};
  // The user's position has to be one of the table's seats, as the player there is read at once.
  if (m_seats.seat(user.position)->readyStatus != Plays) items.push_back(menuItem::Item_SitOff);
  return items;
}

void HostedGamePresenter::openSeated(GamePlayer player) const {
  // The player is a copy, so the record in the table keeps its own value.
  player.sex = UnsaidSex;
  openCard(player);
}

void HostedGamePresenter::openUserProfile(const UserId& kanuid) const {
  if (kanuid.empty()) return;
  const GamePlayer* seated = m_seats.getItemByKanuId(kanuid);
  // Somebody without a seat is known by his id alone.
  Person user = seated ? Person(*seated) : Person{.kanuid = kanuid};
  user.sex = UnsaidSex;
  services.avatarViewAction(
      {.user = user,
       .giftListId = m_kind.giftAppId,
       .leaveSeatFlag = mayLeaveSeat(seated) ? std::optional(room().store().switches.getRoomFlag()) : std::nullopt});
}

}  // namespace kx::room
