/*
 * Turns touches into either a tap or a drag of the view. They pass through follow: a touch counts
 * as a tap until the finger has gone m_step points, then moveTo keeps the view centred under it,
 * and the release either clicks or snaps to a side. From that snap on, m_isMoved and m_isRight
 * decide where a change of the window's size puts the view, until moveHome clears m_isMoved.
 */
#include "foundation/widgets/KXWolfRoomTouchMoveFloatButton.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/PageHost.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

constexpr double Beside = 10;

}  // namespace

KXWolfRoomTouchMoveFloatButton::KXWolfRoomTouchMoveFloatButton(PageHost& page, Rect place,
                                                               std::function<void()> onClick)
    : m_page(page), m_onClick(std::move(onClick)), m_top(place.height) {
  placeAt(place).onTouch([this](const Touch& touch) { follow(touch); }, true);
  page.window().onSizeChanged(*this, [this](Size) { stayInSight(); });
}

// Phones fold and unfold while it floats. Where the user has put it, it keeps to its side.
void KXWolfRoomTouchMoveFloatButton::stayInSight() {
  if (!parent()) return;
  const Rect now = frame();
  const Size room = parent()->size();
  // A moved view is placed anew even if it still fits, because its side may now lie elsewhere.
  if (!m_isMoved && now.right() <= room.width && now.bottom() <= room.height) return;
  m_slide.stop();
  // An unmoved view is only pulled inward: 60 wide at x 305, in a room cut from 375 to 320, it
  // goes to min(305, 250) = 250.
  const double x = m_isMoved ? besideEdge(m_isRight) : std::min(now.x, besideEdge(true));
  placeAt({x, std::min(now.y, room.height - now.height), now.width, now.height});
}

double KXWolfRoomTouchMoveFloatButton::besideEdge(bool right) const {
  return right ? parent()->size().width - size().width - Beside : Beside;
}

KXWolfRoomTouchMoveFloatButton& KXWolfRoomTouchMoveFloatButton::reach(double step, double top) {
  m_step = step;
  m_top = top;
  return *this;
}

void KXWolfRoomTouchMoveFloatButton::moveHome(Rect place) {
  m_isMoved = false;
  m_slide.stop();
  placeAt(place);
}

void KXWolfRoomTouchMoveFloatButton::follow(const Touch& touch) {
  const Point way = touch.screen - m_from;
  if (touch.phase == Touch::Begin) {
    m_from = touch.screen;
    m_isClick = true;
    bringToFront();
  } else if (touch.phase == Touch::Move && std::max(std::abs(way.x), std::abs(way.y)) >= m_step) {
    // The next step counts from here, so slow movement adds up until it reaches m_step again.
    m_from = touch.screen;
    m_isClick = false;
    moveTo(touch.screen - parent()->frameInWindow().origin());
  } else if (touch.phase == Touch::End) {
    if (m_isClick) {
      click();
    } else {
      snap(touch.screen - parent()->frameInWindow().origin());
    }
  }
}

void KXWolfRoomTouchMoveFloatButton::click() const {
  // The copy keeps the function alive if the call destroys this button.
  if (const auto act = m_onClick) act();
}

// The room's own buttons at the top stay free. A finger may catch it while it still slides.
void KXWolfRoomTouchMoveFloatButton::moveTo(Point finger) {
  const Size own = size(), room = parent()->size();
  // max is applied last, so in too small a room the left and top limits win.
  const double x = std::max(0., std::min(finger.x - own.width / 2, room.width - own.width));
  const double y = std::max(m_top, std::min(finger.y - own.height / 2, room.height - own.height));
  m_slide.stop();
  placeAt({x, y, own.width, own.height});
}

void KXWolfRoomTouchMoveFloatButton::snap(Point finger) {
  m_isMoved = true;
  m_isRight = finger.x > parent()->size().width / 2;
  slideTo(besideEdge(m_isRight), 0.2, Curve::AccelDecel);
}

void KXWolfRoomTouchMoveFloatButton::slideTo(double x, double seconds, Curve curve) {
  m_slide = m_page.animate(*this).frame({.x = x}).seconds(seconds).curve(curve).start();
}

}  // namespace kx
