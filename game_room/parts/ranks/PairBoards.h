#pragma once
#include <cstdint>

namespace kx::room {

class RoomContext;

// Who belongs together, in rank order: hunters with whom they have caught in an auction, or couples. Each board has the
// best of all time and of today, and the own pair below.
class PairBoards {
 public:
  enum Kind : std::uint8_t { Hunters, Couples };
  PairBoards(RoomContext& room, Kind kind) : m_room(room), m_kind(kind) {}
  void show(int tab);  // from 1

 private:
  RoomContext& m_room;
  const Kind m_kind;
};

}  // namespace kx::room
