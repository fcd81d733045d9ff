#pragma once
#include <cstdint>
#include <set>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx::room {

class KXWolfRoomSoundManager;
class RoomContext;

// Whose videos a game wants to show, and where. The engine gets each place a moment later, when layout has run.
class SeatVideos {
 public:
  SeatVideos(RoomContext& room, KXWolfRoomSoundManager& sound) : m_room(room), m_sound(sound) {}
  void show(std::int64_t uid, HostView& place, double radius);
  void hide(std::int64_t uid);

 private:
  RoomContext& m_room;
  KXWolfRoomSoundManager& m_sound;
  std::set<std::int64_t> m_wanted;
  Lifetime m_life;
};

}  // namespace kx::room
