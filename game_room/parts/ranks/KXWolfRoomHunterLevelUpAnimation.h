#pragma once
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// Celebrates the last rise of a hunter's level above the room, once a game has shown how it came about.
class KXWolfRoomHunterLevelUpAnimation {
 public:
  explicit KXWolfRoomHunterLevelUpAnimation(RoomContext& room);

 private:
  void play();

  RoomContext& m_room;
  Value m_upgrade;  // none: shown already
  Lifetime m_life;
};

}  // namespace kx::room
