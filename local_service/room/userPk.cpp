#include "local_service/room/userPk.h"

#include <algorithm>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <string>
#include <string_view>

#include "local_service/Operation.h"
#include "local_service/room/Room.h"
#include "local_service/room/Rooms.h"

namespace kx::service::user_pk {
namespace {

enum Stage : int { Pending = 1, Searching, Found, Running, Over };
enum Result : int { Victory = 1, Fail, Draw };
constexpr double SearchSeconds = 5, ReadySeconds = 4, ContestSeconds = 30;
constexpr double HelpSeconds = 12;    // until the others give something
constexpr double ResultSeconds = 20;  // until others may play again
constexpr std::string_view Own = "pkPlayer1", Other = "pkPlayer2";

// What the others give to the person and to whoever plays against her; in turn, so that she may win, lose or draw.
constexpr struct { std::string_view own, other; } Help[] = {{"307", "306"}, {"304", "307"}, {"306", "306"}};

Value newest(const Room& room) { return room.rules()["contest"]; }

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

// As the first of the two sees it.
Record resultOf(const Value& contest) {
  constexpr std::string_view Gains[] = {"+120", "+20", "+60"};
  const std::int64_t own = contest[Own]["score"].whole(), other = contest[Other]["score"].whole();
  const Result result = own > other ? Victory : own < other ? Fail : Draw;
  Record scores = Value::list({Value::map({{"text", "礼物"}, {"score", Gains[result - 1]}})});
  if (result == Victory && contest[Own]["winNum"].whole() > 0)
    scores.add(Value::map({{"text", "连胜"}, {"score", "+30"}}));
  Record card = Value::map(
      {{"result", int(result)}, {"grad", "黄金 II"}, {"gradScore", 300}, {"totalScore", 400}, {"scoreInfo", scores}});
  const Value mvp = contest[Own]["mvp"];
  return mvp && result != Draw ? card.set("mvp", mvp) : card;
}

}  // namespace

// A contest goes on only where it has begun, and ends as people's presents say.
void show(Room& room, const Value& record) {
  const Value last = newest(room);
  const bool follows = record["stage"].whole() == Found || last["record"]["pkId"] == record["pkId"];
  if (last["isOwn"].flag() || !follows) return;
  Record next = record.clone();
  if (record["stage"].whole() == Over) next.part("resultInfo", Value::map()).merge(resultOf(last["record"]));
  keep(room, next, false);
  tell(room, next);
}

void cheer(Room& room, const Value& giver, std::string_view receiver, int coins) {
  if (newest(room)["record"]["stage"].whole() != Running) return;
  Record contest = room.rules().part("contest").part("record");
  for (const std::string_view side : {Own, Other}) {
    if (!sameId(contest[side]["kanuid"], receiver)) continue;
    Record player = contest.part(side), given = player.part("given", Value::map());
    const std::string id = giver["kanuid"].text();
    given.set(id, given[id].whole() + coins);
    player.set("score", player["score"].whole() + coins);
    if (given[id].whole() >= player["mvp"]["contribute"].whole()) {
      player.set("mvpAvatar", giver["avatar"])
          .set("mvp",
               Value::map({{"avatar", giver["avatar"]}, {"nickName", giver["name"]}, {"contribute", given[id]}}));
    }
    tell(room, recordNow(room));
  }
}

void search(Rooms& rooms, Room& room, const Value& person, Record past) {
  const std::int64_t played = past["played"].whole();
  past.set("played", played + 1);
  const auto& [ownGift, otherGift] = Help[played % std::int64_t(std::size(Help))];
  const Value own = playerOf(room.find(person["kanuid"].text()), past["wins"]),
              other = playerOf(somebodyBut(room, {person["kanuid"].text()}), 0);
  const Value id = "own" + std::to_string(played);
  keep(room, Value::map({{"stage", int(Searching)}, {"pkId", id}}), true);

  double at = 0;
  const auto then = [&](double seconds, std::function<void(Room & there, const Value& contest)> act) {
    rooms.later(room, at += seconds, [id, act = std::move(act)](Room& there) {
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
  then(ContestSeconds - 2 * HelpSeconds, [=](Room& there, const Value& contest) mutable {
    const Value result = resultOf(contest);
    past.set("wins", result["result"].whole() == Victory ? past["wins"].whole() + 1 : 0);
    begin(there, Value::map({{"stage", int(Over)}, {"pkId", id}, {"resultInfo", result}}));
  });
  then(ResultSeconds, [](Room& there, const Value&) { there.rules().remove("contest"); });
}

bool plays(const Room& room) {
  const Value last = newest(room);
  return last["isOwn"].flag() && last["record"]["stage"].whole() != Over;
}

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
  Record record = last["record"].clone();
  if (record.has("countDown")) record.set("countDown", std::max<std::int64_t>(record["countDown"].whole() - passed, 0));
  for (const std::string_view player : {Own, Other}) {
    if (!record[player].has("propList")) continue;
    for (Record& prop : record.part(player).part("propList").parts()) {
      prop.set("curTime", prop["curTime"].whole() + passed);
    }
  }
  return record;
}

}  // namespace kx::service::user_pk
