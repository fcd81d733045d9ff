#pragma once
#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;

// Effects that the server describes to the phone's own player. Each has a view of its own, which goes at its end.
class KXWolfRoomVideoEffectPresenter {
 public:
  explicit KXWolfRoomVideoEffectPresenter(RoomContext& room);

 private:
  Lifetime m_life;
};

}  // namespace kx::room
