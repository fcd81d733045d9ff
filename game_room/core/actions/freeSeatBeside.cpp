/*
 * Clears the host's or guest's place in the store first, then in the running mode, and last tells
 * the watchers of the host, who by then find the store up to date.
 */
#include "game_room/core/actions/freeSeatBeside.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"

namespace kx::room {

bool freeSeatBeside(RoomContext& room, const UserId& kanuid) {
  if (kanuid.empty()) return false;
  KXWolfRoomMsgDataPool& store = room.store();
  RunningMode* mode = room.running.mode;
  // Both are asked before anything is cleared, since the return value still needs the old host
  // afterwards.
  const bool wasHost = store.roles.getHostInfoKanuId() == kanuid;
  const bool wasGuest = store.roles.getGuestInfoKanuId() == kanuid;
  if (wasHost) {
    store.clearHostInfo();
    if (mode) mode->refreshHostInfoData({});
    room.events().post(RefreshHostInfoData{});
  }
  if (wasGuest) {
    store.setGuestInfo(Value::map());
    if (mode) mode->refreshGuestInfoData({});
  }
  return wasHost;
}

}  // namespace kx::room
