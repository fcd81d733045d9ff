#include "local_service/room/heat.h"

#include <algorithm>

#include "local_service/room/Room.h"
#include "local_service/room/presents.h"

namespace kx::service {
namespace {

enum HeatEvent : int { TopGivers = 517, HeatChanged = 544, RankChanged = 550 };

constexpr int MostGivers = 20;

// Below the rooms of the board there are more and more, the colder it gets.
constexpr std::int64_t Crowded = 40'000, LastPlace = 300;

std::int64_t heatOf(const Room& room) { return room.info()["hot_num"].whole(); }

std::int64_t placeOf(const Room& room, const Value& board) {
  for (int at = 0; at < board.size(); ++at) {
    if (sameId(board[at]["roomid"], room.id())) return at + 1;
  }
  const std::int64_t heat = std::max<std::int64_t>(heatOf(room), 1);
  return std::max<std::int64_t>(board.size() + 1, (Crowded + heat - 1) / heat);
}

std::int64_t heatAt(std::int64_t place, const Value& board) {
  return place <= board.size() ? board[int(place - 1)]["value"].whole() : (Crowded + place - 1) / place;
}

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

// The first is told how far the second is behind. Rooms beyond the last place have none.
Value hourRank(const Room& room) {
  const Value board = room.board();
  const std::int64_t heat = heatOf(room), place = std::min(placeOf(room, board), LastPlace + 1);
  const std::int64_t missing = place == 1 ? heat - heatAt(2, board) : heatAt(place - 1, board) - heat;
  return Value::map(
      {{"cid", room.id()}, {"rankNum", place > LastPlace ? 0 : place}, {"value", heat}, {"diff", missing}});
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
  heat(room, std::int64_t(coins) * HeatOfACoin);
}

}  // namespace kx::service
