/*
 * Dresses the person and takes off what has run out. The keys of a look decide where putOn stores
 * it, and "until" decides when takeOffOld removes it; a look without "until" stays. lendCar works
 * out the time and leaves the rest to wearFor, which stamps the look, puts it on and shows it in
 * the room.
 */
#include "local_service/answers/hall/looks.h"

#include <algorithm>

#include "local_service/room/Room.h"
#include "local_service/town/Operation.h"
#include "local_service/town/Rooms.h"

namespace kx::service {

void putOn(Record kept, Record person, const Value& look) {
  if (look.has("gift")) kept.part("gift_skins").set(look["gift"].text(), look);
  if (look.has("big_card_pic"))
    person.part("card", Value::map()).part("nobility_infos", Value::map()).set("card_skin", look);
  if (!look.has("type")) return;
  Record worn = Value::list();
  for (const Value& other : person["privileges"].items()) {
    // Leaving out the old look of this type keeps one privilege for each type.
    if (!sameId(other["type"], look["type"])) worn.add(other);
  }
  person.set("privileges", worn.add(look));
  // A frame is kept twice, so takeOffOld has to clear both places.
  if (look["type"].whole() == Worn::Frame) person.set("headFrame", look);
}

void wearFor(const Request& request, const Value& what, double seconds) {
  constexpr int RedDot = 533, NewCar = 5;
  // The stamp goes onto a copy, as `what` may belong to the goods of the mall.
  const Value look = what.copy().set("until", request.rooms.unixTime() + seconds);
  putOn(request.kept, request.person, look);
  Room* const room = request.rooms.visitedBy(request.me());
  if (!room || !look.has("type")) return;
  room->showLook(request.person, look);
  if (look["type"].whole() != Worn::Car) return;
  room->push(
      Value::map({{"eventid", RedDot}, {"type", NewCar}, {"timestamp", std::int64_t(request.rooms.unixTime())}}));
}

void lendCar(const Request& request, double seconds) {
  const double now = request.rooms.unixTime();
  for (const Value& look : request.person["privileges"].items()) {
    if (look["type"].whole() != Worn::Car) continue;
    // With 100 seconds left and 50 lent, the car lasts 150 from now. One that has run out counts
    // as 0 left, not less. A car without "until" is left alone, since a stamp would end it.
    if (look.has("until")) wearFor(request, look, std::max(look["until"].num() - now, 0.) + seconds);
    return;
  }
  wearFor(request, Value::map({{"type", int(Worn::Car)}, {"small_source_pic", "sports_car"}}), seconds);
}

Value takeOffOld(Record kept, Record person, double now) {
  const auto isOld = [now](const Value& look) { return look.has("until") && look["until"].num() <= now; };
  Record left = Value::list(), old = Value::list(), skins = kept.part("gift_skins"),
         card = person.part("card").part("nobility_infos");
  for (const Value& look : person["privileges"].items()) {
    (isOld(look) ? old : left).add(look);
  }
  if (!old.empty()) person.set("privileges", left);
  if (isOld(person["headFrame"])) person.remove("headFrame");
  if (isOld(card["card_skin"])) card.remove("card_skin");
  for (const std::string& gift : skins.keys()) {
    if (isOld(skins[gift])) skins.remove(gift);
  }
  // Card and gift skins are removed too, but only privileges are handed back.
  return old;
}

}  // namespace kx::service
