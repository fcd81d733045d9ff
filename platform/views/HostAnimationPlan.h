#pragma once
// Shared by the description of a movement and the code that runs it.
#include <cstdint>
#include <vector>

#include "platform/views/HostAnimation.h"

namespace kx {

struct HostAnimation::Plan {
  enum Property : std::uint8_t { X, Y, ScaleX, ScaleY, Alpha, Degrees, Flip, FrameX, FrameY, FrameWidth, FrameHeight };
  struct Track {
    Property property;
    From from;
    double to;
  };
  static constexpr unsigned bit(Property property) { return 1u << property; }
  static constexpr unsigned AnyFrame = 15u << FrameX;

  std::vector<Track> tracks;  // each property once
  unsigned properties = 0;    // their bits
  double seconds = 0.25;
  double delay = 0;
  Curve curve = Curve::AccelDecel;
  int times = 1;
  bool back = false;
  bool restore = false;

  template <class... Args>
  struct Handler {
    std::optional<LifeSign> owner;  // none: as long as the view lives
    std::function<void(Args...)> call;
    bool on() const { return call && (!owner || owner->on()); }
  };
  Handler<double> step;
  Handler<> started;
  Handler<bool> ended;

  void move(Property property, From from, double to);
  bool endless() const { return times == Forever; }
  double total() const { return seconds * (back ? 2 : 1) * times; }
  // How far the view is from its start (0) to its goal (1), the curve included.
  double wayAt(double elapsed) const;
};

}  // namespace kx
