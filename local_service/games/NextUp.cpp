#include "local_service/games/NextUp.h"

#include "local_service/games/Game.h"
#include "local_service/room/Crowd.h"
#include "local_service/room/Room.h"

namespace kx::service {

NextUp::NextUp(const GamePlace& place) : m_people(place.people.copy()) {}

void NextUp::call(Crowd& crowd, const Value& sex, SeatPlace seat, bool alsoFromTheRoom) {
  Room& room = crowd.room();
  if (!room.seats().free(seat)) return;
  for (const bool isHere : {true, false}) {
    if (isHere && !alsoFromTheRoom) continue;
    for (const std::string& id : m_people.keys()) {
      if (m_people[id]["sex"] != sex || bool(room.find(id)) != isHere || room.seats().placeOf(id)) continue;
      crowd.letIn(m_people[id]);
      if (room.sit(id, seat)) return putLast(id);
    }
  }
}

void NextUp::putLast(std::string_view user) {
  if (const Value person = m_people[user]) m_people.remove(user).set(user, person);
}

}  // namespace kx::service
