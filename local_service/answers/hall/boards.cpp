/*
 * Counts presents and makes the boards, levels and income figures from the counts. countPresent
 * adds each present to the tables of the day, the week and all time in the person's record, and
 * beginNextBoards turns the day over. The other functions only read these tables: ranked sorts the
 * others, placeFor finds where the person belongs among them, and the answers insert his row
 * there. Tables map a user's id to an amount, which is coins except on the board of the week,
 * where it is pieces.
 */
#include "local_service/answers/hall/boards.h"

#include <algorithm>
#include <iterator>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "local_service/answers/operations.h"
#include "local_service/feed/Waves.h"
#include "local_service/room/gifts.h"
#include "local_service/room/presents.h"
#include "local_service/town/RoomGuide.h"
#include "local_service/town/Rooms.h"

namespace kx::service {
namespace {

constexpr std::string_view WeekGifts[] = {"301", "308", "303", "306"};

// An empty id means that nobody is to be credited, which lets countPresent blank out a giver and
// still run the same steps.
void add(Record counts, std::string_view user, std::int64_t more) {
  if (!user.empty()) counts.set(user, counts[user].whole() + more);
}

// The others, the most first. Whoever is in nobody's list has no face to show.
Record ranked(const Value& counts, const std::string& me, const Value& people) {
  // An empty `me` leaves nobody out. The face is copied, so the value doesn't end up in the shared
  // list of people.
  Record list = Value::list();
  for (const auto& [user, count] : counts.entries()) {
    const Value face = people[user];
    if (face && user != me && count.whole() > 0) list.add(face.copy().set("value", count));
  }
  rank(list, "value");
  return list;
}

// After all who have as much.
int placeFor(std::int64_t count, const Value& list) {
  // The list is sorted with the most first, so this number is also the index to insert at. Among
  // 50, 30, 30 and 10, a person with 30 gets 3 and so rank 4.
  return int(std::ranges::count_if(list.items(), [count](const Value& row) { return row["value"].whole() >= count; }));
}

struct Progress {
  // strengthOf and charmOf unpack these by position, so their order matters.
  std::int64_t value, level, from, next;  // 0: there is none
};

// The first level begins with the first of these values.
Progress progressOf(std::int64_t value, std::span<const std::int64_t> levels) {
  // Finds the first limit above the value; its index is the level. With limits 1, 1000 and 5000, a
  // value of 1000 gives level 2, from 1000 to 5000. Below the first limit, level and `from` are 0;
  // from the last limit on, `next` is 0, which callers read as full.
  const auto next = std::ranges::upper_bound(levels, value);
  return {value, next - levels.begin(), next == levels.begin() ? 0 : next[-1], next == levels.end() ? 0 : *next};
}

// The two who have given him most.
Value guardsOf(const Value& gifts, const Request& request, const Value& people) {
  constexpr int Shown = 2;
  Record guards = Value::list();
  for (const auto& [user, coins] : gifts.entries()) {
    if (coins.whole() == 0) continue;
    // The person himself may be among the givers, and his face comes from the request.
    const Value face = user == request.me() ? Value(request.person) : people[user];
    guards.add(Value::map({{"kanuid", user}, {"name", face["name"]}, {"icon", face["avatar"]}, {"value", coins}}));
  }
  rank(guards, "value");
  while (guards.size() > Shown) guards.removeAt(guards.size() - 1);
  return guards;
}

}  // namespace

// What lay in a bag costs nobody anything, and isn't meant for the board of the week.
void countPresent(Record kept, const CountedPresent& present) {
  Record today = kept.part("today"), week = kept.part("week"), ever = kept.part("ever");
  // Two names for one giver: `guard` is empty for what wasn't paid, `giver` also for what was
  // masked. A masked present of 100 paid coins thus adds 100 to the receiver and to his guards,
  // but nothing to the board of givers.
  const std::string_view guard = present.isPaid ? present.giver : "", giver = present.isMasked ? "" : guard;
  for (const auto& [board, who] : {std::pair{"given", giver}, {"got", present.receiver}}) {
    add(today.part(board), who, present.coins);
    // The tables of all time and of the week grow only where an entry exists already: a user in
    // the first, a gift in the second.
    if (ever[board].has(who)) add(ever.part(board), who, present.coins);
    if (present.isPaid && week[board].has(present.gift)) add(week.part(board).part(present.gift), who, present.pieces);
  }
  if (!guard.empty() && !present.receiver.empty())
    add(today.part("guards").part(present.receiver, Value::map()), guard, present.coins);
}

void beginNextBoards(Record kept, std::string_view person) {
  // The two days swap places: the ended day becomes yesterday, and the old yesterday serves as the
  // new today. The others keep their amounts there, while the person is removed as giver, receiver
  // and guard and begins at nothing. His income is written to the front of "before", where
  // incomeOf expects yesterday at 0.
  Record ended = kept.part("today"), next = kept.part("yesterday");
  kept.part("income").part("before").insert(0, ended["got"][person].whole());
  for (const std::string_view board : {"given", "got", "guards"}) next.part(board).remove(person);
  for (const std::string& user : next["guards"].keys()) next.part("guards").part(user).remove(person);
  kept.set("today", next).set("yesterday", ended);
}

Answer rankPeople(const Request& request) {
  enum Board : int { Given = 3, Got };
  constexpr int Yesterday = 2;
  const bool isGiven = request.num("type") == Given;
  const std::string me = request.me();
  const Value day = request.kept[request.num("flag") == Yesterday ? "yesterday" : "today"],
              counts = day[isGiven ? "given" : "got"], own = counts[me], hides = request.kept["privacy"];
  const Value& person = request.person;
  const Value people = peopleFrom(request);
  Record list = ranked(counts, me, people);
  Record self = Value::map({{"name", person["name"]},
                            {"avatar", person["avatar"]},
                            {"age", person["age"]},
                            {"city", person["profile"]["city"]},
                            {"nobility_level", request.kept["nobility"]["nobility_level"]},
                            {"value", own.whole()}});
  // Who hides this board from others gets no rank and no row in the list; "self" still shows his
  // value.
  if (hides[isGiven ? "wealth" : "charm"].num() != 1) {
    const int place = placeFor(own.whole(), list);
    // Rank 0 means that he has nothing yet. It is set before the copy, so his row carries it too.
    self.set("rank", own.whole() > 0 ? place + 1 : 0);
    if (own.whole() > 0) list.insert(place, self.copy().set("kanuid", me).set("sex", person["sex"]));
  }
  for (Record& row : list.parts()) {
    const std::string user = row["kanuid"].text();
    const bool hidesGuards = user == me && hides["guard"].num() == 1;
    if (!isGiven && !hidesGuards) row.set("guards", guardsOf(day["guards"][user], request, people));
  }
  return {Value::map({{"index", 20}, {"remain", 0}, {"self", self}, {"lists", list}})};
}

Value starOfToday(const Value& kept, std::string_view me, const Value& people) {
  const bool hides = kept["privacy"]["charm"].num() == 1;
  // Hiding his charm takes the person out of the ranking, and the next one becomes the star.
  const Value first = ranked(kept["today"]["got"], hides ? std::string(me) : "", people)[0];
  return first ? first.copy().set("isStar", 1) : Record();
}

Value strengthOf(const Request& request) {
  constexpr std::int64_t Levels[] = {1, 1'000, 5'000, 20'000, 100'000, 500'000};
  const auto [value, level, from, next] = progressOf(request.kept["ever"]["given"][request.me()].whole(), Levels);
  return Value::map(
      {{"level", level}, {"isFull", int(next == 0)}, {"currExp", from}, {"nextExp", next}, {"exp", value}});
}

Value charmOf(const Request& request) {
  constexpr std::int64_t Levels[] = {10, 100, 500, 2'000, 8'000, 30'000};
  constexpr int OfACoin = 10;
  const auto [value, level, from, next] = progressOf(request.kept["ever"]["got"][request.me()].whole(), Levels);
  // Levels are found in coins and shown times ten. With 120 coins he has level 2: current 1000,
  // next 5000, value 1200, and 3800 to go. At the last level the difference is empty.
  return Value::map({{"charm_level", level},
                     {"is_full", int(next == 0)},
                     {"charm_curr", from * OfACoin},
                     {"charm_next", next * OfACoin},
                     {"charm_value", value * OfACoin},
                     {"charm_diff", next ? Value((next - value) * OfACoin) : Value()}});
}

Answer weekStars(const Request& request) {
  enum Board : int { Got = 1, Given };
  constexpr int Unranked = -1;
  const std::string me = request.me(), of = request.num("rank_type") == Given ? "given" : "got";
  // Without a gift the first of the week is shown, but "gift_id" in the answer repeats what was
  // asked, even if empty.
  const std::string asked = request.text("gift_id"), gift = asked.empty() ? std::string(WeekGifts[0]) : asked;
  const RoomGuide& guide = request.rooms.guide();
  const Value people = guide.people(), counts = request.kept["week"][of][gift];
  Record gifts = Value::list(), last = Value::list(), list = ranked(counts, me, people);
  for (const std::string_view id : WeekGifts) {
    // The empty name leaves nobody out, so the person can be among last week's winners.
    const Value record = giftRecord(id), winners = ranked(request.kept["last_week"][of][id], "", people);
    gifts.add(Value::map({{"gift_id", id}, {"gift_name", record["name"]}, {"gift_icon", record["icon"]}}));
    last.add(Value::map().merge(winners[0]).merge(gifts[gifts.size() - 1]));
  }
  const std::int64_t own = counts[me].whole();
  const int place = placeFor(own, list);
  const std::int64_t next = list[place == 0 ? 0 : place - 1]["value"].whole();
  Record self = request.person.copy().set("value", own).set("rank", own > 0 ? place + 1 : Unranked);
  // In first place this is his lead, else what he needs to get ahead of the row above. Against 9
  // and 5, own 12 gives 3, own 7 gives 9 - 7 + 1 = 3, and own 0 gives 1. `next` must be read
  // before his own row is inserted.
  self.set("diff", own == 0 ? 1 : place == 0 ? own - next : next - own + 1);
  if (own > 0) list.insert(place, self);
  return {Value::map({{"activity_id", "week_52"},
                      {"rank_type", request.fields["rank_type"]},
                      {"gift_id", asked},
                      {"gift", gifts},
                      {"last", last},
                      {"self", self},
                      {"lists", list}})};
}

Value incomeOf(const Request& request) {
  constexpr int Minute = 60;
  Rooms& rooms = request.rooms;
  const std::string me = request.me();
  const Value today = request.kept["today"], before = request.kept["income"]["before"];
  const auto since = [&](const char* dayOf) {  // its first day
    std::int64_t coins = today["got"][me].whole();
    // "%u" is the day of the week from Monday = 1, "%d" that of the month. On a Wednesday 3 - 1 =
    // 2 days are added to today: before[0] and before[1].
    const int days = int(Value(rooms.waves().localDate(std::int64_t(rooms.unixTime()), dayOf)).whole()) - 1;
    for (int day = 0; day < days; ++day) coins += before[day].whole();
    return coins;
  };
  const int minutes = int(rooms.stageTime().seconds(rooms.now()) / Minute), hours = minutes / 60;
  // Below an hour the unit is written out: 45 minutes give 45分钟, and 125 give 2小时5分.
  const std::string rest = std::to_string(minutes % 60) + "分";
  return Value::map({{"todayVal", today["got"][me].whole()},
                     {"weekVal", since("%u")},
                     {"monthVal", since("%d")},
                     {"onMicTime", hours > 0 ? std::to_string(hours) + "小时" + rest : rest + "钟"},
                     {"onMicRoom", rooms.stageTime().rooms()},
                     {"sendGiftUser", today["guards"][me].size()}});
}

}  // namespace kx::service
