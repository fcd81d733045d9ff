#pragma once
#include "game_room/modes/SeatBoard.h"
#include "game_room/modes/four_guests/FourAudioSeat.h"

namespace kx::room {

// The seats of the audio room: the host and the honoured guest side by side, and the four guests below them.
class KXWolfRoomFourAudioGamePresenter : public SeatBoard<FourAudioSeat, KXWolfRoomModeFourMediaGuestModel> {
 public:
  KXWolfRoomFourAudioGamePresenter(KXWolfRoomModeFourPresenter& mode, HostView& board);
};

}  // namespace kx::room
