/*
 * Keeps the won gifts as counts by id in the person's record, and shows on the dock what is left
 * of one of them. The dock holds a copy of the count, so countOnDock has to follow a change of the
 * bag.
 */
#include "local_service/answers/hall/bag.h"

#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"
#include "local_service/town/Operation.h"
#include "local_service/town/Rooms.h"

namespace kx::service {

void putIntoBag(Record kept, const Value& gifts) {
  Record bag = kept.part("bag");
  for (const auto& [gift, count] : gifts.entries()) bag.set(gift, bag[gift].whole() + count.whole());
}

bool takeFromBag(Record kept, std::string_view gift, std::int64_t count) {
  Record bag = kept.part("bag");
  const std::int64_t left = bag[gift].whole() - count;
  if (left < 0) return false;
  if (left) {
    bag.set(gift, left);
  } else {
    // A gift that runs out loses its entry, so bagOf doesn't list it with 0.
    bag.remove(gift);
  }
  return true;
}

Value bagOf(const Value& kept) {
  Record gifts = Value::list();
  for (const auto& [gift, count] : kept["bag"].entries()) gifts.add(giftRecord(gift).copy().set("num", count));
  return gifts;
}

// ---- The dock

void putOnDock(const Request& request, std::string_view gift) {
  constexpr int Own = 1, GiftOnDock = 554;
  // With none left, the rose takes the gift's place.
  const Value left = request.kept["bag"][gift];
  const Value docked =
      left ? giftRecord(gift).copy().set("type", Own).set("is_package", 1).set("num", left) : roseOnDock();
  Record kept = request.kept;
  kept.part("in_rooms").set("new_bottom_gift", docked);
  if (Room* room = request.rooms.visitedBy(request.me()))
    room->push(Value::map({{"eventid", GiftOnDock}, {"gift", docked}}));
}

void countOnDock(const Request& request) {
  const Value docked = request.kept["in_rooms"]["new_bottom_gift"];
  const std::string gift = docked["id"].text();
  // Only a gift from the bag has "is_package". Nothing is pushed while its number still agrees.
  if (docked.has("is_package") && request.kept["bag"][gift].whole() != docked["num"].whole()) putOnDock(request, gift);
}

}  // namespace kx::service
