#pragma once
#include <memory>

#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;
struct PushedRoom;

// What happens in the room, whatever its game, when the server pushes an event: a row for each in the table.
class KXWolfRoomPushes {
 public:
  explicit KXWolfRoomPushes(RoomContext& room);
  ~KXWolfRoomPushes();

  // False: the room knows no such event.
  bool handle(int eventId, const Value& packet);

 private:
  std::unique_ptr<PushedRoom> m_room;
};

}  // namespace kx::room
