#pragma once
#include <cstdint>
#include <string_view>

namespace kx::room {

// How close two hearts are, by what both have received together.
struct LoveLevel {
  int level = 0;               // up to 6
  std::int64_t missing = 0;    // until the next one
  std::string_view next = {};  // its name; the last has none after it
};
LoveLevel loveLevel(std::int64_t hearts);

}  // namespace kx::room
