#pragma once
#include <string>

#include "platform/values/Ids.h"

namespace kx::room {

class RoomContext;

// Takes a user off the seat of the host or the guest of honour, in the record, in the running game and for all that
// watch the host. True: he was the host.
bool freeSeatBeside(RoomContext& room, const UserId& kanuid);

}  // namespace kx::room
