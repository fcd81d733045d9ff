#pragma once
#include <cstdint>

namespace kx::room {

// A number that runs up to its value in steps of uneven digits, so that all of them seem to move.
class LoveCount {
 public:
  static constexpr double TickSeconds = 0.1;

  std::int64_t shown() const { return m_shown; }
  bool aim(std::int64_t value);  // true: ticks are needed to get there; the first value is shown at once
  bool tick();                   // false: there
 private:
  std::int64_t m_target = -1, m_shown = 0, m_step = 1;
};

}  // namespace kx::room
