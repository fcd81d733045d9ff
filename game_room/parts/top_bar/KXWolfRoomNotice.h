#pragma once
#include <string>

#include "game_room/parts/slots.h"

namespace kx::room {

class RoomContext;

// The room's notice, in a sheet from below. The server may put the rules of the platform in its place.
class KXWolfRoomNotice final : public RoomNotice {
 public:
  explicit KXWolfRoomNotice(RoomContext& room) : m_room(room) {}
  void show(const std::string& notice) override;

 private:
  RoomContext& m_room;
};

}  // namespace kx::room
