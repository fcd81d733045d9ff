#pragma once
#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;

// The backgrounds that the room may have. A touched one is tried on at once, for this user alone; the room wears what
// was chosen when the sheet is closed. It opens when the server has answered, if its owner still waits for it.
void showRoomBackgrounds(RoomContext& room, const LifeSign& owner);

}  // namespace kx::room
