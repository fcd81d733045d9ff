/*
 * Tells who sits in the room and where, by joining the seated users from the store with places
 * from the running mode and, for host and guest, from whoever answers the position events. whoSits
 * gives the entries, and getInSeatList turns them into plain values. The place functions ask the
 * mode first and also work while none runs.
 */
#include "game_room/core/state/seatList.h"

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/SeatedUsers.h"
#include "game_room/core/state/smallRoom.h"
#include "platform/Host.h"
#include "platform/services/HostUserProfile.h"

namespace kx::room {
namespace {

// The first match decides: the own user is Self even as host or owner, and a host who owns the
// room is Host. An empty id is sorted out first, as it could equal an empty own id.
int roleOf(const RoomContext& room, const UserId& kanuid) {
  if (kanuid.empty()) return SeatEntry::Others;
  if (kanuid == room.bridge().getCurrentKanuId()) return SeatEntry::Self;
  if (room.store().roles.checkIsHostByKanuId(kanuid)) return SeatEntry::Host;
  return room.store().roles.checkIsRoomOwnerById(kanuid) ? SeatEntry::Owner : SeatEntry::Others;
}

// Age and mask come from the stored user info, the rest from the profile; an unreadable age
// becomes 20.
Person ownUser(const RoomContext& room) {
  const HostUserProfile& profile = room.host().user;
  const Value known = room.store().self.getUserInfo();
  return {.kanuid = profile.id,
          .name = profile.nickname,
          .avatar = profile.avatar,
          .sex = profile.gender,
          .age = asInt(known["age"], 20),
          .maskState = asInt(known["maskState"])};
}

}  // namespace

std::vector<SeatEntry> whoSits(const RoomContext& room) {
  const bool withSelf = room.store().switches.getGameIgnoreSelfGiftState();
  const std::string self = room.bridge().getCurrentKanuId();
  // Without an own id there is nobody to add, so the user counts as listed from the start.
  bool isListed = self.empty();
  std::vector<SeatEntry> list;
  for (const Person& user : room.store().seated.getGameInMicUserData({.hostAndGuest = true, .ignoreSelf = !withSelf})) {
    isListed = isListed || user.kanuid == self;
    list.push_back({user, roleOf(room, user.kanuid)});
  }
  // Adds the own user when not seated: seated users 1 and 3 give 1, 3, 7 for user 7. A seated own
  // user keeps the place from the seat order.
  if (withSelf && !isListed) list.push_back({ownUser(room), SeatEntry::Self});
  return list;
}

Value getInSeatList(const RoomContext& room) {
  Record list = Value::list();
  for (const auto& [user, role] : whoSits(room)) {
    list.add(Value::map({{"kanuid", user.kanuid},
                         {"name", user.name},
                         {"avatar", room.bridge().pictureUrl(user.avatar)},
                         {"age", user.age},
                         {"sex", user.sex},
                         {"maskState", user.maskState},
                         {"role", role}}));
  }
  return list;
}

std::vector<GiftTarget> getAllPositionGiftInfo(const RoomContext& room) {
  std::vector<GiftTarget> targets;
  if (room.running.mode) targets = room.running.mode->getAllPositionGiftInfo();
  const GameType game = room.store().getGameMode();
  if (game == GameType::FourMediaAudio || game == GameType::FourMediaVideo) return targets;  // which name all seats
  for (const UserId& kanuid : {room.store().roles.getHostInfoKanuId(), room.store().roles.getGuestInfoKanuId()}) {
    if (kanuid.empty()) continue;
    // Both layers need a value: an answer to the question, and a place in that answer.
    const auto point = room.events().ask(GetHostOrGuestInfoWithPosition{kanuid});
    if (point && *point) targets.push_back({kanuid, **point});
  }
  return targets;
}

std::optional<SeatPlace> getGameUserPosition(const RoomContext& room, const UserId& kanuid, bool needDefaultPosition) {
  if (room.running.mode) {
    const SeatPoint seat = room.running.mode->getGameUserPosition(kanuid, 0);
    // Level 0 means that the mode has no seat for the user, so the host and guest places are tried
    // next.
    if (seat.level != 0) return SeatPlace{seat.point, seat.width};
  }
  const auto beside = room.events().ask(GetHostOrGuestPosition{kanuid});
  if (beside && beside->level != 0) return SeatPlace{beside->center, beside->width};
  if (!needDefaultPosition) return {};
  // Offsets back from the screen's column value and below the status bar: with column 375 and a
  // bar of 20, a large room gives 276, 54 and a small one 315, 45.
  const Point fromTopBar = isSmallRoom(room) ? Point{60, 25} : Point{99, 34};
  return SeatPlace{{room.screen().column - fromTopBar.x, room.screen().statusBarHeight + fromTopBar.y}, 0};
}

}  // namespace kx::room
