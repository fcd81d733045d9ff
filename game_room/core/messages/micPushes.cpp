/*
 * Applies pushes about microphones, cameras and losing the seat. Status lists are worked through
 * id by id, skipping empty ones, and the changes are made by shared actions that take the room.
 * The own user gets extra treatment when he is host or guest, because his microphone depends on
 * his own choice as well as on the room's.
 */
#include <string>

#include "game_room/core/actions/switchMedia.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/messages/pushActions.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/KXWolfRoomUserModel.h"
#include "game_room/core/state/RoomRoles.h"

namespace kx::room {

// An order to open is answered, but opens no microphone: only its user does.
void microphoneOrdered(PushedRoom& in, const Value& push) {
  const int status = asInt(push["status"]);
  // Any status but OpenSound withdraws the wish for a microphone; the order is answered in both
  // cases, even without sound running.
  if (status != OpenSound && in.room.running.sound) in.room.running.sound->own.wantMicrophone(false);
  tellOwnMicrophone(in.room, status);
}

void micStatusChanged(PushedRoom& in, const Value& push) {
  const int status = asInt(push["status"]);
  for (const Value& each : push["kanuids"].items()) {
    const std::string id = each.text();
    if (id.empty()) continue;
    setMicrophone(in.room, id, status);
    const RoomRoles& roles = in.store().roles;
    const bool isHost = roles.checkSelfIsHost();
    // The room's record is already updated for everyone; what follows is only for the own user,
    // and only as host or guest.
    if (id != in.self() || (!isHost && !roles.checkSelfIsGuest())) continue;
    const KXWolfRoomSoundManager* sound = in.room.running.sound;
    if (status == OpenSound && sound && sound->own.hasClosedMicrophone()) {  // others have opened all: his stays closed
      switchOwnMicrophone(in.room, false);
    } else if (isHost) {
      in.room.toast(status == OpenSound ? "您已开启麦克风，房间内的玩家可以听到您的发言"
                                        : "您已关闭麦克风，房间内的玩家无法听到您的发言",
                    2);
    }
  }
}

void videoStatusChanged(PushedRoom& in, const Value& push) {
  const int status = asInt(push["status"]);
  // More than one id in the list is taken as the host's doing; empty ids count here, though they
  // are skipped below.
  const bool byHost = push["kanuids"].size() > 1;
  for (const Value& each : push["kanuids"].items()) {
    if (const std::string id = each.text(); !id.empty()) setCamera(in.room, id, status, byHost);
  }
}

// Reads nothing from the push: the user who loses his seat is the own one.
void micDisconnected(PushedRoom& in, const Value&) { offSeat(in, in.self(), 0); }

}  // namespace kx::room
