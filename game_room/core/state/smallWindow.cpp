#include "game_room/core/state/smallWindow.h"

#include <algorithm>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"

namespace kx::room {

// A phone with the newer window never falls back to the older one. Nobody plays the werewolf or the undercover from
// a window, so these rooms are always left in full.
SmallWindow canSupportShowFloatWindow(const RoomContext& room) {
  const GameType now = room.store().getGameMode();
  if (gameMode(now).is(GameMode::Werewolf | GameMode::Undercover)) return SmallWindow::None;
  if (!room.bridge().canSupportNewFloatWindow())
    return room.bridge().canSupportOldFloatWindow() ? SmallWindow::Older : SmallWindow::None;
  const Value allowed = room.store().switches.getQuitWinMode();
  const bool isAllowed =
      std::ranges::any_of(allowed.items(), [now](const Value& type) { return gameType(type) == now; });
  return isAllowed ? SmallWindow::Newer : SmallWindow::None;
}

}  // namespace kx::room
