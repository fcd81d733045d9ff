#pragma once

namespace kx {
class Value;
}

namespace kx::room {

class RoomContext;

// The sheet in which those who run the room see its settings and open the editor of each. `settings` is the server's
// record of them.
void showRoomSettings(RoomContext& room, const Value& settings);

}  // namespace kx::room
