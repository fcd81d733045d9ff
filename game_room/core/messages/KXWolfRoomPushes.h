#pragma once
#include <memory>

#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;
struct PushedRoom;

// What the room does when its server pushes an event of the room's own range. Components have heard of the push
// already, as `IMPushMessage`.
class KXWolfRoomPushes {
 public:
  explicit KXWolfRoomPushes(RoomContext& room);
  ~KXWolfRoomPushes();

  // False: the room itself has nothing to do for this event.
  bool handle(int eventId, const Value& push);

 private:
  std::unique_ptr<PushedRoom> m_room;
};

}  // namespace kx::room
