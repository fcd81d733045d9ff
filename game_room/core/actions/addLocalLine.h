#pragma once

namespace kx::room {

class RoomContext;
struct ChatNormalMessage;

// Shows a line in the chat of this phone only, styled as the running game wants it. It shows on no seat.
void addLocalLine(RoomContext& room, ChatNormalMessage line);

}  // namespace kx::room
