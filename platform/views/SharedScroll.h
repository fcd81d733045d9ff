#pragma once

namespace kx {

// A header above lists that scrolls with them: what moves them finds it among the views that they lie in.
class SharedScroll {
 public:
  virtual ~SharedScroll() = default;
  virtual bool canShare(double way) const = 0;
  // Asked first on the way to the end, and last on the way back. Gives how much of the way the header went itself.
  virtual double share(double way) = 0;
};

}  // namespace kx
