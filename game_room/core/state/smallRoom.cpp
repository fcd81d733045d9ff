#include "game_room/core/state/smallRoom.h"

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"

namespace kx::room {

bool isSmallRoom(const RoomContext& room) { return !room.store().getParentId().empty(); }

Record coupleParams(const RoomContext& room) {
  const Value players = room.store().dock.getCabinPlayer();
  return Value::map({{"dating_guest", players[0]["kanuid"].text()},
                     {"dating_object", players[1]["kanuid"].text()},
                     {"small_cid", room.store().getRoomId()}});
}

}  // namespace kx::room
