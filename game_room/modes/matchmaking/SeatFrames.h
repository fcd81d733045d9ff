#pragma once
#include <array>

#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLDataPool.h"
#include "platform/views/Geometry.h"

namespace kx::room {

// Where the four seats stand: two by two, teams side by side, or one large beside the others. Teams have a bar above
// them.
struct SeatFrames {
  static constexpr double Width = 340, BarHeight = 14;
  double bar = 0, height = 0;
  std::array<Rect, KXWolfRoomModeSSXLDataPool::SeatCount> seats;
  static SeatFrames of(const KXWolfRoomModeSSXLDataPool& pool);
};

}  // namespace kx::room
