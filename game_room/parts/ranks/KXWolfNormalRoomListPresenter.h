#pragma once
#include "foundation/sheet/PopoverContainerView.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// The rooms with most people in them: of this hour, day and week, with the place of this room below.
class KXWolfNormalRoomListPresenter {
 public:
  explicit KXWolfNormalRoomListPresenter(RoomContext& room) : m_room(room) {}
  void show();

 private:
  RoomContext& m_room;
  Owned<PopoverContainerView> m_sheet;  // the latest
};

}  // namespace kx::room
