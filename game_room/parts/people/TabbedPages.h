#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/HostTabSegmentView.h"
#include "platform/views/HostViewPager.h"

namespace kx {
class HostLinearLayout;
}

namespace kx::room {

// Titles above pages that are made when they are first seen.
class TabbedPages {
 public:
  struct Tab {
    std::string title;
    // Builds the page and gives what shall happen each time that it comes into view.
    std::function<std::function<void()>(HostView& page)> build;
  };
  // Fills the rest of the panel. `selected` hears which page is read, from the first one on.
  TabbedPages(HostLinearLayout& panel, std::vector<Tab> tabs, double titleSize,
              std::function<void(int tab)> selected = {});
  HostTabSegmentView& strip() const { return *m_strip; }  // of the titles

 private:
  struct Page;
  std::vector<Tab> m_tabs;
  Ref<HostTabSegmentView> m_strip;
  Ref<HostViewPager> m_pager;
  Lifetime m_life;
};

}  // namespace kx::room
