#pragma once
#include "game_room/modes/SeatBoard.h"
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLDataPool.h"

namespace kx::room {

// The seats of one stage.
template <class Seat>
using KXRoomSSXLBaseStep = SeatBoard<Seat, KXWolfRoomModeSSXLGuestMode>;

}  // namespace kx::room
