#include "game_room/modes/GamePlayer.h"

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

void GamePlayer::update(const Value& record) {
  KXWolfRoomUserModel::update(record);
  readyStatus = asInt(record["readyStatus"]);
  leads = asInt(record["isTempHost"]) != 0;  // 1, or his seat
}

void GameTable::upSeatUpdate(const Value& record) {
  const Value seat = record["seatId"];
  KXWolfRoomModeBaseDataPool::upSeatUpdate(seat ? Value(record.copy().set("position", seat)) : record);
}

void GameTable::updateTempHost(int seat) {
  for (const auto& player : seats) {
    static_cast<GamePlayer&>(*player).leads = player->isHaveSeatUser() && player->position == seat;
  }
}

}  // namespace kx::room
