/*
 * Builds a column with an upper area, a strip of titles, a pager that takes the height left over,
 * and a lower area. Each page's view is kept in m_pages from the start, and the pager's places
 * borrow it when they are filled. The strip function puts the titles into their box and is linked
 * to the pager, through which selecting and listening also go. openContainerSheet wraps such a
 * container in a sheet of limited height.
 */
#include "game_hall/core/widgets/KZContainerController.h"

#include <algorithm>
#include <utility>

#include "foundation/sheet/PopoverContainerView.h"
#include "game_hall/core/widgets/tabStrips.h"
#include "platform/PageHost.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

constexpr double TitlesHeight = 50;

// A page of the pager only gives a page its place.
struct Place {
  explicit Place(HostView& view) : view(view) {}
  HostView& view;
};

}  // namespace

KZContainerController::KZContainerController(std::vector<Page> pages)
    : KZContainerController(std::move(pages), addPlainTabs) {}

KZContainerController::KZContainerController(std::vector<Page> pages, Strip strip) : m_pages(std::move(pages)) {
  HostLinearLayout& column = add<HostLinearLayout>().fill();
  m_top = column.add<HostLinearLayout>().width(Dim::match());
  HostView& box = column.add<HostView>().width(Dim::match()).height(TitlesHeight);
  // One title is enough to keep the strip; with no pages at all this is true as well, and the box
  // goes.
  box.gone(std::ranges::all_of(m_pages, [](const Page& page) { return page.title.empty(); }));
  m_pager = column.add<HostViewPager>().width(Dim::match()).weight(1);
  m_bottom = column.add<HostLinearLayout>().width(Dim::match());
  // Reads m_pages, since the parameter has been moved from; the vector is const, so count and
  // indexes stay right.
  m_pager->pages<Place>(
      m_life, [this] { return int(m_pages.size()); },
      [this](Place& place, int at) {
        place.view.removeAll();
        place.view.insert(m_pages[std::size_t(at)].view);
      });
  std::vector<std::string> titles;
  for (const Page& page : m_pages) {
    page.view->fill();
    titles.push_back(page.title);
  }
  strip(box, titles).link(*m_pager);
}

KZContainerController& KZContainerController::setSelectedIndex(int page, bool animated) {
  // With three pages, 5 becomes 2. Without pages the upper bound is 0 and not -1, as std::clamp
  // needs bounds in order.
  m_pager->scrollTo(std::clamp(page, 0, std::max(0, int(m_pages.size()) - 1)), animated);
  return *this;
}

KZContainerController& KZContainerController::onSelected(const LifeSign& owner, std::function<void(int)> handler) {
  m_pager->onPageChanged(owner, std::move(handler));
  return *this;
}

ContainerSheet openContainerSheet(PageHost& page, std::vector<KZContainerController::Page> pages) {
  constexpr double HeightRatio = 0.68, SlideTime = 0.3;
  PopoverContainerView& sheet = openSheet(page).ground(clear()).slideTime(SlideTime);
  HostLinearLayout& panel = sheet.panel().height(Dim::match()).corner(2, Corners::Top);
  // Set on a change of size too, so a folded phone gets a lower sheet: 812 high gives about 552.
  page.window().onSize(panel, [&panel](Size screen) { panel.maxHeight(HeightRatio * screen.height); });
  return {sheet, panel.add<KZContainerController>(std::move(pages)).width(Dim::match()).weight(1)};
}

}  // namespace kx::hall
