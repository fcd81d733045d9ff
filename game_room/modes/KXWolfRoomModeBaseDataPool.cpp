/*
 * Finds and changes the users at a table through the virtual users() and seat(), so a pool that
 * supplies these two gets the rest from here. Records enter one by one through upSeatUpdate(), and
 * seats are freed with recycleData().
 */
#include "game_room/modes/KXWolfRoomModeBaseDataPool.h"

#include <algorithm>

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

Record recordOf(const KXWolfRoomUserModel& user) {
  return Value::map({{"kanuid", user.kanuid},
                     {"uid", user.uid},
                     {"name", user.name},
                     {"sex", user.sex},
                     {"age", user.age},
                     {"avatar", user.avatar},
                     {"position", user.position},
                     {"mic_status", user.mic_status},
                     {"video_status", user.video_status},
                     {"user_status", user.user_status},
                     {"maskState", user.maskState}});
}

KXWolfRoomUserModel* KXWolfRoomModeBaseDataPool::getItemByKanuId(const UserId& kanuid) const {
  for (KXWolfRoomUserModel* user : users()) {
    // A free seat does not match, whatever id it still holds.
    if (user->isHaveSeatUser() && user->kanuid == kanuid) return user;
  }
  return nullptr;
}

bool KXWolfRoomModeBaseDataPool::checkSeatIsFull(int) const {
  return std::ranges::all_of(users(), [](const auto* user) { return user->isHaveSeatUser(); });
}

void KXWolfRoomModeBaseDataPool::updateEterGame(const Value& list) {
  // All seats are freed first, so an empty or absent list leaves the table empty, unlike in
  // keepOnly().
  for (KXWolfRoomUserModel* user : users()) user->recycleData();
  for (const Value& record : list.items()) upSeatUpdate(record);
}

void KXWolfRoomModeBaseDataPool::keepOnly(const Value& list) {
  // Without this check an absent list would name nobody and free every seat. A list that is there
  // but empty does just that.
  if (!list.isList()) return;
  for (KXWolfRoomUserModel* user : users()) {
    const bool isNamed =
        std::ranges::any_of(list.items(), [user](const Value& each) { return sameId(each["kanuid"], user->kanuid); });
    if (!isNamed) user->recycleData();
  }
}

void KXWolfRoomModeBaseDataPool::upSeatUpdate(const Value& record) {
  KXWolfRoomUserModel* seat = this->seat(asInt(record["position"]));
  if (!seat) return;
  // Nobody sits twice, also when the news of his getting up was lost.
  KXWolfRoomUserModel* old = getItemByKanuId(record["kanuid"].text());
  // If a user from seat 2 is now reported at seat 5, seat 2 is freed before seat 5 is filled. A
  // record for his present seat updates it without freeing it. An unknown position has returned
  // above, so he keeps his old seat.
  if (old && old != seat) old->recycleData();
  seat->update(record);
}

void KXWolfRoomModeBaseDataPool::underSeatByKanuId(const UserId& kanuid) {
  if (KXWolfRoomUserModel* user = getItemByKanuId(kanuid)) user->recycleData();
}

}  // namespace kx::room
