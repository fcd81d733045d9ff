#pragma once
#include <functional>

#include "platform/time/Loop.h"

namespace kx {

// The whole seconds that a turn has left. Its owner shows them: as a ring, a text or digits.
class Countdown {
 public:
  explicit Countdown(Loop& loop) : m_timer(loop, 1) {}

  // `show` hears of `seconds` at once, then of each second less, down to 0. A new start ends the one before.
  void start(int seconds, std::function<void(int left)> show);
  void stop() { m_timer.stop(); }
  bool isRunning() const { return m_timer.running(); }

 private:
  HostTimer m_timer;
  int m_left = 0;
};

}  // namespace kx
