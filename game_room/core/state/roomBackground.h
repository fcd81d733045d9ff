#pragma once
#include <string>
#include <string_view>

namespace kx::room {

class RoomContext;

// What the room has chosen to lie behind the running game. Empty: nothing.
std::string ownBackground(const RoomContext& room);
// Everybody in the room has just been told of another one: it comes back with the game.
void setOwnBackground(const RoomContext& room, std::string_view address);

}  // namespace kx::room
