/*
 * Runs a contest of two players in a room, either one that the script shows or one that the person
 * starts. It lives as one record in the room's rules under "contest", with the time it was kept
 * and whether it is the person's own. show() takes the script's stages and search() plans the
 * person's own ahead, while cheer() adds presents to the kept scores in both cases. An own contest
 * keeps out those of others until it is removed.
 */
#include "local_service/room/userPk.h"

#include <algorithm>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <string>
#include <string_view>

#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"

namespace kx::service::user_pk {
namespace {

// search() goes from Searching to Over in this order; Pending is what recordNow() answers when no
// contest is kept.
enum Stage : int { Pending = 1, Searching, Found, Running, Over };
enum Result : int { Victory = 1, Fail, Draw };
// search() adds these up: Found at 5 seconds, Running at 9, help at 21 and 33, Over at 39, gone at
// 59.
constexpr double SearchSeconds = 5, ReadySeconds = 4, ContestSeconds = 30;
constexpr double HelpSeconds = 12;    // until the others give something
constexpr double ResultSeconds = 20;  // until others may play again
constexpr std::string_view Own = "pkPlayer1", Other = "pkPlayer2";

// What the others give to the person and to whoever plays against her; in turn, so that she may win, lose or draw.
constexpr struct { std::string_view own, other; } Help[] = {{"307", "306"}, {"304", "307"}, {"306", "306"}};

Value newest(const Room& room) { return room.rules()["contest"]; }

// The time starts anew with each stage, and recordNow() counts from it. Whoever changes the kept
// record in place, as cheer() does, must leave "since" alone, or the countdown would start over.
void keep(Room& room, const Value& record, bool isOwn) {
  room.rules().set("contest", Value::map({{"record", record.clone()}, {"since", room.unixTime()}, {"isOwn", isOwn}}));
}

void tell(Room& room, const Value& record) {
  constexpr int Activity = 601;
  room.push(record.copy().set("eventid", Activity).set("messageID", "room_pk_data"));
}

// Best one who sits nowhere: the others get presents all the time.
Value somebodyBut(Room& room, std::initializer_list<std::string> others) {
  Value found;
  for (const Value& each : room.people().items()) {
    const std::string id = each["kanuid"].text();
    // The first one allowed is taken even if seated, and later ones replace him only if they have
    // no seat. So the last without a seat wins, or the first allowed if they all sit. Empty if
    // there is nobody else.
    if (std::ranges::count(others, id) == 0 && (!found || !room.seats().placeOf(id))) found = each;
  }
  return found;
}

void help(Room& room, const Value& contest, std::string_view side, std::string_view gift) {
  const std::string player = contest[side]["kanuid"].text();
  const Value helper = somebodyBut(room, {contest[Own]["kanuid"].text(), contest[Other]["kanuid"].text()});
  if (helper && room.find(player)) give(room, helper["kanuid"].text(), {player}, gift, contest["pkId"].text());
}

Record playerOf(const Value& user, const Value& wins) {
  return Value::map({{"kanuid", user["kanuid"]},
                     {"nickName", user["name"]},
                     {"avatar", user["avatar"]},
                     {"winNum", wins.whole()},
                     {"addition", 0},
                     {"score", 0}});
}

// What a potion adds to each present while it works, in percent.
std::int64_t additionOf(const Value& player) {
  constexpr int Potion = 1;
  // The times must be those of recordNow(), since curTime in the kept record stands still.
  const auto props = player["propList"].items();
  const bool works = std::ranges::any_of(props, [](const Value& prop) {
    return prop["type"].whole() == Potion && prop["curTime"].num() < prop["endTime"].num();
  });
  return works ? player["addition"].whole() : 0;
}

// For the first of the two.
Result resultOf(const Value& contest) {
  const std::int64_t own = contest[Own]["score"].whole(), other = contest[Other]["score"].whole();
  return own > other ? Victory : own < other ? Fail : Draw;
}

// What the person reads at the end. Her points lead from grade to grade.
Record cardOf(const Value& contest, Record past) {
  constexpr int OfAGrade = 400, AtFirst = 700, Streak = 30;
  constexpr int Gains[] = {120, 20, 60};
  constexpr std::string_view Grades[] = {"黄金 III", "黄金 II",  "黄金 I",  "铂金 III", "铂金 II",
                                         "铂金 I",   "钻石 III", "钻石 II", "钻石 I"};
  const Result result = resultOf(contest);
  std::int64_t points = past["points"].whole(AtFirst);
  Record scores = Value::list();
  const auto gain = [&](std::string_view why, int more) {
    scores.add(Value::map({{"text", why}, {"score", "+" + std::to_string(more)}}));
    points += more;
  };
  gain("礼物", Gains[result - 1]);
  // winNum was taken when the search began, so it counts the victories before this one, and a
  // first victory has no streak.
  if (result == Victory && contest[Own]["winNum"].whole() > 0) gain("连胜", Streak);
  past.set("points", points);
  // A first victory makes 700 + 120 = 820 points, which is grade 2, counted from 0, with 20 of
  // 400. From 3200 on the last grade stays.
  const std::int64_t grade = std::min<std::int64_t>(points / OfAGrade, std::size(Grades) - 1);
  Record card = Value::map({{"result", int(result)},
                            {"grad", Grades[grade]},
                            {"gradScore", points - grade * OfAGrade},
                            {"totalScore", OfAGrade},
                            {"scoreInfo", scores}});
  const Value mvp = contest[Own]["mvp"];
  return mvp && result != Draw ? card.set("mvp", mvp) : card;
}

// Two others have ended theirs. Phones that have watched it know that by themselves, and have no part in the result.
void end(Room& room, const Value& contest) {
  const Result result = resultOf(contest);
  Record rules = room.rules();
  rules.remove("contest");
  // A draw changes neither streak and names no winner.
  if (result == Draw) return;
  const std::string_view winner = result == Victory ? Own : Other, loser = result == Victory ? Other : Own;
  Record streaks = rules.part("streaks", Value::map());
  streaks.set(contest[winner]["kanuid"].text(), contest[winner]["winNum"].whole() + 1);
  streaks.set(contest[loser]["kanuid"].text(), 0);
  rules.set("winner", contest[winner]["kanuid"]);
}

}  // namespace

// A contest goes on only where it has begun, and ends as people's presents say.
void show(Room& room, const Value& record) {
  const Value last = newest(room);
  const bool begins = record["stage"].whole() == Found;
  if (begins) room.rules().remove("winner");
  if (last["isOwn"].flag() || (!begins && last["record"]["pkId"] != record["pkId"])) return;
  // The kept record has the scores that cheer() gathered; the script's last one just gives the
  // sign to end.
  if (record["stage"].whole() == Over) return end(room, last["record"]);
  Record next = record.clone();
  for (const std::string_view side : {Own, Other}) {
    Record player = next.part(side);
    player.set("winNum", room.rules()["streaks"][player["kanuid"].text()].whole(player["winNum"].whole()));
  }
  keep(room, next, false);
  tell(room, next);
}

std::string playerWho(const Room& room, Standing is) {
  if (is == Standing::HasWon) return room.rules()["winner"].text();
  const Value last = newest(room), contest = last["record"];
  const Result result = resultOf(contest);
  if (last["isOwn"].flag() || contest["stage"].whole() != Running || result == Draw) return "";
  // If the first leads, Leads gives the first and IsBehind the second; if the first is behind, it
  // is the other way round.
  return contest[(result == Victory) == (is == Standing::Leads) ? Own : Other]["kanuid"].text();
}

void cheer(Room& room, const Value& giver, std::string_view receiver, int coins) {
  if (newest(room)["record"]["stage"].whole() != Running) return;
  Record contest = room.rules().part("contest").part("record");
  for (const std::string_view side : {Own, Other}) {
    if (!sameId(contest[side]["kanuid"], receiver)) continue;
    // part() gives a handle into the room's rules, so the set() calls below change the kept
    // contest.
    Record player = contest.part(side), given = player.part("given", Value::map());
    const std::string id = giver["kanuid"].text();
    given.set(id, given[id].whole() + coins);
    // Cut to whole points: 25 coins at 10 percent add 2.
    const std::int64_t more = coins * additionOf(recordNow(room)[side]) / 100;
    player.set("score", player["score"].whole() + coins + more);
    // Counts coins without the addition. With an equal sum the later giver takes the place: 50
    // after 50 replaces the first.
    if (given[id].whole() >= player["mvp"]["contribute"].whole()) {
      player.set("mvpAvatar", giver["avatar"])
          .set("mvp",
               Value::map({{"avatar", giver["avatar"]}, {"nickName", giver["name"]}, {"contribute", given[id]}}));
    }
    tell(room, recordNow(room));
  }
}

void search(Room& room, const Value& person, Record past, const Later& later) {
  const std::int64_t played = past["played"].whole();
  // Raised at once, so a search that is cancelled uses up its number and the next one has another
  // pkId.
  past.set("played", played + 1);
  const auto& [ownGift, otherGift] = Help[played % std::int64_t(std::size(Help))];
  const Value own = playerOf(room.find(person["kanuid"].text()), past["wins"]),
              other = playerOf(somebodyBut(room, {person["kanuid"].text()}), 0);
  const Value id = "own" + std::to_string(played);
  keep(room, Value::map({{"stage", int(Searching)}, {"pkId", id}}), true);
  room.rules().remove("winner");

  double at = 0;
  // Takes the wait since the step before and adds it up, so the order of the calls below is the
  // timetable. An act runs only if its contest is still the kept one: after cancel(), a new search
  // or in a room made anew, the pkId differs and nothing happens.
  const auto then = [&](double seconds, std::function<void(Room & there, const Value& contest)> act) {
    later(at += seconds, [id, act = std::move(act)](Room& there) {
      if (const Value contest = newest(there)["record"]; contest["pkId"] == id) act(there, contest);
    });
  };
  const auto begin = [](Room& there, Record record) {
    keep(there, record, true);
    tell(there, record);
  };
  const Value both = Value::map({{"pkId", id}, {Own, own}, {Other, other}});
  then(SearchSeconds, [=](Room& there, const Value&) { begin(there, both.copy().set("stage", int(Found))); });
  then(ReadySeconds, [=](Room& there, const Value&) {
    const Value smoke = Value::map({{"type", 2}, {"beginTime", 0}, {"endTime", 12}, {"curTime", 0}});
    begin(there, both.copy()
                     .set("stage", int(Running))
                     .set("countDown", ContestSeconds)
                     .set(Own, own.copy().set("propList", Value::list({smoke}))));
  });
  then(HelpSeconds, [gift = ownGift](Room& there, const Value& contest) { help(there, contest, Own, gift); });
  then(HelpSeconds, [gift = otherGift](Room& there, const Value& contest) { help(there, contest, Other, gift); });
  // Of the 30 seconds, 6 remain after the two helps of 12. Mutable, because the streak is written
  // to `past`.
  then(ContestSeconds - 2 * HelpSeconds, [=](Room& there, const Value& contest) mutable {
    const Value result = cardOf(contest, past);
    // A draw ends this streak too, unlike one in end().
    past.set("wins", result["result"].whole() == Victory ? past["wins"].whole() + 1 : 0);
    begin(there, Value::map({{"stage", int(Over)}, {"pkId", id}, {"resultInfo", result}}));
  });
  // Until now show() has turned others away. If the person searches again before, the other pkId
  // keeps this from removing the new contest.
  then(ResultSeconds, [](Room& there, const Value&) { there.rules().remove("contest"); });
}

bool plays(const Room& room) {
  const Value last = newest(room);
  return last["isOwn"].flag() && last["record"]["stage"].whole() != Over;
}

// True also if there is nothing of the person's to cancel; a contest of others stays. Removing the
// record is enough, as the planned steps then find no matching pkId.
bool cancel(Room& room) {
  if (!plays(room)) return true;
  if (newest(room)["record"]["stage"].whole() != Searching) return false;
  room.rules().remove("contest");
  return true;
}

Value recordNow(const Room& room) {
  const Value last = newest(room);
  if (!last) return Value::map({{"stage", int(Pending)}, {"pkId", ""}});
  const auto passed = std::int64_t(room.unixTime() - last["since"].num());
  // A clone, since time added to the kept record would count again at the next call. Kept 12
  // seconds ago, a countDown of 30 becomes 18 and a curTime of 0 becomes 12.
  Record record = last["record"].clone();
  // Phones end it themselves when its seconds are over, which takes one at least.
  if (record.has("countDown")) record.set("countDown", std::max<std::int64_t>(record["countDown"].whole() - passed, 1));
  for (const std::string_view player : {Own, Other}) {
    if (!record[player].has("propList")) continue;
    for (Record& prop : record.part(player).part("propList").parts()) {
      prop.set("curTime", prop["curTime"].whole() + passed);
    }
  }
  return record;
}

}  // namespace kx::service::user_pk
