/*
 * Shows one row of a stack and, by a timer, slides it out while the next slides in. setRows and
 * reset bring the box to rest on its first row; start does the same and then runs the timer if
 * there is more than one row. Subclasses choose direction, fading and extra time through turnTo.
 */
#include "game_room/parts/top_bar/KXWolfUnlimitedVerticalScrollView.h"

#include "platform/PageHost.h"

namespace kx::room {
namespace {

constexpr double Interval = 5, Rest = 0.3;

}  // namespace

KXWolfUnlimitedVerticalScrollView::KXWolfUnlimitedVerticalScrollView(PageHost& page, double height)
    : m_page(page), m_height(height), m_timer(page.loop(), Interval) {
  this->height(height).clip();
}

void KXWolfUnlimitedVerticalScrollView::setRows(const Rows& rows) {
  removeAll();
  m_rows = rows;
  for (const Ref<HostView>& row : m_rows) {
    // The row may still hang in another parent, which has to let go of it first.
    row->removeFromParent();
    insert(row);
  }
  reset();
}

void KXWolfUnlimitedVerticalScrollView::reset() {
  m_timer.stop();
  m_busyUntil = 0;
  m_shown = 0;
  for (const Ref<HostView>& row : m_rows) {
    // A slide cut off halfway would leave the row shifted or half faded, so it is ended before the
    // place is set afresh.
    clearAnimations(*row);
    row->shift({}).alpha(1).hidden(row != m_rows.front());
  }
}

void KXWolfUnlimitedVerticalScrollView::start(std::size_t next) {
  reset();
  m_next = next;
  if (m_rows.size() > 1) m_timer.start([this] { turn(); });
}

void KXWolfUnlimitedVerticalScrollView::turn() {
  // Ticks that come too early are dropped. A plain turn is busy for 0.3 + 0 + 0.3 = 0.6 seconds,
  // but a row that asks for 6 more is busy for 6.6 and loses the tick after 5.
  if (m_page.now() < m_busyUntil) return;
  const std::size_t leaving = m_shown;
  m_shown = m_next;
  m_next = (m_next + 1) % m_rows.size();
  const Turn turn = turnTo(m_shown);
  // With a height of 18, an upward turn moves the leaving row from 0 to -18 and the next from 18
  // to 0.
  const double away = turn.downwards ? m_height : -m_height;
  slide(leaving, 0, away, turn.fades);
  slide(m_shown, -away, 0, turn.fades);
  m_busyUntil = m_page.now() + SlideTime + turn.busy + Rest;
}

// A row outside the box is hidden, so that no finger finds it.
void KXWolfUnlimitedVerticalScrollView::slide(std::size_t row, double from, double to, bool fades) {
  HostView& view = *m_rows[row];
  view.hidden(false);
  HostAnimation move = m_page.animate(view);
  move.y(from, to).seconds(SlideTime);
  if (fades) move.alpha(to == 0 ? 0 : 1, to == 0 ? 1 : 0);
  if (to != 0) {
    move.onEnd(m_page.life(), [&view, kept = Ref<HostView>(view)](bool finished) {
      if (finished) view.hidden();
    });
  }
  move.start();
}

}  // namespace kx::room
