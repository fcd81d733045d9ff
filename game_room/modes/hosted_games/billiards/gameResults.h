#pragma once
#include <functional>

#include "platform/values/Value.h"

namespace kx::room {

class GameDialog;
class RoomContext;

// Who has won. `again` asks for another game; those who only watched don't have it.
void fillResult(RoomContext& room, GameDialog& dialog, const Value& result, const std::function<void()>& again);

// The level of a season, with what it brings.
void fillLevel(RoomContext& room, GameDialog& dialog, const Value& level, bool hasRewards);

// The level to which a game has led, up or down.
void fillLevelChange(RoomContext& room, GameDialog& dialog, const Value& change);

}  // namespace kx::room
