#pragma once
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// What the gift service keeps with a gift: who sits and who is who at this moment.
Record giftParams(const RoomContext& room, const Value& receiver);

}  // namespace kx::room
