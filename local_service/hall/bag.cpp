/*
 * Keeps a person's gifts as counts by gift id, in the "bag" part of what is remembered of him.
 * Putting in adds to a count, taking out lowers it, and a count that reaches zero is removed, not
 * stored.
 */
#include "local_service/hall/bag.h"

#include "local_service/Operation.h"

namespace kx::service {

void putIntoBag(Record kept, const Value& gifts) {
  Record bag = kept.part("bag");
  for (const auto& [gift, count] : gifts.entries()) bag.set(gift, bag[gift].whole() + count.whole());
}

bool takeFromBag(Record kept, std::string_view gift, std::int64_t count) {
  Record bag = kept.part("bag");
  const std::int64_t left = bag[gift].whole() - count;
  // Nothing is written yet: with 2 in the bag and 3 asked for, left is -1 and the bag stays as it
  // was.
  if (left < 0) return false;
  left ? bag.set(gift, left) : bag.remove(gift);
  return true;
}

Value bagOf(const Value& kept) {
  Record gifts = Value::list();
  for (const auto& [gift, count] : kept["bag"].entries()) gifts.add(giftRecord(gift).copy().set("num", count));
  return gifts;
}

}  // namespace kx::service
