#pragma once
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// A small room lies beside the parent room that it belongs to.
bool isSmallRoom(const RoomContext& room);

// The fields by which a gift in a small room names the couple, in place of the fields of a large room.
Record coupleParams(const RoomContext& room);

}  // namespace kx::room
