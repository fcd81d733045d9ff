#pragma once
#include <functional>

#include "foundation/widgets/KXWolfIndicator.h"
#include "platform/views/HostViewPager.h"

namespace kx {

// Items in rows and columns on pages side by side, with a dot for each page below.
class PagedGrid : public Chained<PagedGrid, HostView> {
 public:
  struct Look {
    int rows = 2, columns = 6;
    Size item;
    double acrossGap = 8, downGap = 15;
    double left = 15, top = 8;
    double dotsBottom = 15;
    bool dotsForOne = true;  // also when there is only one page
    Color currentDot{146, 146, 146}, otherDots{216, 216, 216};
    int onPage() const { return rows * columns; }
    double height() const { return top + rows * item.height + (rows - 1) * downGap; }
  };
  // `show` fills an empty cell of the item's size.
  PagedGrid(const Look& look, int items, std::function<void(HostView& cell, int item)> show);

  HostViewPager& pager() const { return *m_pager; }

 private:
  struct Page;
  Ref<HostViewPager> m_pager;
  Ref<KXWolfIndicator> m_dots;
  Lifetime m_life;
};

}  // namespace kx
