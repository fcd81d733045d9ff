#include "game_room/modes/GamePlayer.h"

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

void GamePlayer::update(const Value& record) {
  KXWolfRoomUserModel::update(record);
  readyStatus = asInt(record["readyStatus"]);
  leads = asInt(record["isTempHost"]) != 0;  // 1, or his seat
}

void takeRecord(KXWolfRoomModeBaseDataPool& table, const Value& players, bool keepsSeats) {
  if (!keepsSeats) table.keepOnly(players);
  for (const Value& record : players.items()) table.upSeatUpdate(record);
}

Value withPosition(const Value& record) {
  const Value seat = record["seatId"];
  return seat ? Value(record.copy().set("position", seat)) : record;
}

}  // namespace kx::room
