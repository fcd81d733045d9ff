#pragma once
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// The board from which the host plays a short sound to everybody in the room. A tap chooses one and closes it.
class KXWolfRoomCpnSoundEffect {
 public:
  KXWolfRoomCpnSoundEffect(RoomContext& room, HostView& layer);

 private:
  void show();
  void addTile(HostView& sheet, int sound, double left);

  RoomContext& m_room;
  const Ref<HostView> m_layer;
  Owned<HostView> m_board;
  Lifetime m_life;
};

}  // namespace kx::room
