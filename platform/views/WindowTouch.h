#pragma once
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {

class PageWindow;

// Follows one finger through a window: which view takes its touch, when that is a tap or a long press, and which
// scrolling view may take it over.
class WindowTouch {
 public:
  static constexpr double DragSlop = 8;         // points until a touch is a drag
  static constexpr double SwipeSlop = 30;       // and until it can't be a tap any more
  static constexpr double LongPressTime = 0.5;  // seconds

  explicit WindowTouch(PageWindow& window) : m_window(window) {}
  void handle(Touch::Phase phase, Point at);
  void wheel(Point at, Point delta);
  void cancel();
  bool isOn(const HostView& view) const { return m_taker && m_taker->isInside(view); }

 private:
  void begin(Point at);
  void move(Point at);
  void end(Point at);
  void longPress();
  bool pressScrollers(Point at);
  bool isOnTop() const;
  bool isMeant(Point at) const;
  bool hasChanged(const HostView& taker) const;
  void remember(const HostView& taker, Point at) const;
  void findDragger(Point at);
  void tell(Touch::Phase phase, Point at);
  void finish();

  PageWindow& m_window;
  Ref<HostView> m_taker;    // hears of the touch
  Ref<HostView> m_dragger;  // the scrolling view that has taken it over
  Point m_start, m_last;
  double m_began = 0;
  bool m_moved = false;   // too far for a long press
  bool m_heard = false;   // the taker heard of its begin, and will of its end
  bool m_mayTap = false;  // not after a long press
  Lifetime m_life;
};

}  // namespace kx
