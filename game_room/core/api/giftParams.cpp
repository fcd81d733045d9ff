/*
 * Collects the store's view of the room into one record that goes along with a gift. Everything is
 * read during the call, so the record describes the room as it stands then and does not follow
 * later changes.
 */
#include "game_room/core/api/giftParams.h"

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/SeatedUsers.h"

namespace kx::room {

// The own user is taken as the sender, so the `send_` fields come from the own id and the
// `receive_` fields from `receiver`. Both sides carry two roles, one in the room and one in the
// game.
Record giftParams(const RoomContext& room, const Value& receiver) {
  const KXWolfRoomMsgDataPool& store = room.store();
  const std::string self = store.self.getKanuId();
  return Value::map({{"online_num", store.getRoomInfo()["online_num"].whole()},
                     {"on_mic_kanuids", store.seated.getGameInMicUserKanuids(true)},
                     {"host_id", store.roles.getHostInfoKanuId()},
                     {"send_role_manage", store.roles.getUserRoomRole(self)},
                     {"receive_role_manage", store.roles.getUserRoomRole(receiver)},
                     {"send_role_play", store.roles.getUserGameRole(self)},
                     {"receive_role_play", store.roles.getUserGameRole(receiver)},
                     {"class1", idOf(store.getGameMode())},
                     {"roomTraceId", store.getRoomTraceId()}});
}

}  // namespace kx::room
