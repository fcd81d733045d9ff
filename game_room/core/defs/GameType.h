#pragma once
#include <cstdint>

#include "platform/values/Value.h"

namespace kx::room {

// What a room can play, by the server's id. The values stand in "game_room/core/defs/GameMode.h": a file that only
// hands a type on does without them, and isn't compiled again when a game is added.
enum class GameType : std::int64_t;
enum class KXModeRankType : std::uint8_t;
enum class RelationMode : std::uint8_t;
struct GameMode;

constexpr std::int64_t idOf(GameType type) { return static_cast<std::int64_t>(type); }
inline GameType gameType(const Value& id) { return static_cast<GameType>(id.whole()); }

}  // namespace kx::room
