#pragma once
#include <string>
#include <string_view>

#include "game_room/parts/activities/pk/UserPKContainerView.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// Follows the contest that the server reports, for those who play and those who watch.
class UserPKPresenter {
 public:
  explicit UserPKPresenter(RoomContext& room);

 private:
  void showMainPanle();
  void dealStage(int stage, const Value& record = Value::map(), bool isClear = false);
  void pkMatch();
  void cancelPkMatch();
  void movedOn(int stage);
  void requestPkMainInfo(const std::string& pkId);
  void openWebPage(std::string_view page, const std::string& extra = "") const;

  RoomContext& m_room;
  std::string m_pkId;  // the one that is followed
  UserPKContainerView m_panel;
  Lifetime m_asked;  // until there is newer news
  Lifetime m_life;
};

}  // namespace kx::room
