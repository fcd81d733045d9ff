/*
 * Keeps the heat of a room and tells its phones about it, together with the top givers and the
 * room's place in the hour's ranking. A present enters through countGift, which adds the coins to
 * the giver's sum in the room's rules and then heats the room tenfold. The place is not looked up
 * among real rooms: it is worked out from the heat alone, by a fixed list for the first six and a
 * formula below them.
 */
#include "local_service/heat.h"

#include <algorithm>

#include "local_service/Room.h"
#include "local_service/presents.h"

namespace kx::service {
namespace {

enum Event : int { TopGivers = 517, HeatChanged = 544, RankChanged = 550 };

constexpr int MostGivers = 20, HeatOfACoin = 10;

// The heat of the first places, as the board of all rooms has it. Further down there are more and more rooms.
constexpr std::int64_t Leaders[] = {560'000, 88'000, 26'000, 23'800, 9'900, 5'400}, Crowded = 40'000;

// Never below 1, since placeOf divides by it.
std::int64_t heatOf(const Room& room) { return std::max<std::int64_t>(room.info()["hot_num"].whole(), 1); }

// The first leader who is not hotter gives the place: 30'000 meets 26'000, which is place 3. Below
// the last leader it is 40'000 divided by the heat, rounded up, so 5'000 gives place 8.
std::int64_t placeOf(std::int64_t heat) {
  const auto* below = std::ranges::find_if(Leaders, [heat](std::int64_t leader) { return leader <= heat; });
  return below == std::end(Leaders) ? (Crowded + heat - 1) / heat : below - Leaders + 1;
}

std::int64_t heatAt(std::int64_t place) {
  if (place <= std::ssize(Leaders)) return Leaders[place - 1];
  // The formula gives 5'715 for place 7, more than the sixth leader has. The cap of 5'400 keeps
  // lower places from needing more heat than higher ones.
  return std::min((Crowded + place - 1) / place, Leaders[std::size(Leaders) - 1]);
}

}  // namespace

Value peopleByContribution(const Room& room) {
  const Value given = room.rules()["given"];
  Record people = Value::list();
  for (const Value& user : room.people().items()) {
    // The sum is made on a copy for this list, from the user's own "contribute" and what countGift
    // has added up for him.
    people.add(user.copy().set("contribute", user["contribute"].whole() + given[user["kanuid"].text()].whole()));
  }
  rank(people, "contribute");
  return people;
}

Value topGivers(const Room& room) {
  Record givers = Value::list();
  for (const Value& user : peopleByContribution(room).items()) {
    // Stopping at the first zero relies on the order that rank has made, with the highest first.
    if (givers.size() == MostGivers || user["contribute"].whole() == 0) break;
    givers.add(
        Value::map({{"kanuid", user["kanuid"]}, {"avatar", user["avatar"]}, {"contribute", user["contribute"]}}));
  }
  return givers;
}

// The first is told how far the second is behind.
Value hourRank(const Room& room) {
  const std::int64_t heat = heatOf(room), place = placeOf(heat);
  // A room with 100'000 is second and misses 460'000; one with 600'000 is first and leads by
  // 512'000.
  const std::int64_t missing = place == 1 ? heat - heatAt(2) : heatAt(place - 1) - heat;
  return Value::map({{"cid", room.id()}, {"rankNum", place}, {"value", heat}, {"diff", missing}});
}

void tellTopGivers(Room& room) {
  room.push(Value::map({{"eventid", int(TopGivers)}, {"onlineTop20", topGivers(room)}}));
}

void heat(Room& room, std::int64_t by, const Value& praise) {
  const std::int64_t heat = heatOf(room) + by;
  room.info().set("hot_num", heat);
  room.push(Value::map({{"eventid", int(HeatChanged)}, {"heatValue", heat}, {"text", praise.text()}}));
  room.push(hourRank(room).copy().set("eventid", int(RankChanged)));
}

void countGift(Room& room, const std::string& giver, int coins) {
  Record given = room.rules().part("given", Value::map());
  given.set(giver, given[giver].whole() + coins);
  tellTopGivers(room);
  // Widened before multiplying, so that a large present does not overflow an int.
  heat(room, std::int64_t(coins) * HeatOfACoin);
}

}  // namespace kx::service
