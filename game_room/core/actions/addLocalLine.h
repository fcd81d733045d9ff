#pragma once

namespace kx::room {

class RoomContext;
struct ChatNormalMessage;

// Shows a line in the chat of this phone, dressed as the running game wants it. No seat shows it.
void addLocalLine(RoomContext& room, ChatNormalMessage line);

}  // namespace kx::room
