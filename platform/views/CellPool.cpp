#include "platform/views/CellPool.h"

#include <algorithm>
#include <utility>

#include "platform/views/HostAnimation.h"

namespace kx {

// After a reload each row gets its own cell again: a finger may be about to tap something in it once more. Otherwise
// the last one to leave comes first.
Ref<HostCell> CellPool::take(HostListAdapter& adapter, HostView& parent, RowAt at, const std::string& reuseId) {
  const auto fits = [&](const Ref<HostCell>& cell) { return cell->reuseId() == reuseId; };
  auto free = std::find_if(m_free.rbegin(), m_free.rend(),
                           [&](const Ref<HostCell>& cell) { return fits(cell) && cell->at() == at; });
  if (free == m_free.rend()) free = std::find_if(m_free.rbegin(), m_free.rend(), fits);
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
