/*
 * Finds a game's row by its type and decides which pushes belong to a game and which may end it.
 */
#include "game_room/core/defs/GameMode.h"

#include <algorithm>
#include <iterator>

#include "game_room/core/defs/MessageID.h"

namespace kx::room {
namespace {

// Static, because `gameMode` returns a reference to it.
constexpr GameMode unknownMode;

// Zero marks an unused slot, so it must never match.
bool contains(const int (&ids)[4], int id) { return id != 0 && std::ranges::find(ids, id) != std::end(ids); }

}  // namespace

const GameMode& gameMode(GameType type) {
  const auto found = std::ranges::find(games(), type, &GameMode::type);
  return found != games().end() ? *found : unknownMode;
}

bool GamePushes::has(MessageID id) const {
  const int asked = int(idOf(id));
  return (asked != 0 && asked >= first && asked <= last) || contains(others, asked);
}

bool GamePushes::mayEndGame(MessageID id, const Value& push) const {
  // A push without a stage counts as stage 1 and ends nothing.
  if (endsAtStart && push["stage"].num(1) != 0) return false;
  // Independent of `has`: an id may end a game without belonging to it.
  return contains(ends, Every) || contains(ends, int(idOf(id)));
}

}  // namespace kx::room
