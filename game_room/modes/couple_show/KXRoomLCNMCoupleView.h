#pragma once
#include <cstdint>

#include "game_room/modes/couple_show/KXRoomLCNMSeat.h"
#include "game_room/modes/couple_show/LoveCount.h"
#include "platform/time/Loop.h"

namespace kx::room {

// Two guests side by side, and between them how much love they have received.
class KXRoomLCNMCoupleView {
 public:
  // The first couple stands out.
  enum Style : bool { Small, Large };
  KXRoomLCNMCoupleView(KXWolfRoomModeLCNMPresenter& mode, HostView& place, double seatWidth, Style style);

  KXRoomLCNMSeat& getLeftSeat() { return m_left; }
  KXRoomLCNMSeat& getRightSeat() { return m_right; }
  void updateTotalLoveNum(std::int64_t hearts);

 private:
  void buildEmblem(RoomContext& room, HostView& place);
  void showNumber();

  const Style m_style;
  KXRoomLCNMSeat m_left, m_right;
  Ref<HostImageView> m_level;
  Ref<HostLabel> m_number;
  LoveCount m_count;
  HostTimer m_ticks;
};

}  // namespace kx::room
