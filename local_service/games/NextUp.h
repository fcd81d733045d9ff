#pragma once
#include <string>
#include <string_view>

#include "local_service/room/Seats.h"
#include "platform/values/Value.h"

namespace kx::service {

class Crowd;
struct GamePlace;

// Who comes up next in a show: whoever has been there, or in its room, comes again when all others have.
class NextUp {
 public:
  explicit NextUp(const GamePlace& place);

  // Somebody of this sex takes the seat, if it is free: a newcomer, or first one of those who are there and stand.
  void call(Crowd& crowd, const Value& sex, SeatPlace seat, bool alsoFromTheRoom = false);
  void putLast(std::string_view user);

 private:
  Record m_people;  // by id
};

}  // namespace kx::service
