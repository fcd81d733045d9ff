#pragma once
#include "game_room/parts/slots.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {

class RoomContext;

// Celebrates a hunter's new level above the room.
class KXWolfRoomHunterLevelUpAnimation final : public HunterLevelAnimation {
 public:
  explicit KXWolfRoomHunterLevelUpAnimation(RoomContext& room) : m_room(room) {}
  void play(const Value& upgrade, std::function<void()> done) override;

 private:
  RoomContext& m_room;
  Lifetime m_life;
};

}  // namespace kx::room
