#pragma once
#include "game_room/modes/SeatBoard.h"
#include "game_room/modes/four_guests/KXWolfRoomFourVideoSeatItem.h"

namespace kx::room {

// The sides of a video seat, in points. Three in a row are `Small` wide and `Tall` high; beside a `Big` one the others
// are squares.
namespace FourVideo {
inline constexpr double Small = 118, Tall = 177, Big = 236;
}

// The seats of the video room: three by two, or one large and the others around it.
class KXWolfRoomFourVideoGamePresenter
    : public SeatBoard<KXWolfRoomFourVideoSeatItem, KXWolfRoomModeFourMediaGuestModel> {
 public:
  KXWolfRoomFourVideoGamePresenter(KXWolfRoomModeFourPresenter& mode, HostView& board);
  void updateShowModeType(bool isJoin);  // as the pool says now; while one joins, cameras stay in sight
  HostView& getSeatItemVideoView(int position) const;

 private:
  KXWolfRoomModeFourPresenter& m_mode;
};

}  // namespace kx::room
