#pragma once
#include <functional>
#include <memory>

#include "game_room/parts/slots.h"
#include "game_room/parts/top_bar/KXWolfRoomCpnTopViewNew.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// The top bar as the page uses it. Where its news come from is up to those who derive from it.
class TopBarPresenter : public TopBar {
 public:
  TopBarPresenter(RoomContext& room, std::function<void()> openRoomLevel, TopBarBoards boards);

  Ref<HostView> initTopInfoView(double height, Clicked clicked) final;
  void autoOpenRankListPage(int honeyPage, int hunterPage) final;
  Rect getRoomInfoViewFrame() final;
  void showGameIntroduceView(bool shown) final;
  void updateCharmRank() final;

 protected:
  virtual void listen() = 0;  // the bar stands now
  virtual double closeSide() const { return 36; }
  void flowCardChanged(const Value& card) const;
  void controlSwitched(const Value& control) const;

  RoomContext& m_room;
  std::unique_ptr<KXWolfRoomCpnTopViewNew> m_topInfo;
  Lifetime m_life;

 private:
  void follow();

  const std::function<void()> m_openRoomLevel;
  const TopBarBoards m_boards;
};

}  // namespace kx::room
