#pragma once
#include "game_room/parts/seats/HostSeats.h"

namespace kx::room {

// The host alone, for games that draw all other seats. The game puts him where it likes.
class KXWolfRoomCpnHostPresenter final : public HostSeats {
 public:
  KXWolfRoomCpnHostPresenter(RoomContext& room, const SeatBarActions& actions)
      : HostSeats(room, actions), m_seat(addSeat(view(), HostSeatKind::GameHost)) {
    refresh();
  }
  KXWolfRoomCpnHostSeat* getHostViewObj() override { return &m_seat; }

 private:
  KXWolfRoomCpnHostSeat& m_seat;
};

}  // namespace kx::room
