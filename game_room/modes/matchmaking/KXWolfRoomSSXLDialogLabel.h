#pragma once
#include "platform/views/HostView.h"

namespace kx {
struct Operation;
}

namespace kx::room {

class RoomContext;

// A guest chooses one or two words for himself, out of those that the server offers for his seat.
Ref<HostView> showTagDialog(RoomContext& room, int seatId, const Operation& list, const Operation& save);

}  // namespace kx::room
