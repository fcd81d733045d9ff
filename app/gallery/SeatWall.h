#pragma once
#include <memory>

#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/modes/KXWolfRoomModeBasePresenter.h"
#include "game_room/modes/ModeServices.h"

namespace kx::gallery {

// The seats of a talk room, with everything that can show on them, as each kind of viewer has them.
class SeatWall {
 public:
  SeatWall(HostView& in, PageHost& page);
  ~SeatWall();

 private:
  void addBoard(HostView& in);
  void addViewers(HostView& column);
  void addEffects(HostView& column);
  void speak();

  const room::RoomSettings m_settings;
  room::RoomContext m_room;
  room::ModeServices m_services;
  std::unique_ptr<room::KXWolfRoomModeBasePresenter> m_mode;
  Lifetime m_life;
};

}  // namespace kx::gallery
