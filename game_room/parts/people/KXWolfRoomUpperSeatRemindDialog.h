#pragma once
#include <memory>

#include "game_room/parts/slots.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;

// Offers, once on each phone, to tell the user's fans when he takes a seat.
class KXWolfRoomUpperSeatRemindDialog final : public UpperSeatReminder {
 public:
  explicit KXWolfRoomUpperSeatRemindDialog(RoomContext& room) : m_room(room) {}
  void show(HostView& parent) override;

 private:
  void switchOn();

  RoomContext& m_room;
  Owned<HostView> m_view;
};

}  // namespace kx::room
