#pragma once
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRDataPool.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class KXWolfRoomModeFLWRPresenter;

// What the target's seat and those of his guests have in common: the head in its ring, its microphone, and what an
// empty seat offers.
class KXWolfRoomModeFLWRSeat : public KXModeCommonBaseHead {
 public:
  struct Form {
    Size seat;
    double ring;  // its width; the head is smaller by its rim
    Rect micOff;  // on the head, as the next
    Point arrow;  // its middle
    HeadLook look;
  };
  KXWolfRoomModeFLWRSeat(RoomContext& room, KXWolfRoomModeFLWRPresenter& mode, HostView& seat, const Form& form);

  void updateUI(const KXWolfRoomUserModel& guest) override;
  void updateSeatVoiceEffect(bool speaking) override { m_voice.show(speaking); }

 protected:
  const KXModeFLWRGameGuestMode& guest() const { return *m_guest; }  // as drawn
  KXWolfRoomModeFLWRPresenter& mode() const { return m_mode; }

 private:
  void showFace();

  KXWolfRoomModeFLWRPresenter& m_mode;
  const KXModeFLWRGameGuestMode* m_guest = nullptr;
  KXWolfRoomCpnSeatVoiceEffect m_voice;
  Ref<HostView> m_face, m_muted, m_more;
  Ref<HostImageView> m_faceIcon, m_micOff;
  Ref<HostLabel> m_faceWords;
};

}  // namespace kx::room
