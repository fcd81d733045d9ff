#pragma once
#include <memory>
#include <vector>

#include "game_room/modes/KXWolfRoomModeBasePresenter.h"

namespace kx::room {

class FourAudioSeat;
class KXWolfRoomModeFourPresenter;

// The seats of the audio room: the host and the honoured guest side by side, and the four guests below them.
class KXWolfRoomFourAudioGamePresenter : public SeatStage {
 public:
  KXWolfRoomFourAudioGamePresenter(RoomContext& room, KXWolfRoomModeFourPresenter& mode, HostView& board);
  ~KXWolfRoomFourAudioGamePresenter() override;

  std::vector<KXModeCommonBaseHead*> heads() override;
  void updateUI() override;

 private:
  KXWolfRoomModeFourPresenter& m_mode;
  std::vector<std::unique_ptr<FourAudioSeat>> m_seats;  // in the order of the pool
};

}  // namespace kx::room
