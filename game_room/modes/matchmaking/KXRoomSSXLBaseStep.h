#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "game_room/modes/KXWolfRoomModeBasePresenter.h"
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLDataPool.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"

namespace kx::room {

// The seats of one stage, in the order of the pool. One that the pool does not have is drawn as free.
class KXRoomSSXLBaseStep : public SeatStage {
 public:
  explicit KXRoomSSXLBaseStep(const KXWolfRoomModeSSXLDataPool& pool) : m_pool(pool) {}

  std::vector<KXModeCommonBaseHead*> heads() override;
  void updateUI() override;

  std::vector<std::unique_ptr<KXModeCommonBaseHead>> seats;
  std::function<void()> updateRest;  // what a stage has besides them

 private:
  const KXWolfRoomModeSSXLDataPool& m_pool;
  const KXWolfRoomModeSSXLGuestMode m_nobody;
};

}  // namespace kx::room
