/*
 * Passes events on to the dock of the top bar: whether to show the follow state, and the room's
 * grade, from a room event or a pushed message. The handlers use m_topInfo unchecked, so it must
 * be set before one of them runs.
 */
#include "game_room/parts/top_bar/KXWolfRoomCpnTopInfoPresenter.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/parts/top_bar/RoomInfoDock.h"

namespace kx::room {

void KXWolfRoomCpnTopInfoPresenter::listen() {
  EventBus& events = m_room.events();
  events.on<TopInfoShowFocus>(m_life, [this](const auto& focus) { m_topInfo->dock().needShowFocus(focus.shown); });
  events.on<RoomGrade>(m_life, [this](const RoomGrade& grade) { refreshGrades(grade.level, grade.text); });
  m_room.running.im->named.on("room_hierarchy_update", m_life,
                              [this](const Value& rise) { refreshGrades(asInt(rise["roomLevel"])); });
}

// The pushed message is handled without a text, so its reward goes on empty.
void KXWolfRoomCpnTopInfoPresenter::refreshGrades(int level, const std::string& message) {
  m_topInfo->dock().refreshGrades({.roomLevel = level, .roomReward = message});
}

}  // namespace kx::room
