#pragma once
#include <cstdint>
#include <functional>

#include "foundation/widgets/SecondTimer.h"

namespace kx {

// The whole seconds that a turn has left. Its owner shows them: as a ring, a text or digits.
class Countdown {
 public:
  enum Asleep : std::uint8_t { GoesOn, StandsStill };  // while the phone sleeps
  explicit Countdown(PageHost& page, Asleep asleep = GoesOn) : m_timer(page), m_asleep(asleep) {}

  // `show` hears of `seconds` at once, then of fewer each second, down to 0. A new start ends the one before.
  void start(int seconds, std::function<void(int left)> show);
  void stop() { m_timer.stop(); }
  bool isRunning() const { return m_timer.running(); }

 private:
  SecondTimer m_timer;
  const Asleep m_asleep;
  int m_left = 0;
};

}  // namespace kx
