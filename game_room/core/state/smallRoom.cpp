/*
 * Tells a small room by its parent id, and finds the couple in the dock's cabin players, on whom
 * both isOneOfCouple and coupleParams rely.
 */
#include "game_room/core/state/smallRoom.h"

#include <algorithm>

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"

namespace kx::room {

bool isSmallRoom(const RoomContext& room) { return !room.store().getParentId().empty(); }

bool isOneOfCouple(const RoomContext& room) {
  const auto players = room.store().dock.getCabinPlayer().items();
  const std::string self = room.store().self.getKanuId();
  // A matching player isn't enough outside a small room.
  return isSmallRoom(room) &&
         std::ranges::any_of(players, [&](const Value& player) { return sameId(player["kanuid"], self); });
}

Record coupleParams(const RoomContext& room) {
  // The order counts: the first player becomes dating_guest, the second dating_object.
  const Value players = room.store().dock.getCabinPlayer();
  return Value::map({{"dating_guest", players[0]["kanuid"].text()},
                     {"dating_object", players[1]["kanuid"].text()},
                     {"small_cid", room.store().getRoomId()}});
}

}  // namespace kx::room
