#pragma once
#include "foundation/events/EventBus.h"
#include "foundation/page/PageParams.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomDoor.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomGotos.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {

// What each page with a room keeps, whether the room is large or for two.
class RoomVisit : public Page {
 public:
  RoomVisit(PageHost& page, const RoomSettings& settings) : m_room(page, settings) {}

  // From the server's welcome until the user leaves.
  bool isIn(const RoomId& room) const { return isInside() && m_room.store().getRoomId() == room; }
  bool isInside() const { return m_room.store().roomStatus == KX_WOLF_ROOM_STATUS::Init; }
  // It hears no more where its user wants to go, nor leads him anywhere.
  bool isOver() const {
    return m_room.store().roomStatus == KX_WOLF_ROOM_STATUS::Destroy && !m_room.store().gotos.isJumping;
  }

  // Another page that leads into a room is being made above this one.
  void getBack(const PageHost& link) const { m_room.events().post(LinkLeadsBack{PageParams(link)}); }  // to this room
  bool holdsBack(PageHost& next) const { return waitsAtDoor(m_room, next); }

 protected:
  RoomContext m_room;
};

}  // namespace kx::room
