/*
 * Picks the next person for a show. call fills a given seat, first from the common queue and then
 * by bring, while queue only has somebody apply. bring takes the first who fits in the order that
 * m_people gives, and reports him to m_met once he is in the room.
 */
#include "local_service/games/NextUp.h"

#include <algorithm>
#include <vector>

#include "local_service/games/Game.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Crowd.h"
#include "local_service/room/Room.h"

namespace kx::service {

NextUp::NextUp(const GamePlace& place) : m_people(place.people), m_met(place.met), m_person(place.person) {}

void NextUp::call(Crowd& crowd, const Value& sex, SeatPlace seat, bool alsoFromTheRoom) const {
  Room& room = crowd.room();
  if (!room.seats().free(seat)) return;
  for (const Value& user : Value(room.queue().list(MicQueue::Common)).items()) {
    // The person may be waiting here too and is passed over: this never seats him.
    if (user["sex"] == sex && !sameId(user["kanuid"], m_person)) return void(room.sit(user["kanuid"].text(), seat));
  }
  room.sit(bring(crowd, sex, alsoFromTheRoom), seat);
}

void NextUp::queue(Crowd& crowd, const Value& sex, bool alsoFromTheRoom) const {
  Room& room = crowd.room();
  const int flag = room.seats().gameFlag();
  // Counts free seats less those who wait: with two waiting and three seats free one is missing.
  // Just one applies per call, however many are missing.
  int missing = -room.queue().list(MicQueue::Common).size();
  for (int seat = 1; room.seats().exists({flag, seat}); ++seat) missing += int(!room.seats().at({flag, seat}));
  if (missing > 0) room.apply(bring(crowd, sex, alsoFromTheRoom), 0);
}

// To the person, or to somebody on stage: he would court a third one before their eyes.
bool NextUp::belongsHere(std::string_view user, Room& room) const {
  const std::vector<std::string> loves = room.bonds().lovesOf(user).keys();
  return std::ranges::any_of(loves, [&](const std::string& id) { return id == m_person || room.seats().placeOf(id); });
}

std::string NextUp::bring(Crowd& crowd, const Value& sex, bool alsoFromTheRoom) const {
  Room& room = crowd.room();
  const Value people = m_people();
  // The flag sets only which group is tried first. The other one follows, so without it somebody
  // already in the room can still be chosen when no newcomer fits.
  for (const bool isHere : {alsoFromTheRoom, !alsoFromTheRoom}) {
    for (const auto& [id, user] : people.entries()) {
      const bool isBusy = room.seats().placeOf(id) || room.queue().find(id) || belongsHere(id, room);
      if (user["sex"] != sex || bool(room.find(id)) != isHere || isBusy) continue;
      crowd.letIn(user);
      // Whoever isn't in the room after letIn is skipped and not reported as met, and the next one
      // is tried.
      if (!room.find(id)) continue;
      m_met(id);
      return std::string(id);
    }
  }
  return "";
}

}  // namespace kx::service
