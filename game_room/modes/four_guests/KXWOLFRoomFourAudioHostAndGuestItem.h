#pragma once
#include "game_room/modes/four_guests/FourAudioSeat.h"

namespace kx::room {

// The seat of the host or the honoured guest, in its own light.
class KXWOLFRoomFourAudioHostAndGuestItem : public FourAudioSeat {
 public:
  KXWOLFRoomFourAudioHostAndGuestItem(KXWolfRoomModeFourPresenter& mode, HostView& seat, int position);
  void updateUI(const KXWolfRoomModeFourMediaGuestModel& guest) override;

 private:
  const bool m_isHost;
  Ref<HostLabel> m_name;
};

}  // namespace kx::room
