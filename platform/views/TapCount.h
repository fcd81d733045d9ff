#pragma once
#include <string>
#include <string_view>

#include "platform/time/Loop.h"
#include "platform/views/HostLabel.h"

namespace kx {

// For buttons where each tap is meant, such as gifts in a run. "X1", "X2" stand at the button at once, before any
// answer, and go three seconds after the last tap. The object that offers the thing keeps the count, so that it goes on
// when a panel is closed and opened again.
class TapCount {
 public:
  static constexpr double RunTime = 3;

  explicit TapCount(Loop& loop) : m_timer(loop, RunTime, 1) {}
  // Counts a tap, and returns its number in the run. A tap for another `thing` begins a new run.
  int add(HostView& button, std::string_view thing = "");
  void end();  // the button offers something else now

 private:
  int m_taps = 0;
  std::string m_thing;
  Owned<HostLabel> m_label;
  HostTimer m_timer;
};

}  // namespace kx
