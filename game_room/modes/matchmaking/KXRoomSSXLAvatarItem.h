#pragma once
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/modes/ModeSeat.h"
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLPresenter.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

// A guest's round head in the show by voice. What stands beside it belongs to the kinds of seats that derive from it.
class KXRoomSSXLAvatarItem : public ModeSeat<KXWolfRoomModeSSXLPresenter, KXWolfRoomModeSSXLGuestMode> {
 public:
  using Guest = KXWolfRoomModeSSXLGuestMode;
  // Where effects stand, from the head's corner.
  struct Effects {
    Point coins{-15, -30};
    double coinSide = 80;
    Point relation{-17, 40}, follow{-17, -35};
  };
  KXRoomSSXLAvatarItem(KXWolfRoomModeSSXLPresenter& mode, HostView& seat, double side, const Effects& effects);

  void updateUI(const Guest& guest) override;
  void updateSeatVoiceEffect(bool speaking) override { m_voice.show(speaking); }

 private:
  void buildFace(double side);
  void buildMarks(double side);

  KXWolfRoomCpnSeatVoiceEffect m_voice;
  Ref<HostView> m_face, m_away, m_forbidden, m_more;
  Ref<HostImageView> m_apply, m_micOff;
  Ref<HostLabel> m_invitation;
};

}  // namespace kx::room
