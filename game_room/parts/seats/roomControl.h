#pragma once
#include <vector>

#include "game_room/parts/seats/KXWolfComponenFunctionMenuView.h"

namespace kx::room {

// What the host may do to the whole room while this mode runs, and the requests for it. Each says what came of it.
std::vector<menuItem> controlItems(const RoomContext& room);
void controlRoom(RoomContext& room, menuItem item);

}  // namespace kx::room
