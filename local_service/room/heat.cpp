/*
 * Books what gifts bring a room: coins per giver in its rules under "given", heat in its info
 * under "hot_num". countGift adds the coins, pushes the list of top givers, then raises the heat,
 * which pushes the new heat and the room's place. recallGifts fills the same "given" with invented
 * sums, and the readers rank the people present by it.
 */
#include "local_service/room/heat.h"

#include <algorithm>

#include "local_service/room/Room.h"
#include "local_service/room/presents.h"

namespace kx::service {
namespace {

enum HeatEvent : int { Broadcast = 514, TopGivers = 517, HeatChanged = 544, RankChanged = 550 };

constexpr int MostGivers = 20;

// Compares the place before and after the change, so only the step up to first brings praise and
// onLead(); a room that led already gets just the new numbers.
void heat(Room& room, std::int64_t by) {
  const Value before = room.standing();
  room.info().set("hot_num", room.info()["hot_num"].whole() + by);
  const bool takesLead = room.standing()["rankNum"].whole() == 1 && before["rankNum"].whole() != 1;
  tellHeat(room, takesLead ? "房间热度冲上小时榜第一" : "");
  if (takesLead) room.onLead();
}

}  // namespace

void tellHeat(Room& room, std::string_view praise) {
  room.push(Value::map({{"eventid", int(HeatChanged)}, {"heatValue", room.info()["hot_num"]}, {"text", praise}}));
  tellPlace(room);
}

void tellPlace(Room& room) { room.push(room.standing().copy().set("eventid", int(RankChanged))); }

// Works on copies, so "contribute" stays out of the room's own people. Those who gave nothing are
// listed too, with 0.
Value peopleByContribution(const Room& room) {
  const Value given = room.rules()["given"];
  Record people = Value::list();
  for (const Value& user : room.people().items()) {
    people.add(user.copy().set("contribute", given[user["kanuid"].text()].whole()));
  }
  rank(people, "contribute");
  return people;
}

// Less than anybody on the board of the day, and something else in each room.
void recallGifts(Room& room) {
  constexpr std::int64_t HighestLevel = 10, Shares = 50;
  // Either key stops it. It sets "given" itself, so a second call changes nothing.
  for (const std::string_view isKnown : {"given", "unmade"}) {
    if (room.rules().has(isKnown)) return;
  }
  Record given = Value::map();
  for (const Value& user : room.people().items()) {
    const Value id = user["kanuid"];
    // The same room and person give the same share, from 0 to 49. Room 1002 and id 3: 37074 + 159
    // = 37233, share 33; at level 4 that makes 132 coins.
    const std::int64_t share = (Value(room.id()).whole() * 37 + id.whole() * 53) % Shares;
    given.set(id.text(), share * std::min(user["fortuneLevel"].whole(), HighestLevel));
  }
  room.rules().set("given", given);
}

Value topGivers(const Room& room) {
  Record givers = Value::list();
  for (const Value& user : peopleByContribution(room).items()) {
    // The list is ranked, so the first 0 ends it: nobody behind has given anything.
    if (givers.size() == MostGivers || user["contribute"].whole() == 0) break;
    givers.add(
        Value::map({{"kanuid", user["kanuid"]}, {"avatar", user["avatar"]}, {"contribute", user["contribute"]}}));
  }
  return givers;
}

void tellTopGivers(Room& room) {
  room.push(Value::map({{"eventid", int(TopGivers)}, {"onlineTop20", topGivers(room)}}));
}

// Phones celebrate the first place.
void celebrateLead(Room& room) {
  constexpr int HourRank = 4;
  const Value name = Value::map({{"text", room.info()["room_name"]}, {"color", "#FFE29F"}});
  room.push(Value::map(
      {{"eventid", int(Broadcast)},
       {"type", HourRank},
       {"gotoUrl", "blank"},
       {"extra", Value::map({{"cid", room.id()}, {"rank", 1}})},
       {"texts", Value::list({Value::map({{"text", "恭喜 "}}), name, Value::map({{"text", " 登上小时榜第一"}})})}}));
}

void countGift(Room& room, const std::string& giver, int coins) {
  Record given = room.rules().part("given", Value::map());
  // Must come before tellTopGivers, which reads "given" again.
  given.set(giver, given[giver].whole() + coins);
  tellTopGivers(room);
  // Widened before the multiplication, so a large sum can't overflow an int: 520 coins make 5200
  // heat.
  heat(room, std::int64_t(coins) * HeatOfACoin);
}

}  // namespace kx::service
