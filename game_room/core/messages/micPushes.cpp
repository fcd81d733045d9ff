#include <string>

#include "game_room/core/RunningMode.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/messages/pushActions.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"

namespace kx::room {

void micStatusChanged(PushedRoom& in, const Value& push) {
  const int status = asInt(push["status"]);
  RoomRoles& roles = in.store().roles;
  for (const Value& each : push["kanuids"].items()) {
    const std::string id = each.text();
    if (id.empty()) continue;
    const bool isHost = roles.getHostInfoKanuId() == id, isGuest = roles.getGuestInfoKanuId() == id;
    if (isHost) roles.setHostInfoMicStatus(status);
    if (isGuest) roles.setGuestInfoMicStatus(status);
    if (isHost || isGuest) in.post(HostrefreshUserMicStatus{id, -1, status});
    if (in.mode()) in.mode()->refreshUserMicStatus(id, status, false);
    if (id != in.self()) continue;
    in.isFirstSync = false;  // what was there before the join counts no more
    if (!isHost) continue;
    in.room.toast(roles.getHostInfoMicStatus() == 1 ? "您已开启麦克风，房间内的玩家可以听到您的发言"
                                                    : "您已关闭麦克风，房间内的玩家无法听到您的发言",
                  2);
  }
}

void videoStatusChanged(PushedRoom& in, const Value& push) {
  const int status = asInt(push["status"]);
  const bool byHost = push["kanuids"].size() > 1;
  RoomRoles& roles = in.store().roles;
  for (const Value& each : push["kanuids"].items()) {
    const std::string id = each.text();
    if (id.empty()) continue;
    if (roles.getHostInfoKanuId() == id) roles.setHostInfoVideoStatus(status);
    if (roles.getGuestInfoKanuId() == id) roles.setGuestInfoVideoStatus(status);
    if (in.mode()) in.mode()->refreshUserVideoStatus(id, status, byHost);
  }
}

void micDisconnected(PushedRoom& in, const Value&) { offSeat(in, in.self(), 0); }

}  // namespace kx::room
