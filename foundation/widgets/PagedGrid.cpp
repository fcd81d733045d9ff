/*
 * Spreads a fixed number of items over pages and keeps the dots in step with the pager. Each time
 * a page is filled its cells are built anew through `show`, so whatever that function captures
 * must live as long as the pager.
 */
#include "foundation/widgets/PagedGrid.h"

#include <algorithm>
#include <utility>

namespace kx {

struct PagedGrid::Page {
  explicit Page(HostView& page) : view(page) {}
  HostView& view;
};

PagedGrid::PagedGrid(const Look& look, int items, std::function<void(HostView& cell, int item)> show) {
  // Rounds up: with 12 on a page, 12 items need one page and 13 need two. rows and columns must
  // not be 0.
  const int pages = (items + look.onPage() - 1) / look.onPage();
  m_pager = add<HostViewPager>().fill();
  m_dots = add<KXWolfIndicator>(pages, look.currentDot, look.otherDots)
               .centerX()
               .bottom(look.dotsBottom)
               .gone(pages == 1 && !look.dotsForOne);
  m_pager->pages<Page>([pages] { return pages; },
                       [look, items, show = std::move(show)](Page& page, int at) {
                         page.view.removeAll();
                         const int first = at * look.onPage(), end = std::min(items, first + look.onPage());
                         for (int item = first; item < end; ++item) {
                           // Item 20 on pages of 12 in 6 columns is the ninth of page 1: column 2,
                           // row 1.
                           const int column = (item - first) % look.columns, row = (item - first) / look.columns;
                           HostView& cell = page.view.add<HostView>().size(look.item.width, look.item.height);
                           cell.left(look.left + column * (look.item.width + look.acrossGap))
                               .top(look.top + row * (look.item.height + look.downGap));
                           show(cell, item);
                         }
                       });
  // The pager counts pages from 0, the dots from 1.
  m_pager->onPageChanged(m_life, [this](int page) { m_dots->setCurrentPageColor(page + 1); });
}

}  // namespace kx
