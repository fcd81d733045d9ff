#pragma once
#include <array>
#include <memory>

#include "game_room/modes/KXWolfRoomModeBasePresenter.h"
#include "game_room/modes/couple_show/KXRoomLCNMSeat.h"

namespace kx::room {

// The guests in a ring, clockwise from the upper left, until they are couples.
class KXRoomLCNMStepMainPresenter : public SeatStage {
 public:
  KXRoomLCNMStepMainPresenter(RoomContext& room, KXWolfRoomModeLCNMPresenter& mode, HostView& board);

  std::vector<KXModeCommonBaseHead*> heads() override;
  void updateUI() override;

 private:
  void followGuests();

  KXWolfRoomModeLCNMPresenter& m_mode;
  std::array<std::unique_ptr<KXRoomLCNMSeat>, 6> m_seats;  // by their numbers
};

}  // namespace kx::room
