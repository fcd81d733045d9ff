#include "platform/views/CellPool.h"

#include <algorithm>
#include <utility>

#include "platform/views/HostAnimation.h"

namespace kx {

// The last one to leave comes first, as it is the likeliest to show the same row again.
Ref<HostCell> CellPool::take(HostListAdapter& adapter, HostView& parent, RowAt at, const std::string& reuseId) {
  const auto free = std::find_if(m_free.rbegin(), m_free.rend(),
                                 [&](const Ref<HostCell>& cell) { return cell->reuseId() == reuseId; });
  const bool isNew = free == m_free.rend();
  Ref<HostCell> cell = isNew ? makeRef<HostCell>(reuseId) : *free;
  if (!isNew) m_free.erase(std::next(free).base());
  cell->m_at = at;
  parent.insert(cell);
  if (isNew) adapter.create(*cell);
  return cell;
}

void CellPool::give(Ref<HostCell> cell) {
  clearAnimations(*cell);
  if (cell->motion().alpha != 1) cell->alpha(1);  // it may have left while it faded in
  cell->removeFromParent();
  m_free.push_back(std::move(cell));
}

bool CellPool::longPress(HostListAdapter& adapter, HostCell& cell) {
  cell.m_pressIsTap = false;
  adapter.longPressed(cell, cell.at());
  return !cell.m_pressIsTap;
}

}  // namespace kx
