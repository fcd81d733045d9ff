// How a finger and a wheel move what scrolls.
#include <cmath>
#include <utility>

#include "platform/PageHost.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"
#include "platform/views/SharedScroll.h"
#include "platform/views/ViewBackend.h"

namespace kx {

bool ScrollCore::canGo(double way) const {
  const SharedScroll* header = this->header();
  return (way > 0 ? !isAtEnd() : !isAtStart()) || (header && header->canShare(way));
}

// What can't move that way leaves the finger to views above that can.
bool ScrollCore::wantsDrag(Point moved) const {
  const double way = -along(moved), aside = m_scroll.across ? moved.y : moved.x;
  if (!m_scroll.enabled || std::abs(way) < std::abs(aside)) return false;
  if (canGo(way)) return true;
  for (HostView* view = parent(); view; view = view->parent()) {
    if (ViewBackend::wantsDrag(*view, moved)) return false;
  }
  return m_scroll.bounces;
}

// A finger that stops a list in full glide means nothing else, unless it is on a button that lies above the list.
bool ScrollCore::pressed() { return stopGlide() && isHeld(); }

bool ScrollCore::stopGlide() {
  constexpr double Visible = 60;  // points a second
  if (m_drag.phase() != ScrollDrag::Gliding) return false;
  const bool wasFast = std::abs(m_drag.speed()) > Visible;
  rest();
  return wasFast;
}

void ScrollCore::dragged(const Touch& touch) {
  const double finger = along(touch.screen);
  if (touch.phase == Touch::Begin) {
    hold(finger);
  } else if (!isDragged()) {
    if (touch.phase != Touch::Move) tell(DragEnded);  // code has taken it over meanwhile
  } else if (touch.phase == Touch::Move) {
    follow(m_drag.follow(finger, now()));
  } else {
    letGo();
  }
}

void ScrollCore::follow(double way) {
  const double window = along(size()), home = clamped(m_offset), behind = m_offset - home;
  if (behind != 0) {
    const double pull = ScrollDrag::pulled(behind, window) + way;
    if (pull * behind > 0) return moveTo(home + ScrollDrag::stretched(pull, window));
    moveTo(home);
    way = pull;
  }
  const double left = moveWithin(way);
  if (left != 0 && m_scroll.bounces) moveTo(m_offset + ScrollDrag::stretched(left, window));
}

void ScrollCore::hold(double finger) {
  m_frames.restart();
  m_drag.hold(finger, now());
  grabbed();
  tell(DragBegun);
}

void ScrollCore::letGo() {
  const Ref<HostView> kept(*this);
  m_drag.letGo(now());
  if (clamped(m_offset) != m_offset) m_drag.comeBack();
  if (isScrolling()) {
    goOn();
  } else {
    rest();
  }
  tell(DragEnded);
  released();
}

// Pages hear of a wheel as of a finger that is gone when the wheel has been still for a moment.
bool ScrollCore::wheel(Point delta) {
  constexpr double Pause = 0.15;
  const double way = along(delta);
  if (!m_scroll.enabled || way == 0 || !canGo(way) || !window()) return false;
  const Ref<HostView> kept(*this);
  if (!isDragged()) hold(0);
  if (!window()) return true;
  moveWithin(way);
  m_wheel.restart();
  window()->page().after(Pause, m_wheel, [this] {
    if (isDragged()) letGo();
  });
  return true;
}

}  // namespace kx
