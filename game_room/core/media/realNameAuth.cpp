/*
 * Tells whether a user has proved his identity and remembers a yes as an MD5 digest of his id in
 * the phone's preferences. A question looks there first, goes to the server when the digest
 * doesn't match, and stores the outcome for the next time.
 */
#include "game_room/core/media/realNameAuth.h"

#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/api/EntryRows.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

constexpr std::string_view Verified = "kx_auth_id";

}  // namespace

void saveRealNameAuthInfo(RoomContext& room, const UserId& kanuid) {
  room.host().preferences.set(Verified, kanuid.empty() ? "" : md5Hex(kanuid));
}

bool checkUserHaveRealNameAuthFromCache(const RoomContext& room, const UserId& kanuid) {
  // An empty id stands for nobody and is refused before anything is hashed or compared.
  return !kanuid.empty() && room.host().preferences.get(Verified, "") == md5Hex(kanuid);
}

void checkIsHaveRealNameAuthFromServer(RoomContext& room, const LifeSign& owner, AuthAnswer answer) {
  const std::string self = room.store().self.getKanuId();
  if (checkUserHaveRealNameAuthFromCache(room, self)) return answer(true);
  room.api().call(op::isUserHaveRealNameAuth, {}, owner,
                  [&room, self, answer = std::move(answer)](const ApiReply& reply) {
                    // A failed reply, or one without the flag, leaves the cache untouched, so the
                    // next question asks the server again.
                    if (!reply.ok || !reply.data.has("flag")) return answer(std::nullopt);
                    const bool verified = reply.data["flag"].num() == 1;
                    // The id was read before the call, so the result is stored for the user it was
                    // asked about.
                    saveRealNameAuthInfo(room, verified ? self : "");
                    answer(verified);
                  });
}

std::string realNameAuthGoto(const RoomContext& room) { return "[实名认证|url|" + room.settings().identityPage + "]"; }

}  // namespace kx::room
