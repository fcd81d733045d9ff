// How lists bring their cells in line with their rows, their size and their place.
#include <algorithm>
#include <utility>

#include "platform/PageHost.h"
#include "platform/views/HostAnimation.h"
#include "platform/views/ListState.h"
#include "platform/views/PageWindow.h"

namespace kx {

// What an adapter asks of its own list meanwhile is answered with what is there.
template <class Work>
void ListCore::State::alone(Work work) {
  // A call from inside a running pass does nothing, so work can't start over while an outer pass
  // walks the cells.
  if (showing) return;
  const struct Showing {
    bool& on;
    ~Showing() { on = false; }
  } now{showing = true};
  work();
}

void ListCore::State::countRows() {
  alone([this] { takeChanges(); });
}

void ListCore::State::showRows() {
  if (!list.window()) return;
  // This stands outside alone because followScreen uses alone itself and gives up while showing is
  // set.
  followScreen();
  alone([this] {
    takeChanges();
    measureShown();
    // False leaves places that no longer fit the rows, so no cell is placed by them and another
    // pass is asked for.
    if (!fillWindow()) return list.arrangeSoon();
    placeCells();
    showEnds();
    if (isAsLongAsRows() && taken != list.contentLength()) list.layoutChanged();
  });
}

bool ListCore::State::isRefolded() const {
  return madeFor > 0 && list.window() && madeFor != list.window()->size().width;
}

// Cells are made for one width of the screen. When a phone is folded or unfolded, others take their place, and its
// reader stays where he was.
void ListCore::State::followScreen() {
  if (showing || !list.window()) return;
  const bool isOther = isRefolded();
  // The width is noted before cells go, so that the next pass finds nothing refolded.
  madeFor = list.window()->size().width;
  if (!isOther) return;
  // The row is looked up while places still hold the old width. An empty list gives -1 here, which
  // the next line turns down.
  const int first = std::min(places->rowAt(top() + list.before(list.m_scroll.inset)), places->count() - 1);
  const bool reads = list.offset() > list.firstOffset() && first >= 0;
  const std::optional<RowAt> reader = reads ? std::optional(sections.at(first)) : std::nullopt;
  alone([this] {
    while (!shown.empty()) hide(shown.size() - 1);
  });
  // hide gives cells back to the pool, so clearing it any earlier would keep cells of the old
  // width.
  pool.clear();
  list.reload();
  if (reader && !list.jump()) list.scrollToRow(*reader, false, Align::Start);
}

// Cells appear one at a time, and after each of them all is looked at anew: its real size moves the others. False: the
// adapter has changed the rows meanwhile.
bool ListCore::State::fillWindow() {
  // Calls to the adapter may raise changes. The count is compared after missing, once hiding and
  // looking for a row have both had their chance to do so.
  const int before = changes;
  while (true) {
    list.jump();
    // Measuring moves rows: if one taken as 50 long turns out to be 120, those after it start 70
    // further on, and a cell at the end may have left the window.
    hideRows();
    const int row = missing();
    if (changes != before) return false;
    if (row < 0) break;
    show(row);
  }
  // Reached only when the window is full. A pass that was cut short keeps its fresh rows for the
  // next one to fade in.
  freshCount = 0;
  return true;
}

void ListCore::State::setPlaces(std::unique_ptr<RowPlaces> made) {
  places = std::move(made);
  list.reload();
}

// ---- What has changed

void ListCore::State::takeChanges() {
  // An edit whose counts match what sections already holds keeps its cells; any mismatch becomes a
  // full reload.
  if (std::exchange(edited, false) && !reloads) reloads = !countsAreRight();
  if (!std::exchange(reloads, false)) return;
  const int before = sections.rows();
  // The same row number may now mean another row, so the remembered answer is dropped.
  asked.row = -1;
  sections.clear();
  const auto from = source();
  for (int section = 0, count = from ? from->sections() : 0; section < count; ++section)
    sections.add(from->rows(section));
  places->recount(sections.rows());
  if (std::exchange(isShorter, false) || sections.rows() < before) rowsHaveGone();  // while its cells are still there
  // Hiding calls the adapter, which may ask the list about its cells. Those past the new end are
  // marked first, so that firstInView doesn't look up places for them.
  for (Shown& each : shown) each.stale = each.stale || each.row >= sections.rows();
  while (!shown.empty()) hide(shown.size() - 1);
  // The inner max keeps the upper bound at 0 for an empty list, since clamp needs bounds in order.
  // With 10 rows, a goal of 12 becomes 9.
  goal = std::clamp(goal, 0, std::max(0, sections.rows() - 1));
}

// A page whose data and calls don't match would be asked for rows that it does not have.
bool ListCore::State::countsAreRight() {
  const auto from = source();
  if (!from || from->sections() != sections.count()) return false;
  for (int section = 0; section < sections.count(); ++section) {
    // Each section is compared, as equal totals are not enough: 2 and 3 rows are not 3 and 2.
    if (from->rows(section) != sections.rowsOf(section)) return false;
  }
  return true;
}

// ---- Places

double ListCore::State::lead() const { return list.before(list.placing().padding) + list.before(grid.inset); }
double ListCore::State::tail() const { return list.after(list.placing().padding) + list.after(grid.inset); }

double ListCore::State::breadth() const {
  const auto across = [this](const Insets& room) { return list.m_scroll.across ? room.down() : room.across(); };
  const double whole = list.m_scroll.across ? list.size().height : list.size().width;
  return whole - across(list.placing().padding) - across(grid.inset) - across(list.m_scroll.inset);
}

bool ListCore::State::isAsLongAsRows() const {
  return list.m_scroll.across ? list.placing().wrapsWidth() : list.placing().wrapsHeight();
}

// A list that wraps its rows gets its own length from them, so room stands in for it here.
double ListCore::State::window() const { return isAsLongAsRows() ? room : list.along(list.size()); }

double ListCore::State::offsetFor(int row, Align where) {
  if (row >= places->count()) return list.offset();
  const RowPlaces::Place place = places->place(row);
  const Insets& inset = list.m_scroll.inset;
  const double atStart = lead() + place.start - list.before(inset);
  const double atEnd = lead() + place.end() + list.after(inset) - list.along(list.size());
  switch (where) {
    case Align::Start: return atStart;
    case Align::Center: return (atStart + atEnd) / 2;
    case Align::End: return atEnd;
    case Align::Unset: break;
  }
  // Unset moves no further than needed. With no insets, a window of 600 and a row from 1000 to
  // 1100, atStart is 1000 and atEnd 500: offset 0 goes to 500, 700 stays, 1200 goes to 1000. A row
  // longer than the window is held to its start.
  return std::min(atStart, std::max(atEnd, list.offset()));
}

const ListCore::State::Shown* ListCore::State::firstInView() {
  for (const Shown& each : shown) {
    if (each.appeared && !each.stale && places->place(each.row).end() > top()) return &each;
  }
  return nullptr;
}

// ---- Cells that are there

void ListCore::State::measureShown() {
  // Breadth comes first because measure reads each row's breadth from places.
  places->setBreadth(breadth());
  for (const Shown& each : shown) {
    if (each.wraps && !each.stale) measure(each, Dim::wrap());
  }
}

// Margins are part of a wrapped length, and placeCells takes them off again.
void ListCore::State::measure(const Shown& each, Dim length) {
  double points = length.isMatch() ? list.along(list.size()) : length.points();
  if (length.isWrap()) {
    const double breadth = places->place(each.row).breadth;
    const Insets& margin = marginOf(*each.cell);
    points =
        list.along(sizeOf(*each.cell, list.m_scroll.across ? Size{Unlimited, breadth} : Size{breadth, Unlimited})) +
        list.before(margin) + list.after(margin);
  }
  if (places->place(each.row).length != points) keepPlace([&] { places->measured(each.row, points); });
}

void ListCore::State::hideRows() {
  const int first = places->rowAt(top());
  const double end = top() + window();
  // Backwards, because hide erases the entry and shifts those after it.
  for (std::size_t i = shown.size(); i-- > 0;) {
    const Shown& each = shown[i];
    if (each.stale || !hasRoom() || each.row < first || !places->startsBefore(each.row, end)) hide(i);
  }
}

void ListCore::State::hide(std::size_t index) {
  // The entry leaves shown before the adapter hears of it, and gone keeps the cell until the pool
  // has it. Only cells that got as far as willAppear are reported.
  const Shown gone = std::move(shown[index]);
  shown.erase(shown.begin() + std::ptrdiff_t(index));
  const auto from = source();
  if (from && gone.appeared) from->didDisappear(*gone.cell, gone.cell->at());
  pool.give(gone.cell);
}

void ListCore::State::placeCells() {
  const Insets& padding = list.placing().padding;
  const bool across = list.m_scroll.across;
  const double side = across ? padding.top + grid.inset.top + list.m_scroll.inset.top
                             : padding.left + grid.inset.left + list.m_scroll.inset.left;
  for (const Shown& each : shown) {
    const RowPlaces::Place at = places->place(each.row);
    const Insets& margin = marginOf(*each.cell);
    const Rect whole = across ? Rect{lead() + at.start, side + at.side, at.length, at.breadth}
                              : Rect{side + at.side, lead() + at.start, at.breadth, at.length};
    place(*each.cell,
          {whole.x + margin.left, whole.y + margin.top, whole.width - margin.across(), whole.height - margin.down()});
  }
}

// ---- Cells that come

int ListCore::State::missing() {
  if (!source() || !list.window() || !hasRoom()) return -1;
  const double end = top() + window();
  // Both walks go forward once, which relies on shown being sorted by row. With rows 3 to 6 in the
  // window and 3, 4 and 6 shown, the answer is 5.
  auto next = shown.begin();
  for (int row = places->rowAt(top()); row < places->count() && places->startsBefore(row, end); ++row) {
    while (next != shown.end() && next->row < row) ++next;
    if (next == shown.end() || next->row != row) return row;
  }
  return -1;
}

// A page may lose rows and forget to say so. Nothing is asked about them: the list finds out what is left.
bool ListCore::State::isGone(RowAt at) {
  const auto from = source();
  // The section is tested first, so the adapter is not asked for the rows of one it lacks.
  const bool gone = from && (at.section >= from->sections() || at.row >= from->rows(at.section));
  if (gone) list.reload();
  return gone;
}

// Remembers one answer, so measuring a grid and then showing the same row asks the adapter once.
// The reference changes with the next ask.
const ListCore::State::Asked& ListCore::State::ask(int row) {
  const auto from = source();
  if (asked.row == row || !from) return asked;
  const RowAt at = sections.at(row);
  if (isGone(at)) return asked = {};
  Asked answer{row, from->reuseId(at), from->width(at), from->height(at)};
  if (answer.width.isWrap()) answer.width = cellWidth;
  if (answer.height.isWrap()) answer.height = cellHeight;
  return asked = std::move(answer);
}

GridPlaces::Cell ListCore::State::gridCell(int row) {
  const Asked& said = ask(row);
  const auto [length, breadth] =
      list.m_scroll.across ? std::pair(said.width, said.height) : std::pair(said.height, said.width);
  // A length of -1 stands for one that is not fixed in advance.
  return {breadth.isMatch() ? Unlimited : breadth.points(), length.isFixed() ? length.points() : -1};
}

void ListCore::State::show(int row) {
  const auto from = source();
  const int before = changes;
  // A copy, since asked is reset below while said is still needed.
  const Asked said = ask(row);
  if (changes != before) return;
  const RowAt at = sections.at(row);
  const Ref<HostCell> cell = pool.take(*from, list, at, said.reuseId);
  // The cell is not in shown yet, so it must go back to the pool here.
  if (changes != before) return pool.give(cell);
  asked.row = -1;

  const Dim length = list.m_scroll.across ? said.width : said.height;
  const auto after = std::find_if(shown.begin(), shown.end(), [&](const Shown& each) { return each.row > row; });
  const std::size_t index = std::size_t(after - shown.begin());
  shown.insert(after, {row, cell, length.isWrap()});
  from->fill(*cell, at);
  // Filling runs the adapter's code, which may have changed the rows. Leaving now keeps appeared
  // false, so hide won't report a disappearance.
  if (shown[index].stale || reloads || !source() || !list.window()) return;

  const Placing& p = placingOf(*cell);
  // A cell that wraps across the list is stretched to the row's breadth before it is measured.
  if (list.m_scroll.across ? p.wrapsHeight() : p.wrapsWidth())
    list.m_scroll.across ? cell->height(Dim::match()) : cell->width(Dim::match());
  measure(shown[index], length);
  shown[index].appeared = true;
  // The range is half open: freshFirst 5 and freshCount 2 fade in rows 5 and 6.
  if (row >= freshFirst && row < freshFirst + freshCount) list.window()->page().animate(*cell).alpha(0, 1).start();
  from->willAppear(*cell, cell->at());
}

}  // namespace kx
