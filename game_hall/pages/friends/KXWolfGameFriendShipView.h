#pragma once
#include "game_hall/pages/friends/FriendGrid.h"
#include "game_hall/pages/friends/KXWolfFriendShipMenuView.h"

namespace kx {
struct ApiReply;
}

namespace kx::hall {

// The close friends whom no relation binds, with the menu of their page.
class KXWolfGameFriendShipView {
 public:
  KXWolfGameFriendShipView(HostView& area, HallContext& hall, NavigationBar& bar);
  void refreshData() { m_grid.reload(); }

 private:
  void lookAnew();
  void ask(int page, const PagedList::Done& done);
  void listCame(const ApiReply& reply);
  void openMenu(const Value& friend_, Point corner);

  HallContext& m_hall;
  bool m_isSilent = false;  // while the list is asked for without a tap
  KXWolfFriendShipMenuView m_menu;
  FriendGrid m_grid;
  Lifetime m_life;
};

}  // namespace kx::hall
