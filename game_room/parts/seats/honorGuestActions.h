#pragma once
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Small gestures of an honoured guest, in a bar below the seats: one is chosen, and all see it on the guest's seat.
void showHonorGuestActions(RoomContext& room, HostView& layer, double top, int seatId);

}  // namespace kx::room
