#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "local_service/room/Seats.h"
#include "platform/values/Value.h"

namespace kx::service {

class Crowd;
class Room;
struct GamePlace;

// Who comes up next in a show: somebody whom the person has never met, in this room or another, or longest ago. Whoever
// belongs to somebody comes when all others have, and never before that one's eyes.
class NextUp {
 public:
  explicit NextUp(const GamePlace& place);

  // Somebody of this sex takes the seat, if it is free: whoever waits for one, then a newcomer, or first one of those
  // who are there and stand.
  void call(Crowd& crowd, const Value& sex, SeatPlace seat, bool alsoFromTheRoom = false) const;
  // Or asks the host for one, if not as many wait as seats are free.
  void queue(Crowd& crowd, const Value& sex, bool alsoFromTheRoom = false) const;

 private:
  bool belongsHere(std::string_view user, Room& room) const;
  std::string bring(Crowd& crowd, const Value& sex, bool alsoFromTheRoom) const;  // "": nobody

  const std::function<Value()> m_people;
  const std::function<void(std::string_view user)> m_met;
  const std::string m_person;
};

}  // namespace kx::service
