#pragma once
#include <functional>
#include <string>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/views/HostLabel.h"

namespace kx {
class HostViewPager;
class PageHost;
}  // namespace kx

namespace kx::room {

// Explains something with pictures, one after another on a white card. Several have a button that leads to the next and
// at last closes the guide; a single one is closed by its owner.
class KXWolfRoomCpnGuidePage {
 public:
  explicit KXWolfRoomCpnGuidePage(PageHost& page) : m_page(page) {}

  struct Guide {
    std::vector<std::string> pictures;
    HostView* over = nullptr;  // the page's window by default
    std::function<void()> closed;
    Size size{295, 343.5};  // of a picture
  };
  void showGuidePage(const Guide& guide);  // nothing without pictures
  void hideGuidePage();
  HostView* getView() const { return m_view.get(); }  // nothing while no guide is shown

 private:
  void addButton(HostView& card, HostViewPager& pager, const Guide& guide);

  PageHost& m_page;
  std::function<void()> m_closed;
  Owned<HostView> m_view;
  Ref<HostLabel> m_button;
  Lifetime m_life;
};

}  // namespace kx::room
