#pragma once
#include <functional>
#include <memory>

#include "foundation/reactive/Cell.h"
#include "game_room/parts/top_bar/KXWolfRoomCpnTopViewNew.h"
#include "game_room/parts/top_bar/TopBar.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// The top bar as the page uses it. It shows what the room's record says; where its other news come from is up to those
// who derive from it.
class TopBarPresenter {
 public:
  TopBarPresenter(RoomContext& room, std::function<void()> openRoomLevel, TopBarBoards boards);

  TopBarPresenter(const TopBarPresenter&) = delete;
  TopBarPresenter& operator=(const TopBarPresenter&) = delete;
  virtual ~TopBarPresenter() = default;

  Ref<HostView> initTopInfoView(double height, TopBar::Clicked clicked);
  void autoOpenRankListPage(int honeyPage, int hunterPage);
  Rect getRoomInfoViewFrame();
  void showGameIntroduceView(bool shown);
  void updateCharmRank();

 protected:
  virtual void listen() = 0;  // the bar stands now
  virtual double closeSide() const { return 36; }

  RoomContext& m_room;
  std::unique_ptr<KXWolfRoomCpnTopViewNew> m_topInfo;
  Binder m_binder;
  Lifetime m_life;

 private:
  void watchRoom();
  void follow();

  const std::function<void()> m_openRoomLevel;
  const TopBarBoards m_boards;
};

}  // namespace kx::room
