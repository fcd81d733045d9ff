#pragma once
#include <memory>

#include "foundation/reactive/Cell.h"
#include "game_room/parts/dock/KXWolfRoomCpnBottomDock.h"
#include "game_room/parts/slots.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;

// Keeps the bottom dock up to date and does what its buttons say.
class KXWolfRoomCpnBottomDockPresenter final : public BottomDockView {
 public:
  KXWolfRoomCpnBottomDockPresenter(RoomContext& room, std::unique_ptr<SetWindow> setWindow);
  ~KXWolfRoomCpnBottomDockPresenter() override;

  Ref<HostView> getContentView() override { return m_dock.view(); }
  void resetBottomDockViewData() override;  // another mode runs, or others manage the room

 private:
  void listen();
  void watchStore();
  void refresh();  // by the facts as they are now

  void updateRedPacketBtn(const Value& gift);
  void shakeRoseOnce();
  void updateInteractionEmojiBtn(bool seated);
  void updateInputBtn();
  void startHandleGameTimer();
  void countDown(int seconds);
  std::optional<Point> getBottomPoint(int button) const;

  void pressed(menuBottomItem type);
  void sendRose();
  void showGiftPanel();
  void showMoreView();
  void showInteractionEmojiPanel();
  void showSudGames();

  RoomContext& m_room;
  const std::unique_ptr<SetWindow> m_setWindow;
  DockFacts m_facts;
  KXWolfRoomCpnBottomDock m_dock;
  Binder m_binder;
  Lifetime m_countdown, m_life;
};

}  // namespace kx::room
