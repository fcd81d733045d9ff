#include "foundation/widgets/KXWolfRoomTouchMoveFloatButton.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/PageHost.h"

namespace kx {
namespace {

constexpr double Step = 5, Beside = 10;

}  // namespace

KXWolfRoomTouchMoveFloatButton::KXWolfRoomTouchMoveFloatButton(PageHost& page, Rect place,
                                                               std::function<void()> onClick)
    : m_page(page), m_onClick(std::move(onClick)) {
  placeAt(place).onTouch([this](const Touch& touch) { follow(touch); }, true);
}

void KXWolfRoomTouchMoveFloatButton::follow(const Touch& touch) {
  const Point way = touch.screen - m_from;
  if (touch.phase == Touch::Begin) {
    m_from = touch.screen;
    m_isClick = true;
    bringToFront();
  } else if (touch.phase == Touch::Move && std::max(std::abs(way.x), std::abs(way.y)) >= Step) {
    m_from = touch.screen;
    m_isClick = false;
    moveTo(touch.screen);
  } else if (touch.phase == Touch::End) {
    m_isClick ? click() : snap(touch.screen);
  }
}

void KXWolfRoomTouchMoveFloatButton::click() const {
  if (const auto act = m_onClick) act();
}

// One button's height stays free at the top, where the room's own buttons are.
void KXWolfRoomTouchMoveFloatButton::moveTo(Point finger) {
  const Size own = size(), room = parent()->size();
  const double x = std::max(0., std::min(finger.x - own.width / 2, room.width - own.width));
  const double y = std::max(own.height, std::min(finger.y - own.height / 2, room.height - own.height));
  placeAt({x, y, own.width, own.height});
}

void KXWolfRoomTouchMoveFloatButton::snap(Point finger) {
  const double free = parent()->size().width - size().width;
  const bool isRight = finger.x - size().width / 2 > free / 2;
  m_page.animate(*this).frame({.x = isRight ? free - Beside : Beside}).seconds(0.2).start();
}

}  // namespace kx
