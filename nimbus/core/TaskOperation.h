#pragma once
#include <utility>

#include "platform/time/Loop.h"

namespace kx::nimbus {

// Repeats a task until it is stopped. `startRecently` runs it once more, and stops it.
class TaskOperation {
 public:
  TaskOperation(Loop& loop, double interval, Task task) : m_task(std::move(task)), m_timer(loop, interval) {
    if (m_task) m_timer.start(m_task);
  }

  void startRecently() {
    cancel();
    if (const Task task = m_task) task();  // may end this object
  }
  void cancel() { m_timer.stop(); }

 private:
  const Task m_task;
  HostTimer m_timer;
};

}  // namespace kx::nimbus
