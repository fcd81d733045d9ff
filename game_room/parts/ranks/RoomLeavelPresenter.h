#pragma once
#include "game_room/parts/slots.h"

namespace kx::room {

class RoomContext;

// The card of a room with a grade: how far it has come this week, and who runs it.
class RoomLeavelPresenter final : public RoomLevelSheet {
 public:
  explicit RoomLeavelPresenter(RoomContext& room) : m_room(room) {}
  void show() override;

 private:
  RoomContext& m_room;
};

}  // namespace kx::room
