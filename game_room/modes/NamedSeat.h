#pragma once
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/modes/ModeSeat.h"
#include "game_room/modes/SeatModePresenter.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {

// The usual seat: a round head with its number and microphone, and the guest's name below it. A free seat says what a
// tap offers the own user.
class NamedSeat : public ModeSeat<SeatModePresenter> {
 public:
  static constexpr Size Whole{60, 84};
  NamedSeat(SeatModePresenter& mode, HostView& seat, int number);

  void updateUI(const KXWolfRoomUserModel& guest) override;
  void updateSeatVoiceEffect(bool speaking) override { m_voice.show(speaking); }
  void silence() { m_voice.hiddenContentView(); }  // whoever spoke while the room was covered

 protected:
  HostLinearLayout& nameRow() const { return *m_nameRow; }

 private:
  void buildEmptySeat(int number);
  void showEmptySeat();

  KXWolfRoomCpnSeatVoiceEffect m_voice;
  Ref<HostView> m_place, m_more;  // the first is the empty chair
  Ref<HostImageView> m_applyIcon, m_micOff;
  Ref<HostLinearLayout> m_nameRow;
  Ref<HostLabel> m_invitation, m_badge, m_name;
};

}  // namespace kx::room
