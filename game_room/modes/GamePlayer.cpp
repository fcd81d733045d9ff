#include "game_room/modes/GamePlayer.h"

#include <algorithm>

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

void GamePlayer::update(const Value& record) {
  KXWolfRoomUserModel::update(record);
  readyStatus = asInt(record["readyStatus"]);
  leads = asInt(record["isTempHost"]) != 0;  // 1, or his seat
}

void GameTable::updateTempHost(int seat) {
  for (const auto& player : seats) {
    static_cast<GamePlayer&>(*player).leads = player->isHaveSeatUser() && player->position == seat;
  }
}

void GameTable::takeRecord(const Value& players, bool keepsSeats) {
  const auto isNamed = [&players](const KXWolfRoomUserModel& user) {
    return std::ranges::any_of(players.items(), [&](const Value& each) { return sameId(each["kanuid"], user.kanuid); });
  };
  for (const auto& player : seats) {
    if (players.isList() && !keepsSeats && !isNamed(*player)) player->recycleData();
  }
  for (const Value& record : players.items()) upSeatUpdate(record);
}

void NumberedTable::upSeatUpdate(const Value& record) {
  const Value seat = record["seatId"];
  GameTable::upSeatUpdate(seat ? Value(record.copy().set("position", seat)) : record);
}

}  // namespace kx::room
