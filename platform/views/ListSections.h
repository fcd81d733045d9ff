#pragma once
#include <algorithm>
#include <vector>

#include "platform/views/HostListAdapter.h"

namespace kx {

// The rows of all sections in one count.
class ListSections {
 public:
  int rows() const { return m_ends.empty() ? 0 : m_ends.back(); }
  int count() const { return int(m_ends.size()); }
  int rowsOf(int section) const { return m_ends[std::size_t(section)] - startOf(section); }

  void clear() { m_ends.clear(); }
  void add(int rows) { m_ends.push_back(this->rows() + std::max(0, rows)); }
  void grow(int section, int rows) {  // or shrink
    for (std::size_t i = std::size_t(section); i < m_ends.size(); ++i) m_ends[i] += rows;
  }

  RowAt at(int row) const {
    const int section = int(std::upper_bound(m_ends.begin(), m_ends.end(), row) - m_ends.begin());
    return {section, row - startOf(section)};
  }
  // `count` rows from there on exist.
  bool has(RowAt first, int count = 1) const {
    return first.section >= 0 && first.section < this->count() && first.row >= 0 && count >= 0 &&
           first.row <= rowsOf(first.section) - count;
  }
  int rowOf(RowAt at) const { return startOf(at.section) + at.row; }

 private:
  int startOf(int section) const { return section == 0 ? 0 : m_ends[std::size_t(section) - 1]; }
  std::vector<int> m_ends;  // how many rows there are up to the end of each section
};

}  // namespace kx
