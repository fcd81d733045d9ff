#pragma once
#include <set>

#include "game_hall/rooms/GameZone.h"
#include "game_hall/rooms/create/CreateButton.h"
#include "platform/services/HostNavigator.h"

namespace kx::hall {

// The game zone as a page of its own, with its search and the button to a game of one's own.
class GameZonePage final : public Page {
 public:
  GameZonePage(PageHost& page, const HallSettings& settings);

 private:
  void tabChanged(const std::string& tab);

  HallContext m_hall;
  std::set<std::string> m_recorded;
  Ref<CreateButton> m_button;
  std::unique_ptr<GameZone> m_zone;
  Lifetime m_life;
};

}  // namespace kx::hall
