#pragma once
#include <functional>

#include "platform/values/Value.h"

namespace kx::room {

// What the top bar asks of the page.
struct TopBar {
  enum Action : int {
    Boards = 1,
    Notice,
    OnlineUsers,
    Close,
    Minimise,
    RoomCardAction,
    Audience,
    CharmStar,
    Family,
    RoomInfoAction,
    Share = 12,
    Introduction = 14,
    LoveRooms,
  };
  using Clicked = std::function<void(int action, const Value& info)>;
};

}  // namespace kx::room
