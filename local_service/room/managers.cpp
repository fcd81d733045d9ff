/*
 * Keeps the lists of people in a room's settings, and for managers also their bare ids in the
 * room's info. changeManager updates both and then pushes the news, so whoever reads the room
 * after the push finds them in step.
 */
#include "local_service/room/managers.h"

#include <cstdint>

#include "local_service/room/Room.h"

namespace kx::service {

void changeList(Room& room, std::string_view list, const Value& user, bool isAdded, int unitsPerSecond) {
  Record people = room.rules().part("settings", Value::map()).part(list, Value::list());
  // Backwards, so that a removal doesn't shift the entries still to be checked. The old entry goes
  // in any case: adding somebody twice leaves one entry, with the new time.
  for (int i = people.size(); i-- > 0;) {
    if (sameId(people[i]["kanuid"], user["kanuid"])) people.removeAt(i);
  }
  if (!isAdded) return;
  // The cast drops parts of a second before the multiplication, so with 1000 units the times end
  // in 000.
  people.add(Value::map({{"kanuid", user["kanuid"]},
                         {"name", user["name"]},
                         {"avatar", user["avatar"]},
                         {"time", std::int64_t(room.unixTime()) * unitsPerSecond}}));
}

void changeManager(Room& room, const Value& user, bool isAppointed) {
  constexpr int ManagersChanged = 525;
  changeList(room, "managers", user, isAppointed, 1);
  Record ids = room.info().part("manager_lists", Value::list());
  for (int i = ids.size(); i-- > 0;) {
    if (sameId(ids[i], user["kanuid"])) ids.removeAt(i);
  }
  if (isAppointed) ids.add(user["kanuid"]);
  room.push(Value::map({{"eventid", ManagersChanged},
                        {"kanuid", user["kanuid"]},
                        {"name", user["name"]},
                        {"avatar", user["avatar"]},
                        {"time", std::int64_t(room.unixTime())},
                        {"status", int(isAppointed)}}));
}

}  // namespace kx::service
