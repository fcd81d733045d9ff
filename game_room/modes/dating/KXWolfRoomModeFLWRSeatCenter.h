#pragma once
#include "foundation/widgets/SeatAnimation.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRSeat.h"

namespace kx::room {

// The one whom all lamps are for. Below his name stands whom his heart has chosen, for those who may know it.
class KXWolfRoomModeFLWRSeatCenter : public KXWolfRoomModeFLWRSeat {
 public:
  KXWolfRoomModeFLWRSeatCenter(KXWolfRoomModeFLWRPresenter& mode, HostView& seat);
  void updateUI(const KXModeFLWRGameGuestMode& guest) override;

 private:
  enum class Pill : std::uint8_t { None, Waits, Publish, Select, Chosen };
  Pill pill() const;
  void showPill();
  void tapPill();
  void tapChosen();

  SeatAnimation m_beat;
  Ref<HostLabel> m_name, m_pillText;
  Ref<HostImageView> m_sex, m_chosen;
  Ref<HostView> m_pill;
};

}  // namespace kx::room
