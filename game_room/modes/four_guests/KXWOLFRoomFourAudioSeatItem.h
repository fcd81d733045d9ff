#pragma once
#include <array>

#include "game_room/modes/four_guests/FourAudioSeat.h"

namespace kx::room {

// The card of one guest: who he is, how brightly he shines, and who gave him most.
class KXWOLFRoomFourAudioSeatItem : public FourAudioSeat {
 public:
  KXWOLFRoomFourAudioSeatItem(KXWolfRoomModeFourPresenter& mode, HostView& seat, int position);
  void updateUI(const KXWolfRoomModeFourMediaGuestModel& guest) override;

 private:
  Value frameOf(const KXWolfRoomUserModel& user) const override;
  void buildLines(HostView& seat);
  void buildGivers(HostView& seat);
  void showInvitation();

  Ref<HostLabel> m_name, m_value;
  Ref<HostView> m_valueRow;
  Ref<HostImageView> m_fortune;
  std::array<Ref<HostImageView>, 3> m_givers;
};

}  // namespace kx::room
