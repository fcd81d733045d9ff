/*
 * Dresses a person in looks and takes timed ones off again. The fields of a look decide where it
 * goes: "gift" into what is kept of him, "big_card_pic" onto his card, "type" among his
 * privileges; one look can go to several places. Lent cars pass through the same putOn, and their
 * "until" is what giveBackCar later goes by.
 */
#include "local_service/hall/looks.h"

#include <algorithm>

#include "local_service/Operation.h"
#include "local_service/room/Room.h"
#include "local_service/room/Rooms.h"

namespace kx::service {

void putOn(Record kept, Record person, const Value& look) {
  constexpr int HeadFrame = 15;
  if (look.has("gift")) kept.part("gift_skins").set(look["gift"].text(), look);
  if (look.has("big_card_pic"))
    person.part("card", Value::map()).part("nobility_infos", Value::map()).set("card_skin", look);
  if (!look.has("type")) return;
  Record worn = Value::list();
  for (const Value& other : person["privileges"].items()) {
    // One look of each type is worn: the old one of this type is left out, and the new one is
    // added after the loop.
    if (!sameId(other["type"], look["type"])) worn.add(other);
  }
  person.set("privileges", worn.add(look));
  if (look["type"].whole() == HeadFrame) person.set("headFrame", look);
}

void putOn(const Request& request, const Value& look) {
  putOn(request.kept, request.person, look);
  Room* const room = request.rooms.visitedBy(request.me());
  if (room && look.has("type")) room->showLook(request.person, look);
}

void lendCar(const Request& request, double seconds) {
  constexpr int Car = 4;
  double until = request.rooms.unixTime();
  for (const Value& look : request.person["privileges"].items()) {
    if (look["type"].whole() != Car) continue;
    // A car without an end is not a timed one, so nothing is lent on top of it.
    if (!look.has("until")) return;
    // Lent time adds up: with 100 seconds left, 60 more end 160 seconds from now. An end already
    // past counts as now.
    until = std::max(until, look["until"].num());
  }
  putOn(request, Value::map({{"type", Car}, {"small_source_pic", "sports_car"}, {"until", until + seconds}}));
}

void giveBackCar(Record person, double now) {
  Record left = Value::list();
  for (const Value& look : person["privileges"].items()) {
    if (!look.has("until") || look["until"].num() > now) left.add(look);
  }
  if (left.size() < person["privileges"].size()) person.set("privileges", left);
}

}  // namespace kx::service
