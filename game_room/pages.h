#pragma once
#include "game_room/core/RoomSettings.h"

namespace kx {
class Host;
}

namespace kx::room {

// Makes this package's page known to a phone. Its parameter "entry" chooses what it shows; see the table in pages.cpp.
void addGameRoomPages(Host& host, const RoomSettings& settings = {});

}  // namespace kx::room
