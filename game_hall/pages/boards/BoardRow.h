#pragma once
#include <optional>

#include "foundation/ranks/RankedRoomRow.h"
#include "foundation/ranks/RankedUserRow.h"
#include "game_hall/pages/boards/Board.h"

namespace kx {
class LastTap;
}

namespace kx::hall {

// A place on a board. On boards of the past the first three have medals, and a title parts them from the others.
class BoardRow {
 public:
  BoardRow(HostView& cell, const HallContext& hall, const Board& board, Period period);
  void show(const Value& entry, int place);  // from 1

 private:
  LastTap& m_lastTap;
  const Board& m_board;
  const Period m_period;
  Ref<HostLabel> m_title;
  Ref<HostView> m_body;
  std::optional<RankedRoomRow> m_room;
  std::optional<RankedUserRow> m_user;
};

}  // namespace kx::hall
