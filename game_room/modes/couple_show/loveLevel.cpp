/*
 * Finds the level that a sum of hearts has reached and what is missing until the next.
 */
#include "game_room/modes/couple_show/loveLevel.h"

namespace kx::room {
namespace {

// Must stay ascending: the first threshold above the sum ends the search.
constexpr struct {
  std::int64_t from;
  std::string_view name;
} levels[] = {{52'000, "才子佳人"},    {131'400, "天造地设"},   {520'000, "郎情妾意"},
              {1'000'000, "三生三世"}, {2'000'000, "天作之合"}, {5'200'000, "大圣娶亲"}};

}  // namespace

LoveLevel loveLevel(std::int64_t hearts) {
  int level = 0;
  for (const auto& next : levels) {
    // Exactly 52,000 is level 1 already.
    if (hearts < next.from) return {level, next.from - hearts, next.name};
    ++level;
  }
  return {level};
}

}  // namespace kx::room
