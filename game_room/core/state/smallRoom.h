#pragma once
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// A small room lies beside the parent room that it belongs to.
bool isSmallRoom(const RoomContext& room);

// What gifts say there in place of all that they say of a large room: who the couple is.
Record coupleParams(const RoomContext& room);

}  // namespace kx::room
