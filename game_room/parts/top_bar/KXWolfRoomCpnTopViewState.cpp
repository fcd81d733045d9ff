#include "game_room/parts/top_bar/KXWolfRoomCpnTopViewState.h"

#include <utility>

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/parts/top_bar/RoomInfoDock.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"

namespace kx::room {

void KXWolfRoomCpnTopViewState::listen() {
  watchRoom();
  watchEntrances();
  m_room.host().events.on("wolf_followRoom", m_life, [this](const Value& message) {
    m_topInfo->dock().needShowFocus(payloadOf(message)["status"].num() == 0);
  });
}

// In this order: a new grade is shown before it is celebrated.
void KXWolfRoomCpnTopViewState::watchRoom() {
  const TopViewInfo& top = m_room.store().topViewInfo;
  RoomInfoDock& dock = m_topInfo->dock();
  m_binder.watch([&top] { return top.data(); }, [this](const auto& info) { m_topInfo->infoForIniting(*info); });
  m_binder.watch([&top] { return std::pair(top.data()->show_roomid(), top.data()->is_good()); },
                 [&dock](const auto& id) { dock.updateRoomId(id.first, id.second); });
  m_binder.watch([&top] { return top.data()->online_num(); },
                 [this](int count) { m_topInfo->refreshOnlineNum(count); });
  m_binder.watch([&top] { return top.roomGrades(); }, [&dock](const auto& grades) { dock.refreshGrades(*grades); });
  m_binder.watch([&top] { return top.roomGrades()->levelInfo(); },
                 [&dock](const Value& level) { dock.refreshRoomLevelInfo(level, true); });
  m_binder.watch([&top] { return top.data()->hot_num(); }, [&dock](std::int64_t hot) { dock.updateHotNumber(hot); });
  m_binder.watch([&top] { return top.data()->favorite(); },
                 [&dock](int followed) { dock.needShowFocus(followed == 0); });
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
  watch(top.flow_card, [this](const Value& card) { flowCardChanged(card); });
  watch(top.RomanticRoom, [&lower](const Value& pair) { lower.refreshRomanticTag(pair); });
  watch(top.controlSwitch, [this](const Value& control) { controlSwitched(control); });
  watch(top.rank_data, [&lower](const Value& rank) { lower.refreshRoomRank(rank); });
  watch(top.rank_list, [this](const Value& people) { m_topInfo->refreshTop20(people); });
  watch(store.wolfFamilyInfo.data, [this](const Value& family) { m_topInfo->refreshFamilySeat(family); });
}

}  // namespace kx::room
