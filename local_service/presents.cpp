/*
 * Turns the hearts of a present into whatever the room counts at the moment. warm first writes
 * down who gave how many to whom, in the room's "given_to", and then hands the hearts to the first
 * kind of room that matches. supportersOf reads "given_to" back to list a guest's givers, in the
 * order that rank makes.
 */
#include "local_service/presents.h"

#include <algorithm>
#include <functional>
#include <vector>

#include "local_service/Room.h"
#include "local_service/blindDate.h"
#include "local_service/coupleShow.h"
#include "local_service/loveHut.h"
#include "local_service/matchmaking.h"

namespace kx::service {
namespace {

constexpr int ChatSeats = 15, CrownAndHearts = 1201;

// Guests who only talk have hearts too.
void warmTalker(Room& room, std::string_view guest, int hearts) {
  const Record guests = room.info().part("chatting_info");
  Record record = room.seats().find(guest);
  if (!record || room.seats().placeOf(guest)->flag != room.seats().gameFlag()) return;
  // Has to be read before crownWarmest rewrites the crowns: the packet names the crowned guest
  // only when the crown has just come to him.
  const bool wasCrowned = record["crown"].whole() == 1;
  record.set("like_value", record["like_value"].whole() + hearts);
  const std::string crowned = crownWarmest(guests);
  Record packet =
      Value::map({{"eventid", CrownAndHearts}, {"syncKanuid", guest}, {"syncLoveValue", record["like_value"]}});
  if (!wasCrowned && crowned == guest) packet.set("crownKanuid", crowned);
  room.push(packet);
}

void remember(Room& room, const Value& giver, std::string_view guest, int hearts) {
  Record given = room.info().part("given_to", Value::map()).part(guest, Value::map());
  const std::string id = giver["kanuid"].text();
  given.set(id, given[id].whole() + hearts);
}

}  // namespace

void warm(Room& room, const Value& giver, std::string_view guest, int hearts) {
  remember(room, giver, guest, hearts);
  if (love_hut::isHut(room)) return love_hut::warm(room, hearts);
  if (matchmaking::isShow(room)) return matchmaking::warm(room, giver, guest, hearts);
  if (couple_show::isShow(room)) return couple_show::warm(room, giver, guest, hearts);
  if (room.seats().gameFlag() == blind_date::SeatFlag) return blind_date::support(room, guest, hearts);
  if (room.info()["model_type"].whole() == ChatSeats) warmTalker(room, guest, hearts);
}

// What people have given before this evening counts as well.
Value supportersOf(const Room& room, std::string_view guest, std::string_view key) {
  const Value given = room.info()["given_to"][guest];
  Record list = Value::list();
  for (const Value& user : room.people().items()) {
    // With a "contribute" of 50 and 20 given here, a user counts 70. Whoever stands at 0 is left
    // out, and so is the guest himself.
    const std::int64_t value = user["contribute"].whole() + given[user["kanuid"].text()].whole();
    if (value > 0 && !sameId(user["kanuid"], guest)) list.add(user.copy().set(key, value));
  }
  rank(list, key);
  return list;
}

void rank(Record people, std::string_view key) {
  // The order is kept in a copy, because the list itself is emptied and filled again in place.
  // Equals stay in the order they had.
  std::vector<Value> order(people.items().begin(), people.items().end());
  std::ranges::stable_sort(order, std::greater(), [key](const Value& each) { return each[key].whole(); });
  people.clear();
  for (const Value& each : order) people.add(each);
}

std::string crownWarmest(Record guests) {
  std::int64_t most = 0;
  std::string crowned;
  for (const Value& each : guests.items()) {
    // An equal count takes no crown away: of 5, 9 and 9 the first 9 gets it. Nobody with 0 hearts
    // is crowned.
    if (each["like_value"].whole() <= most) continue;
    most = each["like_value"].whole();
    crowned = each["kanuid"].text();
  }
  for (Record& each : guests.parts()) each.set("crown", sameId(each["kanuid"], crowned) ? 1 : 0);
  return crowned;
}

}  // namespace kx::service
