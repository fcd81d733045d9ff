/*
 * Opens the card of a user through an event, and counts taps on users together with what the room
 * looked like at that moment. A tap on a picture goes through reportAvatarClick, which fills in a
 * missing sex and hands over to reportUserClick.
 */
#include "game_room/core/actions/userCards.h"

#include "foundation/events/EventBus.h"
#include "foundation/people/Person.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/SeatedUsers.h"
#include "platform/values/Json.h"

namespace kx::room {

void openUserCard(RoomContext& room, const UserId& kanuid, int source, int giftPanelMaskFlag) {
  room.events().post(ShowProfilePanel{.kanuid = kanuid, .source = source, .giftPanelMaskFlag = giftPanelMaskFlag});
}

void reportUserClick(const RoomContext& room, std::string_view button, const Person& user) {
  const KXWolfRoomMsgDataPool& store = room.store();
  // Read from the store at the tap, so the numbers and the host are those of that moment, not of
  // the sending.
  const Value seen = Value::map({{"online_num", store.getRoomInfo()["online_num"].whole()},
                                 {"on_mic_kanuids", store.seated.getGameInMicUserKanuids(true)},
                                 {"host_id", store.roles.getHostInfoKanuId()},
                                 {"click_kanuid", user.kanuid},
                                 {"click_sex", user.sex}});
  // The facts travel as one JSON text.
  room.api().DDStatistic(button, {}, {}, toJson(seen));
}

// Somebody whose sex isn't known counts as a man; an empty seat has none.
void reportAvatarClick(const RoomContext& room, const Person& user) {
  // A copy, so that the assumed sex goes into the count and not into the user's record. A user
  // without a sex is counted as "M", while a seat without an id keeps it empty.
  Person tapped = user;
  if (tapped.sex.empty() && !tapped.kanuid.empty()) tapped.sex = "M";
  reportUserClick(room, "click_mc_avatar", tapped);
}

}  // namespace kx::room
