#pragma once
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// A small room lies beside the parent room that it belongs to.
bool isSmallRoom(const RoomContext& room);
bool isOneOfCouple(const RoomContext& room);  // the own user lives in this small room, and doesn't only look in

// The fields by which a gift in a small room names the couple, in place of the fields of a large room.
Record coupleParams(const RoomContext& room);

}  // namespace kx::room
