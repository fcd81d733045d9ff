#pragma once
#include <deque>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// Shows which pet was caught with a ball. The server says it before the ball's own gift plays, so the cards wait for
// one.
class KXWolfRoomSuperPetHelp {
 public:
  explicit KXWolfRoomSuperPetHelp(RoomContext& room);

 private:
  void dealGiftQueue();
  void loadCardResult(const Value& pet) const;

  RoomContext& m_room;
  std::deque<Value> m_petQueue;
  Lifetime m_life;
};

}  // namespace kx::room
