#include "game_room/parts/top_bar/KXWolfRoomCpnTopViewState.h"

#include <utility>

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/parts/top_bar/RoomInfoDock.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"

namespace kx::room {

void KXWolfRoomCpnTopViewState::listen() {
  watchGrades();
  watchEntrances();
  m_room.host().events.on("wolf_followRoom", m_life, [this](const Value& message) {
    m_topInfo->dock().needShowFocus(payloadOf(message)["status"].num() == 0);
  });
}

// In this order: a new grade is shown before it is celebrated.
void KXWolfRoomCpnTopViewState::watchGrades() {
  const TopViewInfo& top = m_room.store().topViewInfo;
  RoomInfoDock& dock = m_topInfo->dock();
  m_binder.watch([&top] { return top.roomGrades(); }, [&dock](const auto& grades) { dock.refreshGrades(*grades); });
  m_binder.watch([&top] { return top.roomGrades()->levelInfo(); },
                 [&dock](const Value& level) { dock.refreshRoomLevelInfo(level, true); });
}

void KXWolfRoomCpnTopViewState::watchEntrances() {
  const TopViewInfo& top = m_room.store().topViewInfo;
  m_binder.watch([&top] { return top.showFollowArrow(); },
                 [this](const Value& arrow) {
                   if (arrow) m_topInfo->showFollowArrow();
                 });
  m_binder.watch([&top] { return top.RomanticRoom(); },
                 [this](const Value& pair) { m_topInfo->lowerRow().refreshRomanticTag(pair); });
}

}  // namespace kx::room
