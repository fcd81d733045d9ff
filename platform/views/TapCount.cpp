/*
 * Counts taps on a button and shows the number on a label that `add` hangs on it; each tap starts
 * the timer, which calls `end` to clear both.
 */
#include "platform/views/TapCount.h"

namespace kx {

int TapCount::add(HostView& button, std::string_view thing) {
  if (m_thing != thing) end();
  m_thing = thing;
  // Another button for the same thing gets a new label, while the count goes on.
  if (!m_label || m_label->parent() != &button) {
    m_label = button.add<HostLabel>().font(10, Weight::Semibold).color(white()).touchable(false);
    m_label->height(14)
        .corner(7)
        .padding({5, 0, 5, 0})
        .background({243, 28, 121})
        .border(0.5, white())
        .left(-2)  // a badge stands at the right
        .top(-2);
  }
  m_label->text("X" + std::to_string(++m_taps));
  m_timer.start([this] { end(); });
  return m_taps;
}

void TapCount::end() {
  m_taps = 0;
  m_label.reset();
  m_timer.stop();
}

}  // namespace kx
