#pragma once
#include <deque>
#include <string>

#include "game_room/parts/slots.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"

namespace kx::room {

class RoomContext;

// Congratulates whoever has reached another level of charm, one card after another. Who rises again while he waits
// keeps his place and is shown with his last level.
class KXWolfRoomCompoentCharmUpgradePresenter final : public Component {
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
