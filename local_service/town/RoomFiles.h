#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// What the files of all rooms say, and what people have chosen for these rooms since.
class RoomFiles {
 public:
  // `people` are all that there are, by id, and `person` has the phone.
  RoomFiles(const std::string& folder, const Value& people, std::string person, std::function<double()> unixTime);

  const Value& all() const { return m_files; }                   // the files of all rooms, by id
  Record find(std::string_view id) { return m_files.part(id); }  // absent when there is no such room

  Value scriptFor(std::string_view id, int type) const;  // the file whose people play this game in the room
  // A room whose game has been changed has other people too.
  Value asItIsNow(std::string_view id) const;
  void remember(const Room& room);  // keeps for the next visit what people have chosen

 private:
  void add(const Value& file, const Value& id);
  void complete(Record file) const;
  void describe(Record people, int unitsPerSecond) const;  // completes a list of people with names, pictures and times

  const Value m_people;
  const std::string m_person;
  const std::function<double()> m_unixTime;
  Record m_files = Value::map();
};

// Adds to the info what only the usual one has.
void addMissing(Record info, const Value& usual);
Value withoutPerson(const std::string& person, const Value& file);  // the file as if he wasn't there

}  // namespace kx::service
