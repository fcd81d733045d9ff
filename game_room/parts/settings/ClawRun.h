#pragma once

namespace kx::room {

// The user's claws while he gives them away: what he has, what has been given but not sent yet, and how many in a row.
class ClawRun {
 public:
  int left() const { return m_stock - m_unsent; }
  int combo() const { return m_combo; }

  void fill(int stock, double time) { m_stock = stock, m_time = time; }
  // Answers may overtake each other: only a newer one counts.
  bool update(int stock, double time) {
    if (time <= m_time) return false;
    fill(stock, time);
    return true;
  }

  bool give() {
    if (left() <= 0) return false;
    ++m_unsent, ++m_combo;
    return true;
  }
  int takeUnsent() {
    const int sent = m_unsent;
    m_stock -= sent, m_unsent = 0;
    return sent;
  }
  void giveBack(int refused) { m_stock += refused; }
  void endCombo() { m_combo = 0; }

 private:
  int m_stock = 0, m_unsent = 0, m_combo = 0;
  double m_time = 0;
};

}  // namespace kx::room
