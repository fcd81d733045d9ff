#pragma once
#include "game_room/modes/SeatBoard.h"
#include "game_room/modes/couple_show/KXRoomLCNMSeat.h"

namespace kx::room {

// The guests in a ring, clockwise from the upper left, until they are couples.
class KXRoomLCNMStepMainPresenter : public SeatBoard<KXRoomLCNMSeat> {
 public:
  KXRoomLCNMStepMainPresenter(KXWolfRoomModeLCNMPresenter& mode, HostView& board);
  void updateUI() override;

 private:
  void followGuests();

  const SeatPool<>& m_guests;
};

}  // namespace kx::room
