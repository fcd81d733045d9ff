#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "game_hall/core/HallContext.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {
struct ApiReply;
}  // namespace kx

namespace kx::hall {

class WolfCommonPresent;

// Rooms in which games are played, with a tab for each kind that the server names. It is the first tab of the home
// page, and a page of its own.
class GameZone {
 public:
  struct Options {
    bool isPage = false;  // of its own
    std::string homeTab;  // else the tab of the home page in which it lies
    std::function<void(const std::string& tab)> tabChanged;
    std::function<void()> failed;  // there is nothing to show; without it the tabs of the last time are shown
  };
  GameZone(HostView& parent, HallContext& hall, Options options);
  ~GameZone();

 private:
  void came(const ApiReply& reply);
  void show(Value tabs);
  void chosen(int tab);

  HallContext& m_hall;
  const Options m_options;
  Value m_tabs;
  int m_tab = 0;  // where the reader is
  std::vector<std::unique_ptr<WolfCommonPresent>> m_lists;
  HostView& m_parent;
  Owned<> m_view;
  Lifetime m_life;
};

}  // namespace kx::hall
