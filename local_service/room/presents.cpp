/*
 * Books who has warmed whom in a room, and ranks people by such sums. take hands a present to the
 * contest, then to the room's game; only if the game doesn't take it does it go on to warm, which
 * adds to "given_to" and then tells the game. supportersOf reads the same sums back.
 */
#include "local_service/room/presents.h"

#include <algorithm>
#include <functional>
#include <vector>

#include "local_service/room/Game.h"
#include "local_service/room/Room.h"
#include "local_service/room/userPk.h"

namespace kx::service {
namespace {

void remember(Room& room, const Value& giver, std::string_view guest, int hearts) {
  Record given = room.info().part("given_to", Value::map()).part(guest, Value::map());
  const std::string id = giver["kanuid"].text();
  given.set(id, given[id].whole() + hearts);
}

}  // namespace

void warm(Room& room, const Value& giver, std::string_view guest, int hearts) {
  // Booked first, so the game already finds the new sum when warmed() asks for supporters.
  remember(room, giver, guest, hearts);
  room.game->warmed(giver, guest, hearts);
}

void take(Room& room, const Present& present) {
  // The contest counts coins, price times pieces, even if the game takes the present. Warmth
  // counts hearts.
  user_pk::cheer(room, present.giver, present.receiver, int(present.gift["price"].whole()) * present.count);
  if (!room.game->takes(present)) warm(room, present.giver, present.receiver, present.hearts());
}

Value supportersOf(const Room& room, std::string_view guest, std::string_view key) {
  const Value given = room.info()["given_to"][guest];
  Record list = Value::list();
  // Goes by who is present: the sum of somebody who has left stays booked, but isn't listed.
  for (const Value& user : room.people().items()) {
    const std::int64_t value = given[user["kanuid"].text()].whole();
    if (value > 0 && !sameId(user["kanuid"], guest)) list.add(user.copy().set(key, value));
  }
  rank(list, key);
  return list;
}

void rank(Record people, std::string_view key) {
  // A copy, as people is emptied before it is filled again. The sort is stable: of 5, 9, 5 the 9
  // comes first, and the two 5 keep their order.
  std::vector<Value> order(people.items().begin(), people.items().end());
  std::ranges::stable_sort(order, std::greater(), [key](const Value& each) { return each[key].whole(); });
  people.clear();
  for (const Value& each : order) people.add(each);
}

std::string crownWarmest(Record guests) {
  std::int64_t most = 0;
  std::string crowned;
  for (const Value& each : guests.items()) {
    // Among equals the first keeps the crown: 30, 50, 50 crowns the second guest. Starting from 0
    // leaves out everybody without hearts.
    if (each["like_value"].whole() <= most) continue;
    most = each["like_value"].whole();
    crowned = each["kanuid"].text();
  }
  // Written for every guest, so that an old crown comes off.
  for (Record& each : guests.parts()) each.set("crown", sameId(each["kanuid"], crowned) ? 1 : 0);
  return crowned;
}

}  // namespace kx::service
