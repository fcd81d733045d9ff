#pragma once
#include "platform/views/HostView.h"

namespace kx {

// A page of a pager, or a row of a list, that only holds what lives elsewhere:
// `pager.pages<ViewPlace>(m_life, count, [this](ViewPlace& place, int at) { place.show(*m_lists[at]); })`.
class ViewPlace {
 public:
  explicit ViewPlace(HostView& cell) : m_cell(cell) {}
  void show(HostView& view) {
    m_cell.removeAll();
    m_cell.insert(Ref<HostView>(view));
  }

 private:
  HostView& m_cell;
};

}  // namespace kx
