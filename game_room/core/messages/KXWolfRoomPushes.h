#pragma once
#include <memory>

#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;
struct PushedRoom;

// Handles the events that the server pushes in every game: the table has a row for each.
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
