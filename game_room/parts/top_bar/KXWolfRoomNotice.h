#pragma once
#include <string>

namespace kx::room {

class RoomContext;

// The room's notice, in a sheet from below. The server may put the rules of the platform in its place.
class KXWolfRoomNotice {
 public:
  explicit KXWolfRoomNotice(RoomContext& room) : m_room(room) {}
  void show(const std::string& given);  // empty: a word of welcome

 private:
  RoomContext& m_room;
};

}  // namespace kx::room
