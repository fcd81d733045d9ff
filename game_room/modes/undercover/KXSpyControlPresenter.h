#pragma once
#include "foundation/widgets/Countdown.h"
#include "game_room/modes/StageMachine.h"
#include "game_room/modes/undercover/KXSpyControlView.h"
#include "game_room/modes/undercover/KXSpyLinkView.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;
struct KXWolfRoomModeSpyDataPool;

// The middle of the table: what it tells at each stage, and what its buttons do.
class KXSpyControlPresenter {
 public:
  KXSpyControlPresenter(RoomContext& room, HostView& board, const KXWolfRoomModeSpyDataPool& game);

  void stageEntered(const StageChange& change);
  void gameOver(const Value& result);
  bool isTalking() const { return m_control.isHeld(); }  // the own user

 private:
  void dealControlAction(KXSpyControlButtonStyle style);
  void countDown(int seconds);
  void stopCountdown();

  RoomContext& m_room;
  const KXWolfRoomModeSpyDataPool& m_game;
  KXSpyLinkView m_link;
  KXSpyControlView m_control;
  Countdown m_countdown;
  Lifetime m_life;
};

}  // namespace kx::room
