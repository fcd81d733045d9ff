#pragma once
#include "game_room/parts/top_bar/TopBarPresenter.h"

namespace kx::room {

// Keeps the top bar in step with what the room's store says. Whoever has news for the bar writes them there.
class KXWolfRoomCpnTopViewState final : public TopBarPresenter {
 public:
  using TopBarPresenter::TopBarPresenter;

 private:
  void listen() override;
  void watchGrades();
};

}  // namespace kx::room
