#pragma once
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game_hall/core/HallContext.h"
#include "game_hall/rooms/create/CreateButton.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostTabSegmentView.h"
#include "platform/views/HostViewPager.h"

namespace kx {
struct ApiReply;
}

namespace kx::hall {

// The frame of the home page for one set of tabs: bar, tab strip, a page for each tab, and the button to a room of
// one's own. The first tab is the game zone, the others are lists of rooms.
class DavoRureMainPresent {
 public:
  struct Actions {
    std::function<void(const ApiReply& reply)> listCame;  // a first page of a list of rooms
    std::function<void(int tab)> tabChanged;              // from 1; 0 when no tab is chosen
    std::function<void()> quit, search, more;
  };
  // `chosen`: the key of the tab on which the reader was before these tabs came.
  DavoRureMainPresent(HallContext& hall, HostView& layer, Value tabs, Actions actions, std::string_view chosen = {});
  ~DavoRureMainPresent();

  void setRetDot(bool gone);  // on the "more" button
  void refreshCreateRoomBtn();
  std::string chosenTab() const;  // its key; empty until the reader has chosen one

 private:
  int firstTab(std::string_view chosen) const;
  std::string titleOf(int tab) const { return m_tabs[tab - 1]["title"].text(); }

  void addBar();
  void addStrip();
  void addPager(HostView& area);
  void fillPage(HostCell& page, int tab);
  void selected(int tab);
  void clearFirstDot();
  void recordTab();
  void buttonTapped();

  HallContext& m_hall;
  const Value m_tabs;
  const Actions m_actions;
  int m_tab = 0;
  bool m_hasChosen = false;
  std::string m_zoneTab;  // chosen inside the game zone
  std::set<std::string> m_recorded;

  Owned<> m_view;
  Ref<HostView> m_moreDot;
  Ref<HostTabSegmentView> m_strip;
  Ref<HostViewPager> m_pager;
  Ref<CreateButton> m_button;
  std::string m_ownRoom;  // the way there, as the button names it
  Lifetime m_life;
};

}  // namespace kx::hall
