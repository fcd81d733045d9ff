#pragma once
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class KXWolfRoomModeFourPresenter;

// What every seat of the audio room has: a round head that ripples while its user speaks, a mark while he is silent,
// and an arrow for those who may manage him. On a free seat it offers what a tap there does.
class FourAudioSeat : public KXModeCommonBaseHead {
 public:
  struct Look {
    double side;    // of the head
    double ripple;  // how far a voice is seen around it
    bool menuAtLeft;
    double tapPause;
  };
  FourAudioSeat(RoomContext& room, KXWolfRoomModeFourPresenter& mode, HostView& seat, int position, const Look& look);

  void updateUI(const KXWolfRoomUserModel& user) override;
  void updateSeatVoiceEffect(bool speaking) override { m_voice.show(speaking); }

 protected:
  KXWolfRoomModeFourPresenter& mode() const { return m_mode; }
  HostLabel& invitation() const { return *m_invitation; }  // on the free seat, in place of its picture

 private:
  KXWolfRoomModeFourPresenter& m_mode;
  const KXWolfRoomUserModel* m_user = nullptr;
  KXWolfRoomCpnSeatVoiceEffect m_voice;
  Ref<HostView> m_free, m_silent, m_arrow;
  Ref<HostLabel> m_invitation;
};

}  // namespace kx::room
