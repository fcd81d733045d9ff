#pragma once
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/modes/ModeSeat.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRDataPool.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class KXWolfRoomModeFLWRPresenter;

// What the target's seat and those of his guests have in common: the head in its ring, its microphone, and what an
// empty seat offers.
class KXWolfRoomModeFLWRSeat : public ModeSeat<KXWolfRoomModeFLWRPresenter, KXModeFLWRGameGuestMode> {
 public:
  struct Form {
    Size seat;
    double ring;   // its width; the head is smaller by its rim
    Rect micOff;   // on the head, as the next
    Point arrow;   // its middle
    double apply;  // how large the sign is that offers an empty seat
    HeadLook look;
  };
  KXWolfRoomModeFLWRSeat(KXWolfRoomModeFLWRPresenter& mode, HostView& seat, const Form& form);

  void updateUI(const KXModeFLWRGameGuestMode& guest) override;
  void updateSeatVoiceEffect(bool speaking) override { m_voice.show(speaking); }

 private:
  void showFace();

  const double m_apply;
  KXWolfRoomCpnSeatVoiceEffect m_voice;
  Ref<HostView> m_face, m_muted, m_more;
  Ref<HostImageView> m_faceIcon, m_micOff;
  Ref<HostLabel> m_faceWords;
};

}  // namespace kx::room
