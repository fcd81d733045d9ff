/*
 * Keeps one entry on view and brings in the next by a chain of single timers: roll() ends by
 * asking for the following one, and silenced() breaks the chain through m_life.
 */
#include "game_room/parts/card/KXCardAutoScrollView.h"

#include "platform/PageHost.h"

namespace kx::room {
namespace {

constexpr double EntryTime = 5, RollTime = 0.3;

}  // namespace

KXCardAutoScrollView::KXCardAutoScrollView(PageHost& page, Value entries, Fill fill)
    : m_page(page), m_entries(std::move(entries)), m_fill(std::move(fill)) {
  clip();
  if (m_entries.empty()) return;
  addEntry();
  if (m_entries.size() > 1) waitForNext();
}

HostView& KXCardAutoScrollView::addEntry() {
  HostView& place = add<HostView>().fill();
  m_fill(place, m_entries[m_entry]);
  return place;
}

void KXCardAutoScrollView::waitForNext() {
  m_page.after(EntryTime, m_life, [this] { roll(); });
}

void KXCardAutoScrollView::roll() {
  const double height = size().height;
  // Taken before addEntry(), which puts the new place last.
  const Ref<HostView> last = children().back();
  // Of three entries, index 2 is followed by 0.
  m_entry = (m_entry + 1) % m_entries.size();
  m_page.animate(addEntry()).y(height, 0).alpha(0, 1).seconds(RollTime).start();
  m_page.animate(*last)
      .y(0, -height)
      .alpha(1, 0)
      .seconds(RollTime)
      .onEnd(m_life, [last](bool) { last->removeFromParent(); })
      .start();
  waitForNext();
}

}  // namespace kx::room
