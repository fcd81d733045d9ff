#pragma once
#include <cstdint>

namespace kx {

// How scrolled content moves along its axis: under a finger, gliding on, back from beyond an end, or on its way to a
// place. It knows neither views nor a clock: its owner says how much time has passed, and moves the content. Positive
// ways go towards the end.
class ScrollDrag {
 public:
  enum Phase : std::uint8_t { Resting, Held, Gliding, Returning, Travelling };
  Phase phase() const { return m_phase; }
  double speed() const { return m_speed; }  // points a second
  void rest();

  // ---- Under a finger; `finger` is its place along the axis.
  void hold(double finger, double now);
  double follow(double finger, double now);  // how far the content goes with it
  void letGo(double now);                    // glides on as fast as the finger was, or rests

  // ---- By itself
  void comeBack() { m_phase = Returning; }  // with its present speed
  void travel();
  // How far it moves within `seconds`. `left` is the rest of the way, when it returns or travels; a glide needs none.
  double step(double seconds, double left);

  // Beyond an end the content follows a finger less and less: how far it moves when the finger has pulled so far, and
  // the reverse.
  static double stretched(double pulled, double window);
  static double pulled(double stretched, double window);

 private:
  double glide(double seconds);
  double comeBack(double seconds, double left);
  double travel(double seconds, double left);

  Phase m_phase = Resting;
  double m_speed = 0;
  double m_finger = 0;
  double m_moved = 0;  // seconds on the clock when the finger moved last
  double m_way = 0;    // of its travel, from 0 to 1
};

}  // namespace kx
