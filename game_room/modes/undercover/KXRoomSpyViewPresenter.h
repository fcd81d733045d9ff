#pragma once
#include <functional>

#include "game_room/modes/SeatBoard.h"
#include "game_room/modes/StageMachine.h"
#include "game_room/modes/undercover/KXRoomSpySeatItem.h"

namespace kx::room {

// The six chairs of the undercover game, in two columns beside its middle.
class KXRoomSpyViewPresenter : public SeatBoard<KXRoomSpySeatItem, KXSpyGamePlayer> {
 public:
  KXRoomSpyViewPresenter(SeatModePresenter& mode, HostView& board, const KXWolfRoomModeSpyDataPool& game,
                         std::function<void(int seat)> vote);
  void stageEntered(const StageChange& change);

 private:
  void startProgress(const Value& info);
  void updateVoting();

  const KXWolfRoomModeSpyDataPool& m_game;
};

}  // namespace kx::room
