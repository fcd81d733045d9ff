/*
 * Ties the seats of the undercover game to its stages and to the room. init builds the surface,
 * the seat view and the game presenter in that order, since the last one takes the other two.
 * Records of the room, pushes and seat changes then pass through here to the seats and to m_game.
 * Each record of the room also asks the server for the stage, and m_question keeps only the latest
 * of these questions alive.
 */
#include "game_room/modes/undercover/KXWolfRoomModeSpyPresenter.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/api/SeatRows.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/modes/undercover/KXRoomSpyGamePresenter.h"
#include "game_room/modes/undercover/KXRoomSpyViewPresenter.h"
#include "game_room/modes/undercover/showSpyRules.h"
#include "game_room/parts/seats/KXWolfComponenFunctionMenuView.h"

namespace kx::room {
namespace {

constexpr Size Board{375, 378};

}  // namespace

KXWolfRoomModeSpyPresenter::KXWolfRoomModeSpyPresenter(const ModeServices& given)
    : SeatModePresenter(given, {.sitsDirectly = true, .closed = "游戏已开始，您不能上座"}),
      m_seats(addSeats<KXWolfRoomModeSpyDataPool>(ownId())) {}
KXWolfRoomModeSpyPresenter::~KXWolfRoomModeSpyPresenter() = default;

// m_game is null before init and after destroy; then no round runs and nobody talks.
bool KXWolfRoomModeSpyPresenter::roundRuns() const { return m_game && !m_game->isReadyStage(); }
bool KXWolfRoomModeSpyPresenter::isTalking() const { return m_game && m_game->isTalking(); }

// A player who was voted out loses nothing by leaving, unless he is undercover and may still guess the word.
bool KXWolfRoomModeSpyPresenter::getIsKilling() const {
  const KXSpyGamePlayer* own = m_seats.own();
  // A civilian who was voted out gives false here, an undercover player in the same state true;
  // without an own seat it is false as well.
  const bool mayWin = own && (!own->game.isOut || own->game.roleType == Undercover);
  // roundRuns is true only when m_game is set, so it has to stand before the call to isOver.
  return mayWin && own->user_status != Away && roundRuns() && !m_game->isOver();
}

// ---- Its life

void KXWolfRoomModeSpyPresenter::init() {
  HostView& surface = addSurface(Board);
  auto& seats = addStage<KXRoomSpyViewPresenter>(*this, surface, m_seats, [this](int seat) { vote(seat); });
  m_game = std::make_unique<KXRoomSpyGamePresenter>(room(), surface, m_seats, seats);
  redraw();
}

void KXWolfRoomModeSpyPresenter::destroy() {
  SeatModePresenter::destroy();
  // The answer's callback uses m_game without a check, so the question must end before m_game is
  // reset.
  m_question.restart();
  m_game.reset();
}

// ---- Data

void KXWolfRoomModeSpyPresenter::setupGameUserData(const RoomSync& sync) {
  m_record.take(m_seats, sync.roomInfo["game_info"], roundRuns());
  redraw();
  // Ends the question of an earlier record, so that its answer can't overwrite this one.
  m_question.restart();
  room().api().call(op::getSpyGameInfo, {}, m_question, [this](const ApiReply& reply) {
    // A failed request still reaches the game, as an empty value.
    m_game->initGameData(reply.ok ? reply.data : Value());
    // roundRuns is asked again after initGameData, so that the record is settled by the stage of
    // the answer and not by the one known before.
    if (!reply.ok || !m_record.settle(m_seats, roundRuns())) return;
    m_game->initGameData(reply.data);  // also tells who of them is ready
    room().events().post(RefreshMicStatus{});
  });
}

void KXWolfRoomModeSpyPresenter::receivePushEventIMData(int eventId, const Value& push) {
  if (eventId == KXRoomSpyGamePresenter::StageChanged) {  // an answer on its way is older
    m_question.restart();
    m_record = {};
  }
  m_game->receivePushEventIMData(eventId, push);
}

void KXWolfRoomModeSpyPresenter::refreshUserSeatStatus(const UserId& kanuid, bool isOn, int flag, int seatId,
                                                       const Value& record) {
  // Flag 0 always passes; another flag must be the one of this mode.
  if (flag != 0 && flag != m_flag) return;
  // The lambda holds copies of the id and the record, so it may outlive the references given to
  // this call.
  m_record.changed([=, this] { refreshUserSeatStatus(kanuid, isOn, flag, seatId, record); });
  if (isOn && roundRuns()) {  // he is back on the seat that he has kept
    // During a round only the status changes; the seat's data and the base class are left alone.
    if (KXWolfRoomUserModel* player = userOf(kanuid)) player->user_status = Online;
    redraw();
    return room().events().post(RefreshMicStatus{});
  }
  // The seat number goes into a copy, so the caller's record stays as it is.
  SeatModePresenter::refreshUserSeatStatus(kanuid, isOn, flag, seatId, record.copy().set("seatId", seatId));
  m_game->seatsChanged();
}

void KXWolfRoomModeSpyPresenter::changeSeatInfo(const UserId& kanuid, int from, int to) {
  m_record.changed([=, this] { changeSeatInfo(kanuid, from, to); });
  // The base class moves the player only when clearSeatFor agrees.
  if (clearSeatFor(kanuid, from, to)) SeatModePresenter::changeSeatInfo(kanuid, from, to);
}

// ---- What its people do

void KXWolfRoomModeSpyPresenter::vote(int seat) const {
  // Both values travel as text: a vote for seat 4 sends "4" and "1".
  services.sendEvent(Value::map({{"seatId", std::to_string(seat)}, {"spyVote", "1"}}));
}

// The owner may also leave his own seat this way.
bool KXWolfRoomModeSpyPresenter::canManage(const KXWolfRoomUserModel& user) const {
  const bool isSelf = user.kanuid == m_seats.self;
  return isSelf ? room().store().roles.checkIsRoomOwnerById() : SeatModePresenter::canManage(user);
}

std::vector<menuItem> KXWolfRoomModeSpyPresenter::menuItems(const KXWolfRoomUserModel&) const {
  return {menuItem::Item_SitOff};
}

void KXWolfRoomModeSpyPresenter::manage(menuItem chosen, const UserId& kanuid, int flag) {
  // Only the own seat is handled here. The choice isn't looked at, since menuItems offers nothing
  // but Item_SitOff.
  if (kanuid != m_seats.self) return SeatModePresenter::manage(chosen, kanuid, flag);
  room().api().call(op::micStop, {{"flag", flag}, {"reason", 1}});
}

void KXWolfRoomModeSpyPresenter::gameIntroduceClick() { showSpyRules(room()); }

}  // namespace kx::room
