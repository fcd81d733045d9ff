#pragma once
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLPresenter.h"
#include "game_room/parts/seats/KXModeCommonBaseHead.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

// A guest's round head in the show by voice. What stands beside it belongs to the kinds of seats that derive from it.
class KXRoomSSXLAvatarItem : public KXModeCommonBaseHead {
 public:
  // Where effects stand, from the head's corner.
  struct Effects {
    Point coins{-15, -30};
    double coinSide = 80;
    Point relation{-17, 40}, follow{-17, -35};
  };
  KXRoomSSXLAvatarItem(RoomContext& room, KXWolfRoomModeSSXLPresenter& mode, HostView& seat, double side,
                       const Effects& effects);

  void updateUI(const KXWolfRoomUserModel& user) override;
  void updateSeatVoiceEffect(bool speaking) override { m_voice.show(speaking); }

 protected:
  using Guest = KXWolfRoomModeSSXLGuestMode;
  const Guest& guest() const { return *m_guest; }
  KXWolfRoomModeSSXLPresenter& mode() const { return m_mode; }

 private:
  void buildFace(double side);
  void buildMarks(double side);

  KXWolfRoomModeSSXLPresenter& m_mode;
  const Guest* m_guest = nullptr;
  KXWolfRoomCpnSeatVoiceEffect m_voice;
  Ref<HostView> m_face, m_away, m_forbidden, m_more;
  Ref<HostImageView> m_apply, m_micOff;
  Ref<HostLabel> m_invitation;
};

}  // namespace kx::room
