#pragma once
#include "platform/views/HostTableView.h"

namespace kx {

struct Grid {
  int span = 2;            // cells in a line: columns, or lines of a grid that scrolls sideways
  double itemGap = 0;      // between the cells of a line
  double lineGap = 0;      // between lines
  Insets inset;            // around all cells
  bool waterfall = false;  // each cell goes to the shortest column instead of into a line
};

// Cells in several columns, or with `across()` in several lines that scroll sideways. The span decides where a cell
// goes and never the sum of widths, so a cell that is a hair too wide moves nothing. A cell as wide as several
// columns, such as a banner or a heading, takes them all and closes the columns above it.
class HostCollectionView : public ChainedList<HostCollectionView, ListCore> {
 public:
  HostCollectionView();
  HostCollectionView& grid(Grid grid);
  // The size of all cells whose adapter gives none: `rows<Card>(...).itemSize(80, 100)`.
  HostCollectionView& itemSize(Dim width, Dim height);
  double columnWidth() const;
};

}  // namespace kx
