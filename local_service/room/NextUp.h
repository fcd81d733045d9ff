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

// Chooses who comes up next in a show: people who haven't been there yet, and then those who were there longest ago.
// People with a partner come after all others, and never while the partner watches.
class NextUp {
 public:
  explicit NextUp(const GamePlace& place);

  // Somebody of this sex takes the seat, if it is free: the first who waits for one, or else a newcomer. With
  // `alsoFromTheRoom` people who are there without a seat come before newcomers.
  void call(Crowd& crowd, const Value& sex, SeatPlace seat, bool alsoFromTheRoom = false);
  // Somebody of this sex asks the host for a seat, if fewer people wait than seats are free.
  void queue(Crowd& crowd, const Value& sex, bool alsoFromTheRoom = false);

 private:
  bool belongsHere(std::string_view user, Room& room) const;
  std::string bring(Crowd& crowd, const Value& sex, bool alsoFromTheRoom);  // gives his id; "": nobody came

  const std::string m_person;
  std::vector<Value> m_people;  // the next one first
};

}  // namespace kx::service
