#pragma once
#include <deque>

#include "game_room/core/events/GiftEvents.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Congratulates whoever has reached another level of charm, one card after another. Who rises again while he waits
// keeps his place and is shown with his last level.
class KXWolfRoomCompoentCharmUpgradePresenter {
 public:
  explicit KXWolfRoomCompoentCharmUpgradePresenter(RoomContext& room);

 private:
  void charmUpgrade(const CharmUpgrade& rise);
  void addUserToQueue(const CharmUpgrade& rise);
  void playNext();
  void showCard(const CharmUpgrade& rise);

  RoomContext& m_room;
  std::deque<CharmUpgrade> m_waiting;
  Owned<HostView> m_card;
  Lifetime m_life;
};

}  // namespace kx::room
