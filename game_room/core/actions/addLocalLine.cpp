/*
 * Gives a chat line its sender's current role and the look the running mode wants, then posts it
 * on the room's event bus. No request goes to the server, and the caller's own copy stays
 * unchanged.
 */
#include "game_room/core/actions/addLocalLine.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"

namespace kx::room {

void addLocalLine(RoomContext& room, ChatNormalMessage line) {
  line.from.role = room.store().roles.getUserRole(line.from.kanuid);
  // The running game may dress its players' lines.
  const Value look = room.running.mode ? room.running.mode->dealChatSpecailConfig(line.from.kanuid) : Value();
  // A look that isn't empty replaces border, diamond and colour together, whichever keys it holds.
  if (!look.empty()) {
    line.from.bubble.border = look["message_bubble_border"].text();
    line.from.bubble.diamond = look["message_bubble_diamond"].text();
    line.color = look["color"].text();
  }
  room.events().post(line);
}

}  // namespace kx::room
