#pragma once
#include <memory>

#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Offers, once on each phone, to tell the user's fans when he takes a seat.
class KXWolfRoomUpperSeatRemindDialog {
 public:
  explicit KXWolfRoomUpperSeatRemindDialog(RoomContext& room) : m_room(room) {}
  void show(HostView& parent);

 private:
  void switchOn();

  RoomContext& m_room;
  Owned<HostView> m_view;
};

}  // namespace kx::room
