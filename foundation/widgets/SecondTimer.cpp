/*
 * Reports the seconds between ticks by the wall clock, since the timer alone would miss a sleep.
 */
#include "foundation/widgets/SecondTimer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"

namespace kx {

SecondTimer::SecondTimer(PageHost& page) : m_host(page.host()), m_timer(page.loop(), 1) {}

void SecondTimer::start(std::function<void(int)> tick) {
  m_last = m_host.unixTime();
  m_timer.start([this, tick = std::move(tick)] { tick(passed()); });
}

int SecondTimer::passed() {
  const double before = std::exchange(m_last, m_host.unixTime());
  // 61.2 gives 61; a clock set back still gives 1.
  return std::max(int(std::lround(m_last - before)), 1);
}

}  // namespace kx
