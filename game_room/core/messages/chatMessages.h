#pragma once
#include "game_room/core/events/ChatEvents.h"

namespace kx::room {

class RoomContext;

// A chat line of another user, as its packet tells it.
ChatNormalMessage lineOfOther(const RoomContext& room, const Value& packet);
// The own line, which the server has taken: the packet holds the text alone, the rest is the own profile.
ChatNormalMessage ownLine(const RoomContext& room, const Value& echo);

}  // namespace kx::room
