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

  const Value& all() const { return m_files; }                   // by id
  Record find(std::string_view id) { return m_files.part(id); }  // absent when there is no such room

  Value scriptFor(std::string_view id, int type) const;  // the file whose people play this game in the room
  // A room whose game has been changed has other people too.
  Value asItIsNow(std::string_view id) const;
  void remember(const Room& room);  // for the next visit

 private:
  void add(const Value& file, const Value& id);
  void complete(Record file) const;
  void describe(Record people, int unitsPerSecond) const;  // each is listed since so many minutes "ago"

  const Value m_people;
  const std::string m_person;
  const std::function<double()> m_unixTime;
  Record m_files = Value::map();
};

void addMissing(Record info, const Value& usual);
Value withoutPerson(const std::string& person, const Value& file);  // as if he wasn't there

}  // namespace kx::service
