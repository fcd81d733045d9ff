#include "game_room/modes/undercover/KXWolfRoomModeSpyDataPool.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

void KXSpyGamePlayer::update(const Value& record) {
  if (record["kanuid"].text() != kanuid) game = {};
  GamePlayer::update(record);
}

void KXSpyGamePlayer::updateSeatInfo(const Value& info) {
  enum Is : int { Yes = 1, VotedOut = 2, Unsaid = -1 };
  game.roleType = asInt(info["roleType"]);
  game.isOut = asInt(info["roleStatus"]) == VotedOut;
  game.canVote = asInt(info["canVote"]) == Yes;
  game.voteStatus = asInt(info["voteStatus"]);
  game.canBeChosen = asInt(info["beVote"]) == Yes;
  game.voteSeat = asInt(info["voteSeat"]);
  game.votes.clear();
  for (const Value& seat : info["votes"].items()) game.votes.push_back(asInt(seat));
  readyStatus = asInt(info["readyStatus"], Unsaid);  // whoever was not asked keeps nobody waiting
}

KXWolfRoomModeSpyDataPool::KXWolfRoomModeSpyDataPool(std::string ownId) : self(std::move(ownId)) {
  for (int seat = 1; seat <= Seats; ++seat) {
    auto player = std::make_unique<KXSpyGamePlayer>();
    player->seatIndex = player->position = seat;
    seats.push_back(std::move(player));
  }
}

std::vector<KXSpyGamePlayer*> KXWolfRoomModeSpyDataPool::players() const {
  std::vector<KXSpyGamePlayer*> all;
  for (const auto& seat : seats) {
    if (seat->isHaveSeatUser()) all.push_back(static_cast<KXSpyGamePlayer*>(seat.get()));
  }
  return all;
}

KXSpyGamePlayer* KXWolfRoomModeSpyDataPool::player(int position) const {
  KXWolfRoomUserModel* user = seat(position);
  return user && user->isHaveSeatUser() ? static_cast<KXSpyGamePlayer*>(user) : nullptr;
}

bool KXWolfRoomModeSpyDataPool::canStart() const {
  return checkSeatIsFull(0) &&
         std::ranges::all_of(players(), [](const KXSpyGamePlayer* player) { return player->readyStatus != 0; });
}

// An entry of somebody who doesn't sit there yet, or any more, says nothing about whoever does.
void KXWolfRoomModeSpyDataPool::updateSeatInfos(const Value& list) {
  for (const Value& info : list.items()) {
    KXSpyGamePlayer* player = this->player(asInt(info["seatId"]));
    if (player && (!info.has("kanuid") || sameId(info["kanuid"], player->kanuid))) player->updateSeatInfo(info);
  }
}

void KXWolfRoomModeSpyDataPool::cleanSeatInfos() {
  for (KXSpyGamePlayer* player : players()) player->game = {};
}

}  // namespace kx::room
