#pragma once
#include <string>
#include <string_view>

#include "platform/time/Loop.h"
#include "platform/views/HostLabel.h"

namespace kx {

// Counts taps of which each is meant, such as gifts in a run: "X1", "X2" stand at the button with the finger, however
// late the answers come, and go three seconds after the last. Whoever offers the things keeps the count, beyond their
// buttons.
class TapCount {
 public:
  static constexpr double RunTime = 3;

  explicit TapCount(Loop& loop) : m_timer(loop, RunTime, 1) {}
  // Gives the number in the run. Another thing begins a new one.
  int add(HostView& button, std::string_view thing = "");

 private:
  void end();

  int m_taps = 0;
  std::string m_thing;
  Owned<HostLabel> m_label;
  HostTimer m_timer;
};

}  // namespace kx
