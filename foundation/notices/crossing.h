#pragma once
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {

class PageHost;

// How a strip of news crosses the top of the page: it comes from the right, rests, lets words pass by that are too long
// for it, and leaves to the left. In seconds and points.
struct Crossing {
  double rest = 0;      // where it stands
  double overflow = 0;  // of its words; below 0 they fit
  double enter = 1, stay = 3, leave = 1;
  double passAfter = 0, pass = 2, stayAfter = 0;
  int passes = 1;
};
void cross(PageHost& page, HostView& strip, HostView& words, const Crossing& way, const LifeSign& owner,
           std::function<void()> end);

}  // namespace kx
