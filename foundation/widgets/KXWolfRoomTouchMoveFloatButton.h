#pragma once
#include <functional>

#include "platform/views/HostAnimation.h"

namespace kx {

class PageHost;

// Floats over the page, follows the finger and comes to rest at the nearer side. What it holds is added to it.
class KXWolfRoomTouchMoveFloatButton : public Chained<KXWolfRoomTouchMoveFloatButton, HostView> {
 public:
  KXWolfRoomTouchMoveFloatButton(PageHost& page, Rect place, std::function<void()> onClick = {});

  // A finger that has gone `step` points moves it, up to `top`; 5 points and its own height by default.
  KXWolfRoomTouchMoveFloatButton& reach(double step, double top);
  bool isMoved() const { return m_isMoved; }  // by the user
  void moveHome(Rect place);                  // as if the user had never moved it
  void slideTo(double x, double seconds, Curve curve);

 private:
  void follow(const Touch& touch);
  void click() const;
  void moveTo(Point finger);
  void snap(Point finger);
  void stayInSight();
  double besideEdge(bool right) const;

  PageHost& m_page;
  const std::function<void()> m_onClick;
  HostAnimation::Running m_slide;
  Point m_from;  // the finger's place at the last step
  double m_step = 5, m_top;
  bool m_isClick = false, m_isMoved = false;
  bool m_isRight = false;  // the side to which the user has moved it
};

}  // namespace kx
