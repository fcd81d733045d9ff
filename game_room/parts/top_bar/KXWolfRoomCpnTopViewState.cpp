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
  const KXWolfRoomMsgDataPool& store = m_room.store();
  const TopViewInfo& top = store.topViewInfo;
  TopBarLowerRow& lower = m_topInfo->lowerRow();
  const auto watch = [this](const Cell<Value>& cell, auto changed) {
    m_binder.watch([&cell] { return cell(); }, std::move(changed));
  };
  watch(top.showFollowArrow, [this](const Value& arrow) {
    if (arrow) m_topInfo->showFollowArrow();
  });
  watch(top.headlineEntrance, [&lower](const Value& entrance) { lower.refreshHeadlinesEntry(entrance); });
  watch(top.RomanticRoom, [&lower](const Value& pair) { lower.refreshRomanticTag(pair); });
  watch(store.wolfFamilyInfo.data, [this](const Value& family) { m_topInfo->refreshFamilySeat(family); });
}

}  // namespace kx::room
