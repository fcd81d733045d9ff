#pragma once
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// How the mode is played, on a card above the room. It closes itself.
Ref<HostView> showChatRules(RoomContext& room);

}  // namespace kx::room
