#include "game_room/core/actions/addLocalLine.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/events/ChatEvents.h"

namespace kx::room {

void addLocalLine(RoomContext& room, ChatNormalMessage line) {
  // The running game may dress its players' lines.
  const Value look = room.running.mode ? room.running.mode->dealChatSpecailConfig(line.from.kanuid) : Value();
  if (!look.empty()) {
    line.from.bubble =
        line.from.bubble.copy().merge(Value::map({{"message_bubble_border", look["message_bubble_border"]},
                                                  {"message_bubble_diamond", look["message_bubble_diamond"]}}));
    line.color = look["color"].text();
  }
  room.events().post(line);
}

}  // namespace kx::room
