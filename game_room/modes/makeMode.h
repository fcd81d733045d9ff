#pragma once
#include <memory>

#include "game_room/core/defs/GameType.h"

namespace kx::room {

class KXWolfRoomModeBasePresenter;
struct ModeServices;

// The game of this type. Nothing for types that have none: the room then shows no game.
std::unique_ptr<KXWolfRoomModeBasePresenter> makeMode(GameType type, const ModeServices& services);

}  // namespace kx::room
