/*
 * Gathers the users who sit from two owners: host and guest from the room's roles, players from
 * the running mode. getGameInMicUserData merges and filters them, and the other lists build on it
 * and reshape its result. Nothing is stored here, so each call reflects the present roles and
 * game.
 */
#include "game_room/core/state/SeatedUsers.h"

#include <set>
#include <utility>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"

namespace kx::room {

bool SeatedUsers::sitsInGame(const UserId& id) const {
  const RunningMode* game = m_room.running.mode;
  return game && game->getInSeatStatus(id).inSeat == 1;
}

// The first record of an id wins, so a host who also plays keeps the host's record and place.
// Users without an id, such as empty seats, are dropped.
std::vector<SeatedUser> SeatedUsers::getGameInMicUserData(Which which) const {
  const auto& store = m_room.store();
  const std::string self = store.self.getKanuId();
  std::vector<SeatedUser> users;
  std::set<std::string> seen;
  const auto add = [&](const SeatedUser& user) {
    const UserId& id = user.kanuid;
    if (id.empty() || !seen.insert(id).second || (which.ignoreSelf && id == self)) return;
    users.push_back(user);
  };

  if (which.hostAndGuest) {
    add(SeatedUser::from(store.roles.getHostInfo()));
    add(SeatedUser::from(store.roles.getGuestInfo()));
  }
  // Comes after host and guest, who are listed even when no game runs.
  if (!m_room.running.mode) return users;
  for (const SeatedUser& user : m_room.running.mode->getGameInMicUserData()) {
    // The status filter doesn't touch host and guest.
    if (which.userStatus == 0 || user.user_status == which.userStatus) add(user);
  }
  return users;
}

std::string SeatedUsers::getGameInMicUserKanuids(bool hostAndGuest, int userStatus) const {
  std::string ids;
  for (const SeatedUser& user : getGameInMicUserData({.hostAndGuest = hostAndGuest, .userStatus = userStatus})) {
    ids += (ids.empty() ? "" : ",") + user.kanuid;
  }
  return ids;
}

std::vector<std::string> SeatedUsers::getGameInMicUsersWithGiftEffect(bool hostAndGuest) const {
  std::vector<std::string> ids;
  for (const SeatedUser& user : getGameInMicUserData({.hostAndGuest = hostAndGuest})) ids.push_back(user.kanuid);
  return ids;
}

Value SeatedUsers::getGameInMicUsersWithGift(bool hostAndGuest) const {
  // The switch is true where gifts to oneself are allowed, hence the negation.
  const bool ignoreSelf = !m_room.store().switches.getGameIgnoreSelfGiftState();
  Record receivers = Value::list();
  for (const SeatedUser& user : getGameInMicUserData({.hostAndGuest = hostAndGuest, .ignoreSelf = ignoreSelf})) {
    receivers.add(Value::map({{"avatar", m_room.bridge().pictureUrl(user.avatar)}, {"kanuid", user.kanuid}}));
  }
  return receivers;
}

std::vector<SeatedUser> SeatedUsers::getMaiShangGuest(bool sameSex, bool deleteSelf) const {
  const auto& store = m_room.store();
  const std::string self = store.self.getKanuId(), sex = store.self.getUserGender();
  std::vector<SeatedUser> users = getGameInMicUserData();
  // A guest without an id is removed by the filter below.
  users.push_back(SeatedUser::from(store.roles.getGuestInfo()));
  std::erase_if(users, [&](const SeatedUser& user) {
    // For own sex F and sameSex false, a user with M stays, as false != false is false. A user
    // without a sex counts as one of the other sex.
    return user.kanuid.empty() || (user.sex == sex) != sameSex || (deleteSelf && user.kanuid == self);
  });
  return users;
}

}  // namespace kx::room
