#pragma once
#include <string>

#include "game_room/core/RoomSettings.h"

namespace kx {
class PhoneVisit;

// All services of the game at one address, as the service of this computer has them.
room::RoomSettings roomSettings(const std::string& address);

// Looks at the page that was opened.
void visitRoom(PhoneVisit& visit);

}  // namespace kx
