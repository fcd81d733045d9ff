/*
 * Stacks a strip of titles, a thin line and a pager in a panel, and fills a page when the pager
 * first asks for it. The tabs are kept in m_tabs because their build functions run only then; what
 * build returns runs each time the pager hands the page over.
 */
#include "game_room/parts/people/TabbedPages.h"

#include <utility>

#include "foundation/color/palette.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {

struct TabbedPages::Page {
  explicit Page(HostView& page) : view(page) {}
  HostView& view;
  int tab = -1;
  std::function<void()> chosen;
};

TabbedPages::TabbedPages(HostLinearLayout& panel, std::vector<Tab> tabs, double titleSize,
                         std::function<void(int)> selected)
    : m_tabs(std::move(tabs)) {
  std::vector<std::string> titles;
  for (const Tab& tab : m_tabs) titles.push_back(tab.title);
  m_strip = panel.add<HostTabSegmentView>()
                .titles(std::move(titles))
                .normalFontSize(titleSize)
                .selectScale(1)
                .selectWeight(Weight::Semibold);
  m_strip->normalColor(Quiet).selectColor(Ink).width(Dim::match()).height(48);
  panel.add<HostView>().width(Dim::match()).height(0.5).background({240, 240, 240});
  m_pager = panel.add<HostViewPager>().width(Dim::match()).weight(1);
  m_pager->pages<Page>(
      m_life, [this] { return int(m_tabs.size()); },
      [this](Page& page, int tab) {
        // A page last used for another tab is emptied before the new build. The initial -1 matches
        // no tab, so chosen is set before it is first called.
        if (page.tab != tab) {
          page.view.removeAll();
          page.tab = tab;
          page.chosen = m_tabs[std::size_t(tab)].build(page.view);
        }
        page.chosen();
      });
  m_strip->link(*m_pager, true);
  if (!selected) return;
  // Reports page 0 by hand, so the caller hears of it without a tap.
  selected(0);
  m_strip->onSelected(m_life, [selected = std::move(selected)](int tab, int) { selected(tab); });
}

}  // namespace kx::room
