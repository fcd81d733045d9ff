#pragma once
#include <functional>
#include <memory>

#include "foundation/reactive/Cell.h"
#include "game_room/parts/slots.h"
#include "game_room/parts/top_bar/KXWolfRoomCpnTopViewNew.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// The top bar as the page uses it. It shows what the room's record says; where its other news come from is up to those
// who derive from it.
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
