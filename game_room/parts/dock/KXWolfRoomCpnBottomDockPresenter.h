#pragma once
#include <memory>
#include <optional>

#include "foundation/reactive/Cell.h"
#include "foundation/widgets/Countdown.h"
#include "game_room/parts/dock/KXWolfRoomCpnBottomDock.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"
#include "platform/views/TapCount.h"

namespace kx::room {

class RoomContext;

// Keeps the bottom dock up to date and does what its buttons say.
class KXWolfRoomCpnBottomDockPresenter {
 public:
  KXWolfRoomCpnBottomDockPresenter(RoomContext& room, std::function<void()> showMoreView);
  ~KXWolfRoomCpnBottomDockPresenter();

  Ref<HostView> getContentView() { return m_dock.view(); }
  void resetBottomDockViewData();  // another mode runs, or others manage the room

 private:
  void listen();
  void watchStore();
  void refresh();  // by the facts as they are now

  void updateRedPacketBtn(const Value& gift);
  void offerAnew();
  void shakeRoseOnce();
  void updateInteractionEmojiBtn();
  void updateInputBtn();
  void startHandleGameTimer();
  std::optional<Point> getBottomPoint(int button) const;

  void pressed(menuBottomItem type);
  void sendRose();
  void showGiftPanel();
  void showMoreView();
  void showInteractionEmojiPanel();
  void showSudGames();

  RoomContext& m_room;
  const std::function<void()> m_showMoreView;
  DockFacts m_facts;
  bool m_isSeated = false;
  KXWolfRoomCpnBottomDock m_dock;
  TapCount m_roses;
  Binder m_binder;
  Countdown m_countdown;
  Lifetime m_life;
};

}  // namespace kx::room
