#pragma once
#include <functional>
#include <memory>
#include <string_view>

#include "game_room/modes/StageEffect.h"
#include "game_room/modes/StageMachine.h"
#include "game_room/modes/undercover/KXSpyControlPresenter.h"
#include "game_room/modes/undercover/KXSpyDefine.h"
#include "game_room/modes/undercover/KXSpyDialogPresenter.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class KXRoomSpyViewPresenter;
class RoomContext;
struct KXWolfRoomModeSpyDataPool;

// The undercover game as the server leads it. It names each stage; the seats and the middle of the table show it, and
// cards and animations mark the turning points.
class KXRoomSpyGamePresenter {
 public:
  enum Push : int { ReadyChanged = 11000, TempHostChanged = 11001, StageChanged = 1600, VoteCounted, GameOver };

  KXRoomSpyGamePresenter(RoomContext& room, HostView& board, KXWolfRoomModeSpyDataPool& game,
                         KXRoomSpyViewPresenter& seats);
  ~KXRoomSpyGamePresenter();

  bool isReadyStage() const { return m_stages.stage() <= int(SpyStage::Ready); }
  bool isOver() const { return m_stages.stage() == int(SpyStage::GameResult); }
  bool isTalking() const { return m_control.isTalking(); }
  void initGameData(const Value& data);  // empty: nothing is played; absent: nobody knows
  void receivePushEventIMData(int eventId, const Value& push);
  void seatsChanged();

 private:
  void enter(const Value& data);
  void fire(SpyStage stage, const Value& info = {});
  void mark(const StageChange& change);
  void startGame(const Value& info);
  void startRound(const Value& info);
  void finish(const Value& result);
  void playSound();
  void play(std::string_view movie, std::string_view words, std::function<void()> then);

  RoomContext& m_room;
  KXWolfRoomModeSpyDataPool& m_game;
  KXRoomSpyViewPresenter& m_seats;
  KXSpyControlPresenter m_control;
  KXSpyDialogPresenter m_dialogs;
  StageMachine m_stages;
  std::unique_ptr<StageEffect> m_effect;
  Lifetime m_life;
};

}  // namespace kx::room
