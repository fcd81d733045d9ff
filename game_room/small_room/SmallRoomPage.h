#pragma once
#include "game_room/core/RoomContext.h"
#include "game_room/parts/debug/RoomDebugView.h"
#include "game_room/small_room/KXWolfSmallRoomMain.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {

// The page of a room for two that belongs to a blind-date show.
class SmallRoomPage : public Page {
 public:
  SmallRoomPage(PageHost& page, const RoomSettings& settings);
  const RoomContext& room() const { return m_room; }

 private:
  RoomContext m_room;
  KXWolfSmallRoomMain m_main;
  RoomDebugView m_debug;
};

}  // namespace kx::room
