#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "game_room/core/defs/GameType.h"
#include "platform/views/Geometry.h"

// Sizes and texts that several components share.
namespace kx::room {

class RoomContext;

// Where a player of effects must lie to cover the whole page without being distorted.
Rect initAnimationPlayerSize(const RoomContext& room);

// The text about a user who has become the best of the running mode.
std::string_view getModeRankEntranceInfo(const RoomContext& room);

std::string convertSecondToDate(const RoomContext& room, std::int64_t unixSeconds);  // "2026-01-31", as the user's day

constexpr Size getFortuneIconSize(int level) { return level >= 30 ? Size{35, 18} : Size{31, 12}; }

constexpr double TopBarHeight = 75, DockHeight = 49;  // without the phone's own strips

// The phone's own strip below the dock. Android keeps it outside of the page.
double belowDock(const RoomContext& room);

}  // namespace kx::room
