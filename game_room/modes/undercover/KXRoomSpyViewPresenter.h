#pragma once
#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "game_room/modes/KXWolfRoomModeBasePresenter.h"
#include "game_room/modes/StageMachine.h"
#include "game_room/modes/undercover/KXWolfRoomModeSpyDataPool.h"

namespace kx::room {

class KXRoomSpySeatItem;
class SeatModePresenter;

// The six chairs of the undercover game, in two columns beside its middle.
class KXRoomSpyViewPresenter : public SeatStage {
 public:
  KXRoomSpyViewPresenter(RoomContext& room, SeatModePresenter& mode, HostView& board,
                         const KXWolfRoomModeSpyDataPool& game, std::function<void(int seat)> vote);
  ~KXRoomSpyViewPresenter() override;

  std::vector<KXModeCommonBaseHead*> heads() override;
  void updateUI() override;
  void stageEntered(const StageChange& change);

 private:
  void startProgress(const Value& info);
  void updateVoting();

  const KXWolfRoomModeSpyDataPool& m_game;
  std::array<std::unique_ptr<KXRoomSpySeatItem>, KXWolfRoomModeSpyDataPool::Seats> m_items;
};

}  // namespace kx::room
