/*
 * Counts down on a timer that is stopped before each new start. With 0 or fewer seconds `show`
 * hears 0 once and no timer runs.
 */
#include "foundation/widgets/Countdown.h"

#include <algorithm>
#include <utility>

namespace kx {

void Countdown::start(int seconds, std::function<void(int)> show) {
  m_timer.stop();
  m_left = std::max(seconds, 0);
  if (m_left > 0) {
    m_timer.start([this, show](int passed) {
      // `passed` may exceed what is left, hence the floor at 0.
      m_left = std::max(m_left - (m_asleep == GoesOn ? passed : 1), 0);
      // Stops first, so the timer has ended when `show` hears 0.
      if (m_left == 0) m_timer.stop();
      show(m_left);
    });
  }
  show(m_left);
}

}  // namespace kx
