#pragma once
#include <memory>
#include <vector>

#include "game_room/parts/slots.h"

namespace kx::room {

class KXWolfSmallRoomMain;

// What the small room has of the room's components. Most only listen to events.
struct SmallRoomComponents {
  std::unique_ptr<GiftPanel> giftManger;
  std::unique_ptr<GiftPlayer> giftPlayer;
  std::unique_ptr<EffectQueue> faceGiftViewV2Presenter, allMicGiftPresenter;
  std::unique_ptr<Broadcasts> broadcastPresenter;
  std::unique_ptr<RoomBackground> roomBackgroundManager;
  std::unique_ptr<ChatView> chatPresenter;
  std::vector<std::unique_ptr<Component>> listeners;

  void fill(KXWolfSmallRoomMain& page);
  void endStay();  // the chat and the gifts go; what else there is to see stays as long as the page
};

}  // namespace kx::room
