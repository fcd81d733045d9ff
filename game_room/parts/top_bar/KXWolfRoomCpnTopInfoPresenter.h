#pragma once
#include "game_room/core/defs/MessageID.h"
#include "game_room/parts/top_bar/TopBarPresenter.h"

namespace kx::room {

// Feeds the top bar from pushes and events as they come, and knows a room's grade by its number alone. It can take the
// place of KXWolfRoomCpnTopViewState.
class KXWolfRoomCpnTopInfoPresenter final : public TopBarPresenter {
 public:
  using TopBarPresenter::TopBarPresenter;

 private:
  void listen() override;
  void pushed(MessageID id, const Value& push);
  void roomInfoChanged(const Value& push);
  void refreshGrades(int level, const std::string& message = "");
};

}  // namespace kx::room
