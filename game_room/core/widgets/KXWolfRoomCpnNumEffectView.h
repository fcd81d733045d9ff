#pragma once
#include "platform/time/Lifetime.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;

// A number of gifts: "×12". What changes within a moment is drawn once, and beats like a heart.
class KXWolfRoomCpnNumEffectView : public Chained<KXWolfRoomCpnNumEffectView, HostLabel> {
 public:
  explicit KXWolfRoomCpnNumEffectView(RoomContext& room);
  void refreshNum(int number);  // 0 and less show nothing; what is too much ends in a plus

 private:
  void draw();

  RoomContext& m_room;
  int m_number = 0;
  bool m_isWaiting = false;
  Lifetime m_life;
};

}  // namespace kx::room
