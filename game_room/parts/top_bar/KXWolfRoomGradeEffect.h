#pragma once
#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;

// Celebrates when the room rises in its grade.
class KXWolfRoomGradeEffect {
 public:
  explicit KXWolfRoomGradeEffect(RoomContext& room);

 private:
  Lifetime m_life;
};

}  // namespace kx::room
