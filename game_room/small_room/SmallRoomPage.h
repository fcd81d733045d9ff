#pragma once
#include "game_room/core/RoomVisit.h"
#include "game_room/parts/debug/RoomDebugView.h"
#include "game_room/small_room/KXWolfSmallRoomMain.h"

namespace kx::room {

// The page of a room for two that belongs to a blind-date show.
class SmallRoomPage : public RoomVisit {
 public:
  SmallRoomPage(PageHost& page, const RoomSettings& settings);

 private:
  KXWolfSmallRoomMain m_main;
  RoomDebugView m_debug;
};

}  // namespace kx::room
