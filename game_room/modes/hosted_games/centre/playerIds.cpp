/*
 * Packs business, servers and room into one decimal number, and turns people's ids into a maker's
 * numbers and back by XOR.
 */
#include "game_room/modes/hosted_games/centre/playerIds.h"

#include <cstdint>

#include "platform/values/Value.h"

namespace kx::room::game_centre {
namespace {

constexpr std::int64_t Business = 10'000'000'000'000, Environment = 1'000'000'000'000;

}  // namespace

std::string channelId(int business, const RoomId& roomId, int environment) {
  return std::to_string(business * Business + environment * Environment + Value(roomId).whole());
}

std::string maskedUser(std::string_view id, int mask) {
  // Text that is no number becomes -1 and so ends as empty, like a negative id.
  const std::int64_t number = Value(id).whole(-1);
  return number < 0 ? "" : std::to_string(number ^ mask);
}

}  // namespace kx::room::game_centre
