/*
 * Finds rows by walking a cursor, `m_near` with its start `m_start`, from the row asked for last
 * to the next one. Each row it passes gets a fixed length, so all rows before the cursor are
 * settled, and `m_start` is the sum of their lengths and gaps. Measuring, inserting and erasing
 * have to correct the cursor and the sums along with the lengths.
 */
#include <algorithm>

#include "platform/views/RowPlaces.h"

namespace kx {
namespace {

constexpr double Unknown = -1;

}  // namespace

void RowPlaces::recount(int count) {
  const int before = this->count();
  if (count > before) insert(before, count - before);
  if (count < before) erase(count, before - count);
}

double RowLengths::length() const { return count() == 0 ? 0 : m_sum + m_unknown * guess() + (count() - 1) * m_gap; }

// What lies before a row that is looked at must not change with each guess: its length is settled when it is passed.
double RowLengths::settle(int row) {
  double& length = m_lengths[std::size_t(row)];
  if (length == Unknown) {
    length = guess();
    m_sum += length;
    --m_unknown;
  }
  return length;
}

void RowLengths::goTo(int row) {
  while (m_near < row) m_start += settle(m_near++) + m_gap;
  while (m_near > row) m_start -= settle(--m_near) + m_gap;
  // Drops the rounding errors that adding and subtracting have left.
  if (m_near == 0) m_start = 0;
}

RowPlaces::Place RowLengths::place(int row) {
  goTo(row);
  return {m_start, settle(row), 0, m_breadth};
}

int RowLengths::rowAt(double place) {
  if (count() == 0) return 0;
  goTo(std::min(m_near, count() - 1));
  // A row without any length counts where it stands: it may grow.
  const double from = place - Hair, to = place + Hair;
  while (m_near > 0 && m_start - m_gap >= from) goTo(m_near - 1);
  while (m_near < count() && m_start < from && m_start + settle(m_near) <= to) goTo(m_near + 1);
  // With rows of 50 and gaps of 10, place 50 gives row 1, since row 0 ends there, and so does 55
  // in the gap.
  return m_near;
}

void RowLengths::measured(int row, double length) {
  // Settled first, so that the mark for an unknown length stays out of the difference.
  const double change = length - settle(row);
  m_lengths[std::size_t(row)] = length;
  m_sum += change;
  if (row < m_near) m_start += change;
  m_sumMeasured += length;
  ++m_measured;
}

void RowLengths::insert(int first, int count) {
  m_lengths.insert(m_lengths.begin() + first, std::size_t(count), Unknown);
  m_unknown += count;
  // At the cursor itself, the first new row takes over its number and its start.
  if (first >= m_near) return;
  m_near += count;
  for (int row = first; row < first + count; ++row) m_start += settle(row) + m_gap;
}

void RowLengths::erase(int first, int count) {
  // `m_near` sinks within the loop while `row` keeps the old numbers: from 5, erasing rows 3 to 6
  // must leave it at 3.
  const int near = m_near;
  for (int row = first; row < first + count; ++row) {
    const double length = m_lengths[std::size_t(row)];
    if (length == Unknown) {
      --m_unknown;
    } else {
      m_sum -= length;
    }
    if (row >= near) continue;
    m_start -= length + m_gap;
    --m_near;
  }
  m_lengths.erase(m_lengths.begin() + first, m_lengths.begin() + first + count);
}

}  // namespace kx
