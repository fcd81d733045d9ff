#pragma once
#include <functional>

#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"

namespace kx::room {

class RoomContext;

// Who has received most in the running game.
class KXRoomLCNMmvpSeat {
 public:
  KXRoomLCNMmvpSeat(RoomContext& room, HostView& parent, std::function<void(const Value& mvp)> clicked);
  void changeMVP(const Value& mvp);  // without a picture: nobody yet

 private:
  RoomContext& m_room;
  const std::function<void(const Value&)> m_clicked;
  const Ref<HostView> m_seat;
  Ref<HostImageView> m_head;
};

}  // namespace kx::room
