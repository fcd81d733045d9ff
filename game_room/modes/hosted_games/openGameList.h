#pragma once
#include <functional>

#include "platform/values/Value.h"

namespace kx {
class PopoverContainerView;
}

namespace kx::room {

class RoomContext;

// The games that the room can play, four in a line, with the present one marked. The sheet stays until its opener
// dismisses it or the user turns away.
PopoverContainerView& openGameList(RoomContext& room, std::function<void(const Value& game)> chosen);

}  // namespace kx::room
