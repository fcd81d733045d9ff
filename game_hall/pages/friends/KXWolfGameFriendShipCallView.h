#pragma once
#include "game_hall/core/HallContext.h"
#include "game_hall/pages/friends/FriendGrid.h"
#include "platform/services/HostNavigator.h"

namespace kx::hall {

// Calls close friends back to the game; who comes brings the user time with a car.
class KXWolfGameFriendShipCallView final : public Page {
 public:
  KXWolfGameFriendShipCallView(PageHost& page, const HallSettings& settings);

 private:
  void ask(int page, const PagedList::Done& done);
  void tapped(const Value& friend_);

  HallContext m_hall;
  std::unique_ptr<FriendGrid> m_grid;
  Lifetime m_life;
};

}  // namespace kx::hall
