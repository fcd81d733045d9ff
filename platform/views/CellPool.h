#pragma once
#include <string>
#include <vector>

#include "platform/views/HostListAdapter.h"

namespace kx {

// The cells of a list or a pager that show no row at the moment. They wait out of the tree, so that nothing in them
// plays, listens or holds a finger.
class CellPool {
 public:
  // Puts a cell for that row into `parent`: a free one of that id, or a new one that the adapter builds. The caller
  // fills it. `reuseId` is what the adapter said about the row.
  Ref<HostCell> take(HostListAdapter& adapter, HostView& parent, RowAt at, const std::string& reuseId);
  void give(Ref<HostCell> cell);
  void clear() { m_free.clear(); }

  // The row of a cell has another place now.
  static void move(HostCell& cell, RowAt at) { cell.m_at = at; }
  // True: the adapter has handled it, and no tap follows.
  static bool longPress(HostListAdapter& adapter, HostCell& cell);

 private:
  std::vector<Ref<HostCell>> m_free;
};

}  // namespace kx
