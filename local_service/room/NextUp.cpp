/*
 * Fills a show's seats and queue from one list of people that is kept in order of turn. call()
 * looks into the queue first and otherwise lets bring() fetch somebody, while queue() has the one
 * fetched apply. bring() moves whoever it takes to the end of the list, so turns go round.
 */
#include "local_service/room/NextUp.h"

#include <algorithm>
#include <vector>

#include "local_service/room/Bonds.h"
#include "local_service/room/Crowd.h"
#include "local_service/room/Game.h"
#include "local_service/room/Room.h"

namespace kx::service {

NextUp::NextUp(const GamePlace& place) : m_person(place.person) {
  for (const auto& [id, user] : place.people().entries()) m_people.push_back(user);
  // Who is neither here nor taken goes to the front; within both halves the order stays.
  std::ranges::stable_partition(m_people, [&room = place.room](const Value& user) {
    return !room.find(user["kanuid"].text()) && !room.bonds().isTaken(user["kanuid"].text());
  });
}

void NextUp::call(Crowd& crowd, const Value& sex, SeatPlace seat, bool alsoFromTheRoom) {
  Room& room = crowd.room();
  if (!room.seats().free(seat)) return;
  for (const Value& user : Value(room.queue().list(MicQueue::Common)).items()) {
    if (user["sex"] == sex && !sameId(user["kanuid"], m_person)) return void(room.sit(user["kanuid"].text(), seat));
  }
  room.sit(bring(crowd, sex, alsoFromTheRoom), seat);
}

void NextUp::queue(Crowd& crowd, const Value& sex, bool alsoFromTheRoom) {
  Room& room = crowd.room();
  const int flag = room.seats().gameFlag();
  // Counts from minus those waiting up by each empty seat: 2 waiting and 3 empty seats give 1, so
  // one more person applies. A call adds one at most.
  int missing = -room.queue().list(MicQueue::Common).size();
  for (int seat = 1; room.seats().exists({flag, seat}); ++seat) missing += int(!room.seats().at({flag, seat}));
  if (missing > 0) room.apply(bring(crowd, sex, alsoFromTheRoom), 0);
}

// To the person, or to somebody on stage: he would court a third one before their eyes.
bool NextUp::belongsHere(std::string_view user, Room& room) const {
  const std::vector<std::string> loves = room.bonds().lovesOf(user).keys();
  return std::ranges::any_of(loves, [&](const std::string& id) { return id == m_person || room.seats().placeOf(id); });
}

std::string NextUp::bring(Crowd& crowd, const Value& sex, bool alsoFromTheRoom) {
  Room& room = crowd.room();
  // Two passes: the preferred group first, then the other, so the flag sets the order and shuts
  // nobody out.
  for (const bool isHere : {alsoFromTheRoom, !alsoFromTheRoom}) {
    for (auto next = m_people.begin(); next != m_people.end(); ++next) {
      const Value user = *next;
      const std::string id = user["kanuid"].text();
      const bool isBusy = room.seats().placeOf(id) || room.queue().find(id) || belongsHere(id, room);
      if (user["sex"] != sex || bool(room.find(id)) != isHere || isBusy) continue;
      crowd.letIn(user);
      // The room may have turned him away; then the next one is tried, and he keeps his turn.
      if (!room.find(id)) continue;
      // With A, B, C and B taken, the list becomes A, C, B.
      std::rotate(next, next + 1, m_people.end());
      return id;
    }
  }
  return "";
}

}  // namespace kx::service
