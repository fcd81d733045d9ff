#pragma once

namespace kx::room {

class RoomContext;

// The backgrounds that the room may have. A touched one is tried on at once, for this user alone; the room wears what
// was chosen when the sheet is closed.
void showRoomBackgrounds(RoomContext& room);

}  // namespace kx::room
