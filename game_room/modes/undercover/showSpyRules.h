#pragma once

namespace kx::room {

class RoomContext;

// How the undercover game goes, in a sheet from below.
void showSpyRules(RoomContext& room);

}  // namespace kx::room
