#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// Who takes whose place. The person has met people in rooms where the evening goes on without him; nobody of them is
// anywhere else until it ends.
class StandIns {
 public:
  // `rooms` are the files of all rooms, and `people` all that there are, by id. `goingOn` gives the rooms with such an
  // evening.
  StandIns(const Value& rooms, const Record& people, std::function<std::vector<const Room*>()> goingOn);

  // All people, by the names that a room's file has for them. Who is out has somebody else in his place; when nobody is
  // left for it, he has come along.
  Record castFor(const Value& file) const;
  // People who have no room of their own to look after. Those who are out come last.
  Value wanderers(const Room* here = nullptr) const;
  bool isElsewhere(std::string_view user, const Room& here) const;  // and can't come

 private:
  bool isOut(std::string_view user, const Room* here = nullptr) const;

  const Value m_rooms;
  const Record m_people;
  const std::function<std::vector<const Room*>()> m_goingOn;
};

}  // namespace kx::service
