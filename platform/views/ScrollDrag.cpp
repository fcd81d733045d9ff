#include "platform/views/ScrollDrag.h"

#include <algorithm>
#include <cmath>

#include "platform/views/Geometry.h"

namespace kx {
namespace {

constexpr double Friction = 2;     // a glide keeps 14 % of its speed after a second
constexpr double LeastSpeed = 15;  // points a second; what is slower seems to rest
constexpr double MostSpeed = 8000;
constexpr double Memory = 0.04;   // seconds over which the finger's speed is smoothed
constexpr double Pause = 0.1;     // a finger that rested so long before it left throws nothing
constexpr double Stiffness = 12;  // of what draws the content back: it is home after half a second
constexpr double TravelTime = 0.3;
constexpr double Elasticity = 0.55;  // how far content follows behind its end at first

}  // namespace

void ScrollDrag::rest() {
  m_phase = Resting;
  m_speed = 0;
}

// ---- Under a finger

void ScrollDrag::hold(double finger, double now) {
  m_phase = Held;
  m_speed = 0;
  m_finger = finger;
  m_moved = now;
}

double ScrollDrag::follow(double finger, double now) {
  const double way = m_finger - finger, seconds = now - m_moved;
  if (way == 0) return 0;
  m_finger = finger;
  if (seconds > 0) m_speed += (way / seconds - m_speed) * std::min(1., seconds / Memory);
  m_moved = now;
  return way;
}

void ScrollDrag::letGo(double now) {
  m_speed = now - m_moved < Pause ? std::clamp(m_speed, -MostSpeed, MostSpeed) : 0;
  m_phase = Gliding;
  if (std::abs(m_speed) < LeastSpeed) rest();
}

double ScrollDrag::stretched(double pulled, double window) {
  if (window <= 0) return 0;
  const double far = std::abs(pulled) * Elasticity;
  return std::copysign(far * window / (far + window), pulled);
}

double ScrollDrag::pulled(double stretched, double window) {
  const double far = std::min(std::abs(stretched), window * 0.99);
  return window <= 0 ? 0 : std::copysign(far * window / (window - far) / Elasticity, stretched);
}

// ---- By itself. Each step follows from the last one by its exact formula, so the frames may come as they like.

void ScrollDrag::travel() {
  m_phase = Travelling;
  m_speed = m_way = 0;
}

double ScrollDrag::step(double seconds, double left) {
  switch (m_phase) {
    case Gliding: return glide(seconds);
    case Returning: return comeBack(seconds, left);
    case Travelling: return travel(seconds, left);
    case Resting:
    case Held: break;
  }
  return 0;
}

double ScrollDrag::glide(double seconds) {
  const double before = m_speed;
  m_speed *= std::exp(-Friction * seconds);
  const double way = (before - m_speed) / Friction;
  if (std::abs(m_speed) < LeastSpeed) rest();
  return way;
}

// A spring that does not swing. Content that was thrown in from behind its end passes it and glides on.
double ScrollDrag::comeBack(double seconds, double left) {
  const double pull = m_speed - Stiffness * left, kept = std::exp(-Stiffness * seconds);
  const double stillLeft = (left - pull * seconds) * kept;
  m_speed = (m_speed - Stiffness * pull * seconds) * kept;
  if (left * stillLeft < 0) {
    m_phase = Gliding;
  } else if (std::abs(stillLeft) < 0.3 && std::abs(m_speed) < LeastSpeed) {
    rest();
    return left;
  }
  return left - stillLeft;
}

// The goal may move meanwhile: what is left of the way shrinks as it would have with the goal where it is now.
double ScrollDrag::travel(double seconds, double left) {
  const double before = eased(Curve::AccelDecel, m_way);
  m_way += seconds / TravelTime;
  if (m_way < 1) return left * (eased(Curve::AccelDecel, m_way) - before) / (1 - before);
  rest();
  return left;
}

}  // namespace kx
