#pragma once
#include "game_room/RoomContext.h"
#include "game_room/debug/RoomDebugView.h"
#include "game_room/effects/KXWolfGiftPlayer.h"
#include "game_room/page/KXWolfRoomMain.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {

// The page of the main room, with all that lives as long as it.
class RoomPage : public Page {
 public:
  RoomPage(PageHost& page, const RoomSettings& settings);

 private:
  RoomContext m_room;
  KXWolfRoomMain m_main;
  KXWolfGiftPlayer m_giftPlayer;
  RoomDebugView m_debug;
};

}  // namespace kx::room
