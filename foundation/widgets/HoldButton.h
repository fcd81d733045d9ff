#pragma once
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"
#include "platform/views/HostView.h"

namespace kx {

class PageHost;

// A view that acts once when it is tapped, and again and again while it is held.
class HoldButton {
 public:
  struct Actions {
    std::function<bool()> begin;            // false: this touch does nothing more
    std::function<bool(bool first)> again;  // at each step of a hold; false ends it as if the finger were lifted
    std::function<void(bool held)> end;
    // A list above took the touch over, it was a swipe, or the view has gone. Without this no list can.
    std::function<void()> cancel = {};
  };
  HoldButton(PageHost& page, HostView& view, Actions actions, double wait = 0.2, double step = 0.1);

 private:
  void began(Point at);
  void moved(Point at);
  void stepped();
  void ended();
  void cancelled();

  PageHost& m_page;
  const Ref<HostView> m_view;
  const Actions m_actions;
  const double m_wait;
  HostTimer m_steps;
  Point m_start;
  bool m_isDown = false, m_isHeld = false;
  Lifetime m_touch;
};

}  // namespace kx
