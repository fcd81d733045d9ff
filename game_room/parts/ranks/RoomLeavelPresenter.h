#pragma once

namespace kx::room {

class RoomContext;

// The card of a room with a grade: how far it has come this week, and who runs it.
class RoomLeavelPresenter {
 public:
  explicit RoomLeavelPresenter(RoomContext& room) : m_room(room) {}
  void show();

 private:
  RoomContext& m_room;
};

}  // namespace kx::room
