#pragma once
#include <functional>
#include <string_view>

#include "game_room/core/defs/GameType.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;

// Asks the server for another game. Its push changes the room; `done` hears that it was granted, unless its owner has
// gone; a refusal is shown.
void changeRoomMode(RoomContext& room, GameType game, const LifeSign& owner, std::function<void()> done);

// Asks before the running game loses something, in its own words, else in the `usual` ones; without any `change` runs
// at once. Should another game run by the time of the answer, it is asked anew.
void confirmGameChange(RoomContext& room, GameType game, std::string_view usual, const LifeSign& owner,
                       std::function<void()> change);

// A card that brings visitors ends when the room closes itself to them. While one runs, the user must agree to lose it
// by `doing` so; otherwise `go` runs at once.
void giveUpFlowCard(RoomContext& room, std::string_view doing, const LifeSign& owner, std::function<void()> go);

}  // namespace kx::room
