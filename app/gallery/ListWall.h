#pragma once
#include <set>

#include "platform/time/Lifetime.h"
#include "platform/views/HostTableView.h"

namespace kx {
class PageHost;
}  // namespace kx

namespace kx::gallery {

// Ten thousand people, of whom only those near the screen have a view.
class ListWall {
 public:
  ListWall(HostView& in, PageHost& page);

 private:
  PageHost& m_page;
  Ref<HostTableView> m_list;
  std::set<int> m_followed;
  Lifetime m_life;
};

}  // namespace kx::gallery
