#pragma once
#include "platform/services/Slot.h"

namespace kx::room::game_centre {

// How far the own user is in a game: bits that come and go one by one, as the game reports them.
class PlayerState {
 public:
  enum Bit : int { NONE = 0, JOIN = 2, READY = 4, PLAYING = 8 };

  Slot<int> changed;  // hears of every report, also when it says nothing new

  void join(bool on) { set(JOIN, on); }
  void ready(bool on) { set(READY, on); }
  void playing(bool on) { set(PLAYING, on); }
  void idle() { changed.fire(m_state = NONE); }
  int getState() const { return m_state; }

 private:
  void set(Bit bit, bool on) { changed.fire(m_state = on ? m_state | bit : m_state & ~bit); }
  int m_state = NONE;
};

}  // namespace kx::room::game_centre
