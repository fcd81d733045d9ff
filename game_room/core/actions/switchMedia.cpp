#include "game_room/core/actions/switchMedia.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"

namespace kx::room {

void setMicrophone(const RoomContext& room, const UserId& kanuid, int status) {
  RoomRoles& roles = room.store().roles;
  if (roles.getHostInfoKanuId() == kanuid) roles.setHostInfoMicStatus(status);
  if (roles.getGuestInfoKanuId() == kanuid) roles.setGuestInfoMicStatus(status);
  if (room.running.mode) room.running.mode->refreshUserMicStatus(kanuid, status, false);
  room.events().post(RefreshMicStatus{kanuid});
}

void setCamera(const RoomContext& room, const UserId& kanuid, int status, bool byHost) {
  RoomRoles& roles = room.store().roles;
  if (roles.getHostInfoKanuId() == kanuid) roles.setHostInfoVideoStatus(status);
  if (roles.getGuestInfoKanuId() == kanuid) roles.setGuestInfoVideoStatus(status);
  if (room.running.mode) room.running.mode->refreshUserVideoStatus(kanuid, status, byHost);
  room.events().post(RefreshMicStatus{kanuid});
}

}  // namespace kx::room
