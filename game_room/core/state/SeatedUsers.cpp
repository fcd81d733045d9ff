#include "game_room/core/state/SeatedUsers.h"

#include <set>
#include <utility>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"

namespace kx::room {

bool SeatedUsers::sitsInGame(const std::string& id) const {
  return gameInSeatUserStatusCallBack && gameInSeatUserStatusCallBack(id);
}

std::vector<Value> SeatedUsers::getGameInMicUserData(Which which) const {
  const auto& store = m_room.store();
  const std::string self = store.self.getKanuId();
  std::vector<Value> users;
  std::set<std::string> seen;
  const auto add = [&](const Value& user) {
    const std::string id = user["kanuid"].text();
    if (id.empty() || !seen.insert(id).second || (which.ignoreSelf && id == self)) return;
    users.push_back(user);
  };

  if (which.hostAndGuest) {
    add(store.roles.getHostInfo());
    add(store.roles.getGuestInfo());
  }
  if (!gameInMicUserDataCallBack) return users;
  for (const Value& user : gameInMicUserDataCallBack()) {
    if (which.userStatus == 0 || user["user_status"].num() == which.userStatus) add(user);
  }
  return users;
}

std::string SeatedUsers::getGameInMicUserKanuids(bool hostAndGuest, int userStatus) const {
  std::string ids;
  for (const Value& user : getGameInMicUserData({.hostAndGuest = hostAndGuest, .userStatus = userStatus})) {
    ids += (ids.empty() ? "" : ",") + user["kanuid"].text();
  }
  return ids;
}

std::vector<std::string> SeatedUsers::getGameInMicUsersWithGiftEffect(bool hostAndGuest) const {
  std::vector<std::string> ids;
  for (const Value& user : getGameInMicUserData({.hostAndGuest = hostAndGuest})) ids.push_back(user["kanuid"].text());
  return ids;
}

Value SeatedUsers::getGameInMicUsersWithGift(bool hostAndGuest) const {
  const bool ignoreSelf = !m_room.store().switches.getGameIgnoreSelfGiftState();
  Record receivers = Value::list();
  for (const Value& user : getGameInMicUserData({.hostAndGuest = hostAndGuest, .ignoreSelf = ignoreSelf})) {
    receivers.add(
        Value::map({{"avatar", m_room.bridge().pictureUrl(user["avatar"].text())}, {"kanuid", user["kanuid"].text()}}));
  }
  return receivers;
}

std::vector<Value> SeatedUsers::getMaiShangGuest(bool sameSex, bool deleteSelf) const {
  const auto& store = m_room.store();
  const std::string self = store.self.getKanuId(), sex = store.self.getUserGender();
  std::vector<Value> users = getGameInMicUserData();
  users.push_back(store.roles.getGuestInfo());
  std::erase_if(users, [&](const Value& user) {
    const std::string id = user["kanuid"].text();
    return id.empty() || (user["sex"].text() == sex) != sameSex || (deleteSelf && id == self);
  });
  return users;
}

}  // namespace kx::room
