#include "game_room/modes/undercover/KXWolfRoomModeSpyDataPool.h"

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
