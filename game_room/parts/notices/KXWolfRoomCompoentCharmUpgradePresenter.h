#pragma once
#include <deque>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Congratulates whoever has reached another level of charm, one card after another. Who rises again while he waits
// keeps his place and is shown with his last level.
class KXWolfRoomCompoentCharmUpgradePresenter {
 public:
  explicit KXWolfRoomCompoentCharmUpgradePresenter(RoomContext& room);

 private:
  struct Rise {
    UserId kanuid;
    std::string name, icon;
    int charmValue = 0;
  };
  void charmUpgrade(const Value& push);
  void addUserToQueue(Rise rise);
  void playNext();
  void showCard(const Rise& rise);

  RoomContext& m_room;
  std::deque<Rise> m_waiting;
  Owned<HostView> m_card;
  Lifetime m_life;
};

}  // namespace kx::room
