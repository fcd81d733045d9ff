#pragma once

namespace kx::room {

class RoomContext;

// The sheet from which claws are given to the host or to somebody else who sits: one for each tap, ten a second while
// the big claw is held.
void showClawPanel(RoomContext& room);

}  // namespace kx::room
