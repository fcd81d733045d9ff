#pragma once
#include <QElapsedTimer>
#include <QEventLoop>
#include <functional>

namespace kx {

// For tests: lets Qt work until something has happened; false when it has not within the given time.
inline bool waitFor(const std::function<bool()>& happened, int mostMs = 10'000) {
  QElapsedTimer clock;
  clock.start();
  QEventLoop events;
  while (!happened()) {
    if (clock.elapsed() > mostMs) return false;
    events.processEvents(QEventLoop::WaitForMoreEvents | QEventLoop::AllEvents, 20);
  }
  return true;
}

}  // namespace kx
