#pragma once

namespace kx {

// A header above lists that scrolls with them. A list finds it among the views in which it lies.
class SharedScroll {
 public:
  virtual ~SharedScroll() = default;
  virtual bool canShare(double way) const = 0;
  // Asked before the list on the way to the end, and after it on the way back. Returns how far the header itself moved.
  virtual double share(double way) = 0;
};

}  // namespace kx
