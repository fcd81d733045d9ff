#include "game_room/core/state/smallWindow.h"

#include <algorithm>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"

namespace kx::room {

// A phone with the newer window never falls back to the older one.
SmallWindow canSupportShowFloatWindow(const RoomContext& room) {
  if (!room.bridge().canSupportNewFloatWindow())
    return room.bridge().canSupportOldFloatWindow() ? SmallWindow::Older : SmallWindow::None;
  const GameType now = room.store().getGameMode();
  const Value allowed = room.store().switches.getQuitWinMode();
  const bool isAllowed =
      std::ranges::any_of(allowed.items(), [now](const Value& type) { return gameType(type) == now; });
  return isAllowed ? SmallWindow::Newer : SmallWindow::None;
}

}  // namespace kx::room
