/*
 * Keeps the first entry of each id, in the order given.
 */
#include "game_hall/rooms/followed.h"

#include <set>
#include <string>

namespace kx::hall {

std::vector<Value> withoutRepeats(const Value& entries) {
  constexpr int Person = 1, Room = 2;
  // People and rooms share this set: person "5" followed by room 5 leaves only the person.
  std::set<std::string> seen;
  std::vector<Value> once;
  for (const Value& entry : entries.items()) {
    const int type = int(entry["type"].num());
    const std::string id = type == Person ? entry["kanuid"].text() : type == Room ? entry["roomid"].text() : "";
    if (!id.empty() && seen.insert(id).second) once.push_back(entry);
  }
  return once;
}

}  // namespace kx::hall
