#include "foundation/widgets/HoldButton.h"

#include <cmath>
#include <utility>

#include "platform/PageHost.h"
#include "platform/views/WindowTouch.h"

namespace kx {

HoldButton::HoldButton(PageHost& page, HostView& view, Actions actions, double wait, double step)
    : m_page(page), m_view(view), m_actions(std::move(actions)), m_wait(wait), m_steps(page.loop(), step) {
  view.onTouch(
      [this](const Touch& touch) {
        if (touch.phase == Touch::Begin) began(touch.screen);
        if (touch.phase == Touch::Move) moved(touch.screen);
        if (touch.phase == Touch::End) ended();
        if (touch.phase == Touch::Cancel) cancelled();
      },
      !m_actions.cancel);
}

void HoldButton::began(Point at) {
  m_start = at;
  m_isHeld = false;
  m_isDown = m_actions.begin();
  if (m_isDown) m_page.after(m_wait, m_touch, [this] { m_steps.start([this] { stepped(); }); });
}

// A swipe is for a list or a pager, also where nothing goes further that way.
void HoldButton::moved(Point at) {
  const Point way = at - m_start;
  if (m_actions.cancel && m_isDown && !m_isHeld && std::hypot(way.x, way.y) >= WindowTouch::SwipeSlop) cancelled();
}

// A view that left its window, as rows of a list do, is not told that the finger was lifted.
void HoldButton::stepped() {
  if (!m_view->isHeld()) return cancelled();
  const bool first = !std::exchange(m_isHeld, true);
  if (!m_actions.again(first)) ended();
}

void HoldButton::ended() {
  m_touch.restart();
  m_steps.stop();
  if (std::exchange(m_isDown, false)) m_actions.end(m_isHeld);
}

void HoldButton::cancelled() {
  if (!m_actions.cancel) return ended();
  m_touch.restart();
  m_steps.stop();
  if (std::exchange(m_isDown, false)) m_actions.cancel();
}

}  // namespace kx
