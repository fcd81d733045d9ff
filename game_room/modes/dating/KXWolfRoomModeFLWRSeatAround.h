#pragma once
#include <memory>

#include "foundation/widgets/SeatAnimation.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRSeat.h"

namespace kx::room {

// A guest with his lamp. The host pairs him or lets him confess; the target gives him what decides.
class KXWolfRoomModeFLWRSeatAround : public KXWolfRoomModeFLWRSeat {
 public:
  KXWolfRoomModeFLWRSeatAround(KXWolfRoomModeFLWRPresenter& mode, HostView& seat);
  void updateUI(const KXModeFLWRGameGuestMode& guest) override;

 private:
  void buildButtons();
  void buildSupport();
  void showButtons(bool seated);
  void showName(bool seated);

  Ref<HostImageView> m_lamp, m_supportIcon;
  std::unique_ptr<SeatAnimation> m_burst;
  Ref<HostLabel> m_number, m_name, m_pair, m_court, m_support;
  Ref<HostView> m_deciding, m_supportRow;
};

}  // namespace kx::room
