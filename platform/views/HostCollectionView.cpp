/*
 * Puts the form of a grid into the list state and gives the list a GridPlaces, which asks that
 * state for the cell of a row.
 */
#include "platform/views/HostCollectionView.h"

#include <algorithm>

#include "platform/views/ListState.h"

namespace kx {

HostCollectionView::HostCollectionView() { grid({}); }

HostCollectionView& HostCollectionView::grid(Grid grid) {
  State& l = *m_list;
  l.grid = grid;
  const GridPlaces::Form form{std::max(1, grid.span), grid.itemGap, grid.lineGap, grid.waterfall};
  l.setPlaces(std::make_unique<GridPlaces>(form, [&l](int row) { return l.gridCell(row); }));
  return *this;
}

HostCollectionView& HostCollectionView::itemSize(Dim width, Dim height) {
  m_list->cellWidth = width;
  m_list->cellHeight = height;
  reload();
  return *this;
}

double HostCollectionView::columnWidth() const {
  const Grid& grid = m_list->grid;
  // A breadth of 210 with three columns and gaps of 15 leaves (210 - 2 * 15) / 3 = 60.
  return std::max(0., (m_list->breadth() - (grid.span - 1) * grid.itemGap) / grid.span);
}

}  // namespace kx
