#pragma once
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/modes/ModeSeat.h"
#include "game_room/modes/four_guests/KXWolfRoomModeFourDataPool.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class KXWolfRoomModeFourPresenter;

// What every seat of the audio room has: a round head that ripples while its user speaks, a mark while he is silent,
// and an arrow for those who may manage him. On a free seat it offers what a tap there does.
class FourAudioSeat : public ModeSeat<KXWolfRoomModeFourPresenter, KXWolfRoomModeFourMediaGuestModel> {
 public:
  struct Look {
    double side;    // of the head
    double ripple;  // how far a voice is seen around it
    bool menuAtLeft;
    double tapPause;
  };
  FourAudioSeat(KXWolfRoomModeFourPresenter& mode, HostView& seat, int position, const Look& look);

  void updateUI(const KXWolfRoomModeFourMediaGuestModel& guest) override;
  void updateSeatVoiceEffect(bool speaking) override { m_voice.show(speaking); }

 protected:
  HostLabel& invitation() const { return *m_invitation; }  // on the free seat, in place of its picture

 private:
  KXWolfRoomCpnSeatVoiceEffect m_voice;
  Ref<HostView> m_free, m_silent, m_arrow;
  Ref<HostLabel> m_invitation;
};

}  // namespace kx::room
