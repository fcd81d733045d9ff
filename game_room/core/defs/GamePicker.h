#pragma once
#include <span>
#include <string_view>

#include "game_room/core/defs/GameMode.h"

namespace kx::room {

// A mode as the pickers offer it.
struct PickedGame {
  GameType type;
  std::string_view newGameName;  // where there is little room
  std::string_view gameDes;
  std::string_view gameIcon;  // also marks the room's present mode in its settings
  std::string_view tag_name_show = {};

  // Hosted games have no name of their own.
  std::string_view gameName() const {
    return gameMode(type).is(GameMode::MiniGame) ? newGameName : gameMode(type).name;
  }
  bool isSupportVideo() const { return checkGameVideoType(type); }
};

std::span<const PickedGame> settingGameList();    // in the order in which they are shown
std::string_view getRoomGameName(GameType type);  // as the pickers name it; empty: they don't offer it

}  // namespace kx::room
