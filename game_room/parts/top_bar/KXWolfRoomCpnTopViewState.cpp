/*
 * Feeds the top bar's dock from two sources: the host's follow event, which shows the follow
 * button for status 0 and hides it otherwise, and the room's store, whose grades and level info
 * are watched through the binder.
 */
#include "game_room/parts/top_bar/KXWolfRoomCpnTopViewState.h"

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/parts/top_bar/RoomInfoDock.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"

namespace kx::room {

void KXWolfRoomCpnTopViewState::listen() {
  watchGrades();
  m_room.host().events.on("wolf_followRoom", m_life, [this](const Value& message) {
    m_topInfo->dock().needShowFocus(payloadOf(message)["status"].num() == 0);
  });
}

// In this order: a new grade is shown before it is celebrated.
void KXWolfRoomCpnTopViewState::watchGrades() {
  const KXWolfRoomMsgDataPool& store = m_room.store();
  RoomInfoDock& dock = m_topInfo->dock();
  m_binder.watch([&store] { return store.getRoomGrades(); },
                 [&dock](const RoomGrades& grades) { dock.refreshGrades(grades); });
  // True lets the dock play the level's effect; refreshGrades comes to the same method with false.
  m_binder.watch([&store] { return store.getLevelInfo(); },
                 [&dock](const Value& level) { dock.refreshRoomLevelInfo(level, true); });
}

}  // namespace kx::room
