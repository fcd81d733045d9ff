#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "local_service/room/Seats.h"
#include "platform/values/Value.h"

namespace kx::service {

class Crowd;
class Room;
struct GamePlace;

// Who comes up next in a show: whoever hasn't been there yet, or longest ago. Whoever belongs to somebody comes when
// all others have, and never before that one's eyes.
class NextUp {
 public:
  explicit NextUp(const GamePlace& place);

  // Somebody of this sex takes the seat, if it is free: whoever waits for one, then a newcomer, or first one of those
  // who are there and stand.
  void call(Crowd& crowd, const Value& sex, SeatPlace seat, bool alsoFromTheRoom = false);
  // Or asks the host for one, if not as many wait as seats are free.
  void queue(Crowd& crowd, const Value& sex, bool alsoFromTheRoom = false);

 private:
  bool belongsHere(std::string_view user, Room& room) const;
  std::string bring(Crowd& crowd, const Value& sex, bool alsoFromTheRoom);  // "": nobody

  const std::string m_person;
  std::vector<Value> m_people;  // the next one first
};

}  // namespace kx::service
