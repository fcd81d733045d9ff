#pragma once
#include <functional>

#include "platform/time/Loop.h"

namespace kx {

class Host;
class PageHost;

// For what counts seconds. While a phone sleeps its timers stand still and the day goes on, so that each tick says how
// many seconds have passed: one, or many after a sleep.
class SecondTimer {
 public:
  explicit SecondTimer(PageHost& page);

  void start(std::function<void(int passed)> tick);
  void stop() { m_timer.stop(); }
  bool running() const { return m_timer.running(); }

 private:
  int passed();

  const Host& m_host;
  HostTimer m_timer;
  double m_last = 0;
};

}  // namespace kx
