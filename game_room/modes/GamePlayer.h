#pragma once
#include <string>

#include "game_room/modes/KXWolfRoomModeBaseDataPool.h"

namespace kx::room {

// Somebody at the table of a game whose rounds begin when all are ready.
struct GamePlayer : KXWolfRoomUserModel {
  int readyStatus = 0;  // 1: ready; 2, in hosted games: plays
  bool leads = false;   // begins the game where the room has no host

  void update(const Value& record) override;
};

// His table. Seats are named by "seatId" here, by "position" or by both.
struct GameTable : KXWolfRoomModeBaseDataPool {
  void upSeatUpdate(const Value& record) override;
  void updateTempHost(int seat);  // 0: nobody leads
};

}  // namespace kx::room
