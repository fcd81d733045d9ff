#pragma once
#include <string>
#include <vector>

#include "game_room/core/state/KXWolfRoomUserModel.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;
class RoomInfo;

// All users who sit: host and guest, whom the room knows, and the players, whom the running game knows.
class SeatedUsers {
 public:
  explicit SeatedUsers(RoomContext& room) : m_room(room) {}

  bool sitsInGame(const UserId& id) const;  // on a player's seat

  struct Which {
    bool hostAndGuest = false;
    bool ignoreSelf = false;
    int userStatus = 0;  // of the mode's users only those in this state; 0: all
  };
  // Host, guest, then the mode's users in their order, each user once.
  std::vector<SeatedUser> getGameInMicUserData(Which which) const;
  std::vector<SeatedUser> getGameInMicUserData() const { return getGameInMicUserData({}); }

  std::string getGameInMicUserKanuids(bool hostAndGuest, int userStatus = 0) const;  // joined by commas
  std::vector<std::string> getGameInMicUsersWithGiftEffect(bool hostAndGuest) const;
  // The receivers that the gift panel offers: a list of {"avatar", "kanuid"}.
  Value getGameInMicUsersWithGift(bool hostAndGuest) const;
  // Players, then the guest: those of the other sex than the own user, or those of his own.
  std::vector<SeatedUser> getMaiShangDiffSexGuest(bool deleteSelf) const { return getMaiShangGuest(false, deleteSelf); }
  std::vector<SeatedUser> getMaiShangSameSexGuest(bool deleteSelf) const { return getMaiShangGuest(true, deleteSelf); }

 private:
  std::vector<SeatedUser> getMaiShangGuest(bool sameSex, bool deleteSelf) const;
  RoomContext& m_room;
};

}  // namespace kx::room
