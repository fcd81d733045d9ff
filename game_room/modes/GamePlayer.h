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

// His table.
struct GameTable : KXWolfRoomModeBaseDataPool {
  void updateTempHost(int seat);  // 0: nobody leads
  // The room's record names all who sit. Whoever it doesn't name has left while this phone was not connected; in a
  // round he keeps his seat all the same.
  void takeRecord(const Value& players, bool keepsSeats);
};

// One whose seats are named by "seatId", by "position" or by both.
struct NumberedTable : GameTable {
  void upSeatUpdate(const Value& record) override;
};

}  // namespace kx::room
