#pragma once
#include <cstdint>

namespace kx::room {

class RoomContext;

// The small window in which a room goes on while other pages are open.
enum class SmallWindow : std::uint8_t {
  None,
  Older,  // takes the voice channel; the server is told that the user has left
  Newer,  // takes the message socket too, in the modes that the room allows
};
SmallWindow canSupportShowFloatWindow(const RoomContext& room);

}  // namespace kx::room
