#pragma once
#include <optional>

#include "foundation/debug/DebugLogList.h"
#include "foundation/debug/DebugView.h"

namespace kx::room {

class RoomContext;

// The debug panel of the room's pages. Whoever shows a page holds one: on pages under development the entrance appears
// two seconds later, on all others nothing does.
class RoomDebugView {
 public:
  explicit RoomDebugView(RoomContext& room);

 private:
  RoomContext& m_room;
  std::optional<DebugLogList> m_lists;
  std::optional<DebugView> m_view;
  Lifetime m_life;
};

// Forgets what the user has seen and chosen in the game, as after a first start.
void clearPreferences(RoomContext& room);

}  // namespace kx::room
