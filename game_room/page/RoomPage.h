#pragma once
#include "game_room/core/RoomContext.h"
#include "game_room/page/KXWolfRoomMain.h"
#include "game_room/parts/debug/RoomDebugView.h"
#include "game_room/parts/gifts/KXWolfGiftPlayer.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {

// The page of the main room, with all that lives as long as it.
class RoomPage : public Page {
 public:
  RoomPage(PageHost& page, const RoomSettings& settings);
  const RoomContext& room() const { return m_room; }

 private:
  RoomContext m_room;
  KXWolfRoomMain m_main;
  KXWolfGiftPlayer m_giftPlayer;
  RoomDebugView m_debug;
};

}  // namespace kx::room
