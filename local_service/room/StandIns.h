#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// Who takes whose place. Whoever has been met in one room isn't somebody else in the next: his part there goes to
// somebody whom the person has never met, or longest ago. In the room where he has met him he finds him again.
class StandIns {
 public:
  // Somebody is still in a room that the person has left, or comes back there in a moment. `here` doesn't count.
  using IsOut = std::function<bool(std::string_view user, const Room* here)>;
  // He belongs to somebody, and in this game one looks for somebody.
  using IsTaken = std::function<bool(std::string_view user, const Value& game)>;
  // `rooms` are the files of all rooms, `people` all that there are, by id, and `person` who has the phone.
  StandIns(const Value& rooms, const Record& people, std::string person, IsOut isOut, IsTaken isTaken);

  // All people, by the names that a room's file has for them, also when it is played `here` in another room. When
  // nobody is left for a part, he has come along.
  Record castFor(const Value& file, const Room* here = nullptr);
  // Who is in a room that nobody has looked into yet, by id; absent for strangers.
  Value expectedIn(const Value& file) const;
  // People who look after no room, neither their own nor the person's, those first whom the person hasn't met for
  // longest. Those who are out come last, and before them those who are taken.
  Value wanderers(const Room* here = nullptr) const;
  bool isElsewhere(std::string_view user, const Room& here) const;  // and can't come
  bool hasPart(std::string_view user, const Room& here) const;
  bool isStranger(std::string_view user, const Room& here) const;  // new to the person, and without a part here

  void met(std::string_view user, const std::string& room, double when);

 private:
  struct Meeting {
    std::string room;
    double when = 0;
  };
  using Cast = std::map<std::string, std::string, std::less<>>;  // who plays whom, by their ids
  bool canPlay(std::string_view user, const Value& info, const Room* here) const;
  double lastMet(std::string_view user) const;                              // when; before all time if never
  double metElsewhere(std::string_view user, std::string_view room) const;  // never if it was in this room
  std::string regular(std::string_view part, const Value& info, const Room* here = nullptr) const;
  bool canReplace(std::string_view user, std::string_view part, const Value& rules) const;
  std::string take(std::vector<std::string>& free, const std::string& part, const Value& file, const Room* here) const;

  const Value m_rooms;
  const Record m_people;
  const std::string m_person;
  const IsOut m_isOut;
  const IsTaken m_isTaken;
  std::map<std::string, Meeting, std::less<>> m_met;  // the last one with each
  std::map<std::string, Cast, std::less<>> m_casts;   // by room
};

}  // namespace kx::service
