#pragma once
#include <string>
#include <string_view>

namespace kx::room {

class RoomContext;

// The picture that the room has chosen to lie behind the running game. Empty: none.
std::string ownBackground(const RoomContext& room);
// Keeps another picture, of which all users in the room have just been told: it returns with the game.
void setOwnBackground(const RoomContext& room, std::string_view address);

}  // namespace kx::room
