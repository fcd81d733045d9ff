#pragma once
#include <string>

#include "platform/values/Ids.h"

namespace kx::room {

class RoomContext;

// Whoever sits beside the game gets up: the record, the running game and all who watch the host know it. True: he was
// the host.
bool freeSeatBeside(RoomContext& room, const UserId& kanuid);

}  // namespace kx::room
