#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/HostViewPager.h"

namespace kx {
class HostTabSegmentView;
class PageHost;
class PopoverContainerView;
}  // namespace kx

namespace kx::hall {

// Pages side by side below their titles, if they have any. All pages live from the start, also those that were not
// shown yet.
class KZContainerController : public Chained<KZContainerController, HostView> {
 public:
  struct Page {
    std::string title;
    Ref<HostView> view;
  };
  using Strip = HostTabSegmentView& (*)(HostView& box, const std::vector<std::string>& titles);

  explicit KZContainerController(std::vector<Page> pages);  // with plain titles
  KZContainerController(std::vector<Page> pages, Strip strip);

  KZContainerController& setSelectedIndex(int page, bool animated = false);  // the last one, when there are fewer
  KZContainerController& onSelected(const LifeSign& owner, std::function<void(int page)> handler);

  // Free for the caller's views, and empty by default; the pages take the room that is left.
  HostView& topView() const { return *m_top; }
  HostView& bottomView() const { return *m_bottom; }

 private:
  const std::vector<Page> m_pages;
  Ref<HostView> m_top, m_bottom;
  Ref<HostViewPager> m_pager;
  Lifetime m_life;
};

// Such pages in a sheet above a page. A tap above the sheet closes it.
struct ContainerSheet {
  PopoverContainerView& sheet;
  KZContainerController& container;
};
ContainerSheet openContainerSheet(PageHost& page, std::vector<KZContainerController::Page> pages);

}  // namespace kx::hall
