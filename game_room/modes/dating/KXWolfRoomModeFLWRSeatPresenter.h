#pragma once
#include <memory>
#include <vector>

#include "foundation/widgets/SeatAnimation.h"
#include "game_room/modes/SeatBoard.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRSeat.h"
#include "platform/views/HostCanvasView.h"

namespace kx::room {

// The target in the centre, and his guests around him in a U. Lines join him with those he loves; once his choice is
// known, his heart beats along the line to the chosen one.
class KXWolfRoomModeFLWRSeatPresenter : public SeatBoard<KXWolfRoomModeFLWRSeat, KXModeFLWRGameGuestMode> {
 public:
  KXWolfRoomModeFLWRSeatPresenter(KXWolfRoomModeFLWRPresenter& mode, HostView& board);

  void updateUI() override;
  Rect placeOf(int position) const { return at(position).headView().frameInWindow(); }

 private:
  void drawLines(Painter& painter) const;
  void beat(int position);  // from the beginning; 0: along no line

  PageHost& m_page;
  KXWolfRoomModeFLWRPresenter& m_mode;
  Ref<HostCanvasView> m_lines;
  std::vector<std::unique_ptr<SeatAnimation>> m_hearts;  // one on each line
};

}  // namespace kx::room
