#pragma once
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// What the gift service stores with a gift: who sits and the roles at this moment.
Record giftParams(const RoomContext& room, const Value& receiver);

}  // namespace kx::room
