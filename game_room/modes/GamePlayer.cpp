#include "game_room/modes/GamePlayer.h"

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

void GamePlayer::update(const Value& record) {
  KXWolfRoomUserModel::update(record);
  readyStatus = asInt(record["readyStatus"]);
  leads = asInt(record["isTempHost"]) != 0;  // 1, or his seat
}

void takeRecord(KXWolfRoomModeBaseDataPool& table, const Value& players, bool keepsSeats) {
  const auto isNamed = [&players](const KXWolfRoomUserModel& user) {
    return std::ranges::any_of(players.items(), [&](const Value& each) { return sameId(each["kanuid"], user.kanuid); });
  };
  for (KXWolfRoomUserModel* player : table.users()) {
    if (players.isList() && !keepsSeats && !isNamed(*player)) player->recycleData();
  }
  for (const Value& record : players.items()) table.upSeatUpdate(record);
}

Value withPosition(const Value& record) {
  const Value seat = record["seatId"];
  return seat ? Value(record.copy().set("position", seat)) : record;
}

}  // namespace kx::room
