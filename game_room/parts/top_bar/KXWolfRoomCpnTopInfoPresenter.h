#pragma once
#include "game_room/parts/top_bar/TopBarPresenter.h"

namespace kx::room {

// No page of today makes it: KXWolfRoomCpnTopViewState feeds the top bar, and this can take its place. It knows a
// room's grade by its number alone.
class KXWolfRoomCpnTopInfoPresenter final : public TopBarPresenter {
 public:
  using TopBarPresenter::TopBarPresenter;

 private:
  void listen() override;
  double closeSide() const override { return 16; }  // the picture alone
  void refreshGrades(int level, const std::string& message = "");
};

}  // namespace kx::room
