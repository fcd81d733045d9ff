/*
 * Places cells in columns, either line by line or as a waterfall, and asks about a cell no sooner
 * than its place is needed. The first m_laid items have valid places; m_ends holds, for each
 * column, where the next cell may start, and m_next the next free column of the current line.
 * Questions about places lay further items through layNext and put. Changes call layAgainFrom,
 * which shortens the laid part and rebuilds that state from the items before it.
 */
#include <algorithm>
#include <cmath>

#include "platform/views/RowPlaces.h"

namespace kx {

// The gaps lie between columns, one fewer than there are columns: 100 wide with 3 columns and gaps
// of 5 gives 30 each.
double GridPlaces::columnBreadth() const {
  return std::max(0., (m_breadth - (m_form.columns - 1) * m_form.itemGap) / m_form.columns);
}

void GridPlaces::setBreadth(double breadth) {
  if (m_breadth == breadth) return;
  m_breadth = breadth;
  recount(count());
}

// Sizes are asked for anew; lengths stay as guesses until then.
void GridPlaces::recount(int count) {
  m_items.resize(std::size_t(count));
  // A span of 0 marks a cell that has to be asked about again.
  for (Item& item : m_items) item.span = 0;
  layAgainFrom(0);
}

void GridPlaces::forget(int row) {
  itemAt(row).span = 0;
  layAgainFrom(row);
}

void GridPlaces::insert(int first, int count) {
  m_items.insert(m_items.begin() + first, std::size_t(count), Item());
  layAgainFrom(first);
}

void GridPlaces::erase(int first, int count) {
  layAgainFrom(first);
  m_items.erase(m_items.begin() + first, m_items.begin() + first + count);
}

void GridPlaces::measured(int row, double length) {
  Item& item = itemAt(row);
  if (item.length == length) return;
  item.length = length;
  learn(length);
  // Lays this row again too, since its reach and the ends of its columns contain the old length.
  // Its span stays, so it isn't asked about again.
  layAgainFrom(row);
}

// What was seen lately counts most.
void GridPlaces::learn(double length) {
  // The first length is taken whole, later ones move the guess by an eighth: 80 and then 160 give
  // 90.
  m_guess = m_hasSeen ? m_guess + (length - m_guess) / 8 : length;
  m_hasSeen = true;
}

// ---- Laying

// The ends of the columns are those of the last cells in them.
void GridPlaces::layAgainFrom(int row) {
  if (row >= m_laid) return;
  constexpr double Open = -1;
  std::fill(m_ends.begin(), m_ends.end(), Open);
  m_next = row == 0 ? 0 : itemAt(row - 1).column + itemAt(row - 1).span;
  for (int open = m_form.columns, i = row - 1; open > 0 && i >= 0; --i) {
    const Item& item = itemAt(i);
    for (int column = item.column; column < item.column + item.span; ++column) {
      double& end = m_ends[std::size_t(column)];
      if (end != Open) continue;
      end = item.start + item.length + m_form.lineGap;
      --open;
    }
  }
  std::replace(m_ends.begin(), m_ends.end(), Open, 0.);
  m_laid = row;
}

// The adapter may change the rows while it is asked, so nothing is kept across the question.
void GridPlaces::layNext() {
  const int row = m_laid;
  if (itemAt(row).span == 0) {
    const Cell cell = m_ask(row);
    // If the answer came with changes at or before this row, it may belong to another cell.
    // Nothing is laid then, and the caller's loop tries again.
    if (row != m_laid || row >= count()) return;
    // A cell that is a hair too wide moves nothing.
    constexpr double Hair = 1;
    const double column = columnBreadth() + m_form.itemGap;
    // With columns of 30 and gaps of 5, a cell of 31 takes (31 + 5 - 1) / 35 = 1 column and one of
    // 32 takes 2.
    const double columns = column > 0 ? std::ceil((cell.breadth + m_form.itemGap - Hair) / column) : 1;
    Item& item = itemAt(row);
    item.span = int(std::clamp(columns, 1., double(m_form.columns)));
    item.breadth = cell.breadth;
    if (cell.length >= 0) learn(item.length = cell.length);
  }
  // A negative length means unknown. The guess is stored in the item, so it doesn't shift when the
  // guess changes later.
  if (itemAt(row).length < 0) itemAt(row).length = m_guess;
  put(itemAt(row));
  ++m_laid;
}

void GridPlaces::put(Item& item) {
  const auto endOf = [&](int column) {
    return *std::max_element(m_ends.begin() + column, m_ends.begin() + column + item.span);
  };
  // A waterfall takes the place that starts highest, the leftmost among equals. With ends 100, 60,
  // 80 a cell of two columns goes to column 1 and starts at 80, the lower of the ends it covers.
  if (m_form.waterfall) {
    item.column = 0;
    for (int column = 1; column + item.span <= m_form.columns; ++column) {
      if (endOf(column) < endOf(item.column)) item.column = column;
    }
    item.start = endOf(item.column);
  } else {
    // A cell too wide for the rest of the line opens a new one below the longest column: after a
    // span of 2 in 3 columns, another 2 doesn't fit.
    const bool fits = m_next > 0 && m_next + item.span <= m_form.columns;
    if (!fits) m_next = 0;
    item.column = m_next;
    item.start = fits ? itemAt(m_laid - 1).start : *std::max_element(m_ends.begin(), m_ends.end());
    m_next += item.span;
  }
  const double end = item.start + item.length;
  // The furthest end so far, not just this cell's. It never falls from one row to the next, and
  // the binary search in rowAt relies on that.
  item.reach = std::max(end, m_laid > 0 ? itemAt(m_laid - 1).reach : 0);
  std::fill_n(m_ends.begin() + item.column, item.span, end + m_form.lineGap);
}

void GridPlaces::layTo(int row) {
  while (m_laid <= row && m_laid < count()) layNext();
}

// ---- Places

RowPlaces::Place GridPlaces::place(int row) {
  layTo(row);
  if (row >= count()) return {};  // the adapter has taken it away when it was asked
  const Item& item = itemAt(row);
  const double whole = breadthOf(item.span);
  // A cell keeps its own breadth only where that is known and narrower than its columns.
  const bool hasOwn = item.breadth > 0 && item.breadth < whole;
  return {item.start, item.length, item.column * (columnBreadth() + m_form.itemGap), hasOwn ? item.breadth : whole};
}

// Gives the first row that reaches past the place, or count() when none does. Laying stops as soon
// as one reaches that far.
int GridPlaces::rowAt(double place) {
  place += Hair;
  while (m_laid < count() && (m_laid == 0 || itemAt(m_laid - 1).reach <= place)) layNext();
  const auto end = m_items.begin() + m_laid;
  return int(std::partition_point(m_items.begin(), end, [&](const Item& item) { return item.reach <= place; }) -
             m_items.begin());
}

// Where the next cell would start at best: no cell is asked about before it can come into view.
double GridPlaces::earliest() const {
  if (m_form.waterfall) return *std::min_element(m_ends.begin(), m_ends.end());
  if (m_next > 0 && m_next < m_form.columns) return itemAt(m_laid - 1).start;
  return *std::max_element(m_ends.begin(), m_ends.end());
}

// Everything before the row is laid first, so that earliest() speaks of this row. When even that
// is too far, the answer is no without asking about it.
bool GridPlaces::startsBefore(int row, double place) {
  layTo(row - 1);
  if (row == m_laid && earliest() >= place) return false;
  return this->place(row).start < place;
}

double GridPlaces::length() const {
  if (count() == 0) return 0;
  const double laid = *std::max_element(m_ends.begin(), m_ends.end());
  // Counts the rest as full lines of single columns: 7 cells in 3 columns are 3 lines of the
  // guessed length. The total can therefore change while cells are laid.
  const double more = std::ceil(double(count() - m_laid) / m_form.columns) * (m_guess + m_form.lineGap);
  // Each end includes the gap after it, and the last one has nothing to keep apart.
  return std::max(0., laid + more - m_form.lineGap);
}

}  // namespace kx
