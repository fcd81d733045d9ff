#pragma once
#include <memory>
#include <vector>

#include "game_room/modes/KXWolfRoomModeBasePresenter.h"

namespace kx::room {

class KXWolfRoomFourVideoSeatItem;
class KXWolfRoomModeFourPresenter;

// The sides of a video seat, in points. Three in a row are `Small` wide and `Tall` high; beside a `Big` one the others
// are squares.
namespace FourVideo {
inline constexpr double Small = 118, Tall = 177, Big = 236;
}

// The seats of the video room: three by two, or one large and the others around it.
class KXWolfRoomFourVideoGamePresenter : public SeatStage {
 public:
  KXWolfRoomFourVideoGamePresenter(RoomContext& room, KXWolfRoomModeFourPresenter& mode, HostView& board);
  ~KXWolfRoomFourVideoGamePresenter() override;

  std::vector<KXModeCommonBaseHead*> heads() override;
  void updateUI() override;
  void updateShowModeType(bool isJoin);  // as the pool says now; while one joins, cameras stay in sight
  HostView& getSeatItemVideoView(int position) const;

 private:
  KXWolfRoomModeFourPresenter& m_mode;
  std::vector<std::unique_ptr<KXWolfRoomFourVideoSeatItem>> m_seats;  // in the order of the pool
};

}  // namespace kx::room
