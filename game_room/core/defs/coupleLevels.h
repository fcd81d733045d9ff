#pragma once
#include <cstdint>
#include <string_view>

namespace kx::room {

// The level of a couple's love, and how much is missing until the next. The highest level has no next one.
struct CoupleLevel {
  int level = 0;
  std::int64_t missing = 0;  // until the next level
  std::string_view nextName;
};

constexpr CoupleLevel getLCNMLevelWithNum(std::int64_t love) {
  constexpr struct {
    std::int64_t from;
    std::string_view name;
  } Levels[] = {{52'000, "才子佳人"},    {131'400, "天造地设"},   {520'000, "郎情妾意"},
                {1'000'000, "三生三世"}, {2'000'000, "天作之合"}, {5'200'000, "大圣娶亲"}};
  int reached = 0;
  for (const auto& level : Levels) {
    if (love < level.from) return {reached, level.from - love, level.name};
    ++reached;
  }
  return {reached, 0, {}};
}

}  // namespace kx::room
