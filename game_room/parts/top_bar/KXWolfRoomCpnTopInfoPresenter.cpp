#include "game_room/parts/top_bar/KXWolfRoomCpnTopInfoPresenter.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/parts/top_bar/RoomInfoDock.h"

namespace kx::room {

void KXWolfRoomCpnTopInfoPresenter::listen() {
  EventBus& events = m_room.events();
  events.on<IMPushMessage>(m_life, [this](const IMPushMessage& message) {
    if (message.push) pushed(MessageID(message.eventId), message.push);
  });
  events.on<TopInfoShowFocus>(m_life, [this](const auto& focus) { m_topInfo->dock().needShowFocus(focus.shown); });
  events.on<TopInfoShowFollowArrow>(m_life, [this](const auto&) { m_topInfo->showFollowArrow(); });
  events.on<UpdateRomanticUIInRoom>(m_life,
                                    [this](const auto& pair) { m_topInfo->lowerRow().refreshRomanticTag(pair.look); });
  events.on<RoomGrade>(m_life, [this](const RoomGrade& grade) { refreshGrades(grade.level, grade.text); });
  m_room.running.im->named.on("room_hierarchy_update", m_life,
                              [this](const Value& rise) { refreshGrades(asInt(rise["roomLevel"])); });
}

void KXWolfRoomCpnTopInfoPresenter::refreshGrades(int level, const std::string& message) {
  m_topInfo->dock().refreshGrades(RoomGrades(Value::map({{"roomLevel", level}, {"roomReward", message}})));
}

void KXWolfRoomCpnTopInfoPresenter::pushed(MessageID id, const Value& push) {
  using enum MessageID;
  KXWolfRoomMsgDataPool& store = m_room.store();
  TopBarLowerRow& lower = m_topInfo->lowerRow();
  switch (id) {
    case KX_WOLF_ROOM_UPDATE_ROOM_INFO_EVENTID: return roomInfoChanged(push);
    case KX_WOLF_ROOM_ENTER_ROOM_EVENTID:
    case KX_WOLF_ROOM_LEAVE_ROOM_EVENTID:
      store.setOnlineNum(push["onlineNum"]);
      return m_topInfo->refreshOnlineNum(asInt(push["onlineNum"]));
    case KX_WOLF_ROOM_SYNC_TOP20_EVENTID: return m_topInfo->refreshTop20(push["onlineTop20"]);
    case KX_WOLF_ROOM_RANK_HOTNUM_UPDATE_EVENTID: return lower.refreshRoomRank(push);
    case KX_WOLF_ROOM_RANK_HOTNUM_TEXT_EVENTID:
      if (const Value heat = asNumber(push["heatValue"])) {
        store.setRoomHotNum(heat);
        m_topInfo->dock().updateHotNumber(heat.whole());
      }
      return;
    case KX_WOLF_ROOM_SYNC_CONTROL_STATUS_EVENTID: return controlSwitched(push);
    case KX_WOLF_ROOM_FLOW_CARD_STATUS_EVENTID: return flowCardChanged(push);
    case KX_WOLF_ROOM_FAMILY_SYNC_SEAT_INFO_EVENTID: return m_topInfo->refreshFamilySeat(push);
    case KX_WOLF_ROOM_HEADLINES_EVENTID: return lower.refreshHeadlinesEntry(push["headlineEntrance"]);
    default: return;
  }
}

void KXWolfRoomCpnTopInfoPresenter::roomInfoChanged(const Value& push) {
  KXWolfRoomMsgDataPool& store = m_room.store();
  if (const Value notice = push["notice"]) store.setRoomNotice(notice);
  if (const Value name = push["name"]) store.setRoomName(name);
  if (const std::string id = push["show_cid"].text(); !id.empty() && id != "nil") store.setRoomShowRoomId(id);
  if (const Value good = asNumber(push["good"])) store.setIsGoodNum(good);
  m_topInfo->infoForIniting(TopBarData(store.getRoomInfo()));
}

}  // namespace kx::room
