#include "local_service/room/heat.h"

#include <algorithm>

#include "local_service/room/Room.h"
#include "local_service/room/presents.h"

namespace kx::service {
namespace {

enum HeatEvent : int { TopGivers = 517, HeatChanged = 544, RankChanged = 550 };

constexpr int MostGivers = 20;

std::int64_t heatOf(const Room& room) { return room.info()["hot_num"].whole(); }

}  // namespace

Value peopleByContribution(const Room& room) {
  const Value given = room.rules()["given"];
  Record people = Value::list();
  for (const Value& user : room.people().items()) {
    people.add(user.copy().set("contribute", user["contribute"].whole() + given[user["kanuid"].text()].whole()));
  }
  rank(people, "contribute");
  return people;
}

Value topGivers(const Room& room) {
  Record givers = Value::list();
  for (const Value& user : peopleByContribution(room).items()) {
    if (givers.size() == MostGivers || user["contribute"].whole() == 0) break;
    givers.add(
        Value::map({{"kanuid", user["kanuid"]}, {"avatar", user["avatar"]}, {"contribute", user["contribute"]}}));
  }
  return givers;
}

void tellTopGivers(Room& room) {
  room.push(Value::map({{"eventid", int(TopGivers)}, {"onlineTop20", topGivers(room)}}));
}

void heat(Room& room, std::int64_t by, const Value& praise) {
  const std::int64_t heat = heatOf(room) + by;
  room.info().set("hot_num", heat);
  room.push(Value::map({{"eventid", int(HeatChanged)}, {"heatValue", heat}, {"text", praise.text()}}));
  room.push(room.standing().copy().set("eventid", int(RankChanged)));
}

void countGift(Room& room, const std::string& giver, int coins) {
  Record given = room.rules().part("given", Value::map());
  given.set(giver, given[giver].whole() + coins);
  tellTopGivers(room);
  heat(room, std::int64_t(coins) * HeatOfACoin);
}

}  // namespace kx::service
