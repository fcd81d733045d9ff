/*
 * Places the chairs in two columns and shows on them what a stage asks for. At each stage, even
 * one told again, the chairs first drop their ring, vote button and voting marks, then redraw
 * their players, and only then get what Speak or Voting adds.
 */
#include "game_room/modes/undercover/KXRoomSpyViewPresenter.h"

#include "game_room/core/state/RoomInfo.h"
#include "game_room/modes/SeatModePresenter.h"

namespace kx::room {
namespace {

// The first half of these tops belongs to the left column, the second to the right.
constexpr double Edge = 10, Tops[KXWolfRoomModeSpyDataPool::Seats] = {61, 165, 269, 60, 165, 269};

}  // namespace

KXRoomSpyViewPresenter::KXRoomSpyViewPresenter(SeatModePresenter& mode, HostView& board,
                                               const KXWolfRoomModeSpyDataPool& game,
                                               std::function<void(int seat)> vote)
    : SeatBoard(game), m_game(game) {
  effects = Text;
  for (int i = 0; i < KXWolfRoomModeSpyDataPool::Seats; ++i) {
    HostView& place = board.add<HostView>().size(KXRoomSpySeatItem::Whole.width, KXRoomSpySeatItem::Whole.height);
    (i < KXWolfRoomModeSpyDataPool::Seats / 2 ? place.left(Edge) : place.right(Edge)).top(Tops[i]);
    // Seats count from 1 while the loop counts from 0. After one vote the buttons go from all
    // chairs, so nobody else can be chosen until the vote is drawn again.
    add(mode, place, i + 1, [this, vote, seat = i + 1] {
      vote(seat);
      for (const auto& item : m_seats) item->updateVotingGone();
    });
  }
}

void KXRoomSpyViewPresenter::stageEntered(const StageChange& change) {
  const SpyStage stage = SpyStage(change.to);
  for (const auto& item : m_seats) {
    item->stopProgress();
    item->updateVotingGone();
    item->updateVotingStatusGone();
  }
  updateUI();
  if (stage == SpyStage::Speak) startProgress(change.info);
  if (stage == SpyStage::Voting) updateVoting();
}

void KXRoomSpyViewPresenter::startProgress(const Value& info) {
  constexpr int UsualTurn = 60;
  const int seat = asInt(info["currentVoiceSeatId"]);
  // No seat, or one outside the table, starts no ring; at must not be called with it.
  if (seat < 1 || seat > int(m_seats.size())) return;
  at(seat).startProgress(asInt(info["countDown"], UsualTurn), asInt(info["stageTime"]));
}

void KXRoomSpyViewPresenter::updateVoting() {
  const KXSpyGamePlayer* me = m_game.own();
  for (const KXSpyGamePlayer* player : m_game.players()) {
    KXRoomSpySeatItem& item = at(player->position);
    // The buttons need an own player who votes now, and never appear on his own chair. The voting
    // marks below are drawn for onlookers too.
    if (me && me->votesNow() && player != me) item.updateVoting(*player);
    item.updateVotingStatus(*player);
  }
}

}  // namespace kx::room
