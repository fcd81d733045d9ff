/*
 * Keeps the books of a list: its changes note in the State what is to happen, and arrange, at the
 * end of the turn, makes the rows match. insertRows and deleteRows move the known places, the
 * section counts and the row numbers in step; while a reload waits they return at once.
 * visibleCells and scrollToRow don't wait for the turn but bring the State up to date themselves.
 * Touches come through touched, which remembers the pressed cell and ends in a tap or, by a timer,
 * in pressLong.
 */
#include "platform/views/HostTableView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/LastTap.h"
#include "platform/views/ListState.h"
#include "platform/views/PageWindow.h"
#include "platform/views/WindowTouch.h"

namespace kx {

ListCore::ListCore() : m_list(std::make_unique<State>(*this)) {}
ListCore::~ListCore() = default;

HostTableView& HostTableView::rowGap(double between) {
  m_list->setPlaces(std::make_unique<RowLengths>(between));
  return *this;
}

HostTableView& HostTableView::keepsEnd() {
  m_list->keepsEnd = true;
  return *this;
}

// ---- What it shows

void ListCore::setAdapter(std::optional<LifeSign> owner, std::shared_ptr<HostListAdapter> adapter) {
  m_list->adapter = std::move(adapter);
  m_list->owner = std::move(owner);
  // Cells in the pool hold rows that the former adapter made; the new one may use the same reuse
  // id for another kind.
  m_list->pool.clear();
  reload();
}

void ListCore::silenced() {
  HostScrollView::silenced();
  m_list->adapter = nullptr;
  ++m_list->changes;
  for (auto& listeners : m_list->heard) listeners.clear();
  m_list->following.restart();
  m_list->more = {};
}

void ListCore::pageEnded() {
  m_list->pressed = nullptr;
  m_list->shown.clear();
  m_list->pool.clear();
}

// ---- Changes

void ListCore::reload() {
  m_list->reloads = true;
  ++m_list->changes;
  arrangeSoon();
}

void ListCore::reloadShorter() {
  m_list->isShorter = true;
  reload();
}

void ListCore::reloadRow(RowAt at) {
  State& l = *m_list;
  if (l.reloads || !l.sections.has(at)) return;
  l.forget(l.sections.rowOf(at));
  ++l.changes;
  arrangeSoon();
}

void ListCore::State::forget(int row) {
  places->forget(row);
  asked.row = -1;
  for (Shown& each : shown) each.stale = each.stale || each.row == row;
}

// A call that does not fit to what the list knows leaves it to a reload to find out.
void ListCore::insertRows(RowAt first, int count, bool animated) {
  State& l = *m_list;
  if (l.reloads || count <= 0) return;
  if (!l.sections.has(first, 0)) return reload();
  const int row = l.sections.rowOf(first);
  l.keepPlace([&] {
    l.places->insert(row, count);
    l.sections.grow(first.section, count);
    l.renumber([&](int other) { return other >= row ? other + count : other; });
  });
  if (animated) l.freshFirst = row, l.freshCount = count;
  l.edited = true;
  ++l.changes;
  arrangeSoon();
}

void ListCore::deleteRows(RowAt first, int count) {
  State& l = *m_list;
  if (l.reloads || count <= 0) return;
  if (!l.sections.has(first, count)) return reload();
  const int row = l.sections.rowOf(first), end = row + count;
  // Marked by the old numbers, before renumber changes them. Deleting 2 rows from 3 gives end 5:
  // row 6 becomes 4, while 3 and 4 both end as 3 and are told from the new row 3 by being stale.
  for (State::Shown& shown : l.shown) shown.stale = shown.stale || (shown.row >= row && shown.row < end);
  const bool allGone = !l.shown.empty() && !l.firstInView();
  l.keepPlace([&] {
    l.places->erase(row, count);
    l.sections.grow(first.section, -count);
    l.renumber([&](int other) { return other >= end ? other - count : std::min(other, row); });
  });
  if (std::ranges::any_of(l.shown, &State::Shown::stale)) l.rowsHaveGone();
  // What followed takes the place of what was read.
  if (allGone && row < l.places->count()) moveTo(std::min(offset(), l.lead() + l.places->place(row).start));
  l.edited = true;
  ++l.changes;
  arrangeSoon();
}

// ---- Places

double ListCore::contentLength() const {
  return m_list->lead() + m_list->places->length() + m_list->footerLength() + m_list->tail();
}

void ListCore::scrollToRow(RowAt at, bool animated, Align where) {
  State& l = *m_list;
  l.countRows();
  if (!l.sections.has(at)) return;
  l.goal = l.sections.rowOf(at);
  // Reads the goal from the State each time it is asked and not from a copy, so a goal that is
  // renumbered on the way still leads to the same row.
  go([this, where] { return m_list->offsetFor(m_list->goal, where); }, animated);
}

std::vector<HostCell*> ListCore::visibleCells() {
  m_list->showRows();
  std::vector<HostCell*> cells;
  for (const State::Shown& shown : m_list->shown) {
    if (!shown.stale) cells.push_back(shown.cell.get());
  }
  return cells;
}

HostCell* ListCore::cellAt(RowAt at) {
  for (HostCell* cell : visibleCells()) {
    if (cell->at() == at) return cell;
  }
  return nullptr;
}

int ListCore::rowCount() {
  m_list->countRows();
  return m_list->sections.rows();
}

// ---- Layout

// As long as its rows, where it has no length of its own; as broad as it may be.
Size ListCore::measureContent(Size most) {
  // A reference into `most`: the exchange below shortens the returned size itself and leaves the
  // former limit in `room`. With a limit of 1000, no padding and ten rows of 40, the length
  // becomes 400 and the room 1000.
  double& length = m_scroll.across ? most.width : most.height;
  m_list->taken = contentLength();
  m_list->room =
      std::exchange(length, std::min(length, m_list->taken - before(placing().padding) - after(placing().padding)));
  return most;
}

void ListCore::placeChildren(Rect) { arrangeSoon(); }

// By what it has lost of its length since it was laid out last, or because its rows become longer.
bool ListCore::State::hidesEnd() {
  constexpr double Near = 40;
  // `lastLength` is replaced in each call, so ask once for a layout. From 100 to 60 points 40 are
  // lost and the tolerance is 80: with 400 points of rows, offset 270 is 70 from the new end and
  // counts, 200 is 140 away and doesn't.
  const double length = list.along(list.size()), lost = std::exchange(lastLength, length) - length;
  return keepsEnd && (lost > 0 || isRefolded()) && !list.isScrolling() && list.isAtEnd(Near + std::max(lost, 0.));
}

void ListCore::arrange() {
  const Ref<HostView> kept(*this);
  const bool hidesEnd = m_list->hidesEnd();
  m_list->followScreen();
  if (hidesEnd) scrollToEnd();
  m_list->showRows();
  // The list has become longer than the rows from here on. Those that come into sight above may be longer than guessed.
  if (m_list->keepsEnd && !jump() && !isScrolling() && offset() > lastOffset()) {
    scrollToEnd();
    m_list->showRows();
  }
  HostScrollView::arrange();
  m_list->loadIfNear();
}

// ---- A finger on a row

void ListCore::touched(const Touch& touch) {
  // Handlers called from here may take the list off its page; this keeps it alive to the end of
  // the method.
  const Ref<HostView> kept(*this);
  State& l = *m_list;
  if (touch.phase == Touch::Begin) l.pressedAt = touch.screen;
  const Point way = touch.screen - l.pressedAt;
  // A finger that trembles keeps its pressed row and its timer. Past the slop `pressed` is emptied
  // and not set again before the next Begin, so lifting the finger is no tap.
  if (touch.phase == Touch::Move && std::hypot(way.x, way.y) < WindowTouch::SwipeSlop) return;
  l.longPress.restart();
  const Ref<HostCell> before = std::exchange(l.pressed, nullptr), cell = l.cellUnder(touch.at - contentShift());
  if (touch.phase == Touch::Begin && cell) {
    l.pressed = cell;
    window()->page().after(WindowTouch::LongPressTime, l.longPress, [this] { m_list->pressLong(); });
  } else if (touch.phase == Touch::End && cell && cell == before) {
    l.tap(*cell);
  }
}

Ref<HostCell> ListCore::State::cellUnder(Point inContent) const {
  const auto found = std::find_if(shown.begin(), shown.end(), [&](const Shown& each) {
    return !each.stale && each.cell->frame().contains(inContent);
  });
  return found == shown.end() ? nullptr : found->cell;
}

void ListCore::State::tap(HostCell& cell) {
  // Kept from before the adapter is called, as it may change the rows and with them the number of
  // the cell.
  const RowAt at = cell.at();
  if (isGone(at)) return;
  if (const auto from = source()) from->selected(cell, at);
  heard[RowTapped].tell(at.row);
}

// Others have taken their place.
void ListCore::State::rowsHaveGone() {
  constexpr double Rest = 0.3;  // for a finger that was on its way to another row
  pressed = nullptr;
  longPress.restart();
  if (!list.window()) return;
  const PageHost& page = list.window()->page();
  restsUntil = page.now() + Rest;
  page.host().lastTap.renewed(list);
}

bool ListCore::pressed() {
  // Asked in any case, also while the list rests, so that a touch still stops a movement.
  const bool stopped = HostScrollView::pressed();
  return stopped || (isHeld() && window()->page().now() < m_list->restsUntil);
}

// The list may have left its page under the finger.
void ListCore::State::pressLong() {
  const Ref<HostView> kept(list);
  const Ref<HostCell> cell = pressed;
  if (!list.isHeld() || isGone(cell->at())) return;
  list.window()->page().host().lastTap.acted();
  const bool listened = heard[RowLongPressed].heard();
  const auto from = source();
  const bool wanted = from && CellPool::longPress(*from, *cell);
  // A press that somebody wanted must not also be a tap when the finger lifts; one that nobody
  // wanted still becomes one.
  if (wanted || listened) pressed = nullptr;
  heard[RowLongPressed].tell(cell->at().row);
}

}  // namespace kx
