#include "local_service/room/userPk.h"

#include <algorithm>
#include <functional>
#include <iterator>
#include <string>
#include <string_view>

#include "local_service/room/Room.h"
#include "local_service/room/Rooms.h"

namespace kx::service::user_pk {
namespace {

enum Stage : int { Pending = 1, Searching, Found, Running, Over };
enum Result : int { Victory = 1, Fail, Draw };
constexpr double SearchSeconds = 5, ReadySeconds = 4, HalfSeconds = 15;
constexpr double ResultSeconds = 20;  // until others may play again

// He meets them in turn.
struct Outcome {
  Result result;
  int own, other;  // scores
  std::string_view gain;
};
constexpr Outcome Outcomes[] = {{Victory, 5200, 1314, "+120"}, {Fail, 520, 1314, "+20"}, {Draw, 1314, 1314, "+60"}};

Value newest(const Room& room) { return room.rules()["contest"]; }

void keep(Room& room, const Value& record, double now, bool isOwn) {
  room.rules().set("contest", Value::map({{"record", record}, {"since", now}, {"isOwn", isOwn}}));
}

void tell(Room& room, const Value& record) {
  constexpr int Activity = 601;
  room.push(record.copy().set("eventid", Activity).set("messageID", "room_pk_data"));
}

Value somebodyBut(const Room& room, const Value& person) {
  Value found;
  for (const Value& each : room.people().items()) {
    if (!sameId(each["kanuid"], person["kanuid"])) found = each;
  }
  return found;
}

Record playerOf(const Value& user, const Value& wins) {
  return Value::map({{"kanuid", user["kanuid"]},
                     {"nickName", user["name"]},
                     {"avatar", user["avatar"]},
                     {"winNum", wins.whole()},
                     {"addition", 0},
                     {"score", 0}});
}

Value resultOf(const Outcome& outcome, const Value& helper) {
  Record result = Value::map({{"result", int(outcome.result)},
                              {"grad", "黄金 II"},
                              {"gradScore", 300},
                              {"totalScore", 400},
                              {"scoreInfo", Value::list({Value::map({{"text", "礼物"}, {"score", outcome.gain}})})}});
  if (outcome.result == Draw) return result;
  return result.set(
      "mvp", Value::map({{"avatar", helper["avatar"]}, {"nickName", helper["name"]}, {"contribute", outcome.own / 2}}));
}

}  // namespace

// A contest goes on only where it has begun.
void show(Room& room, const Value& record, double now) {
  const Value last = newest(room);
  const bool follows = record["stage"].whole() == Found || last["record"]["pkId"] == record["pkId"];
  if (last["isOwn"].flag() || !follows) return;
  keep(room, record, now, false);
  tell(room, record);
}

void search(Rooms& rooms, Room& room, const Value& person, Record past) {
  const std::int64_t played = past["played"].whole();
  past.set("played", played + 1);
  const Outcome& outcome = Outcomes[played % std::int64_t(std::size(Outcomes))];
  const Value opponent = somebodyBut(room, person), helper = room.find(room.host());
  const Record own = playerOf(room.find(person["kanuid"].text()), past["wins"]), other = playerOf(opponent, 0);
  const Value id = "own" + std::to_string(played);
  keep(room, Value::map({{"stage", int(Searching)}, {"pkId", id}}), rooms.now(), true);

  double at = 0;
  const auto then = [&](double seconds, const Value& record, std::function<void()> act = {}) {
    rooms.later(room, at += seconds, [&rooms, id, record = record.copy().set("pkId", id), act](Room& there) {
      if (newest(there)["record"]["pkId"] != id) return;
      keep(there, record, rooms.now(), true);
      tell(there, record);
      if (act) act();
    });
  };
  const auto stage = [&](Stage now, const Value& first, const Value& second) {
    return Value::map({{"stage", int(now)}, {"pkPlayer1", first}, {"pkPlayer2", second}});
  };
  const Value smoke = Value::map({{"type", 2}, {"beginTime", 0}, {"endTime", 12}, {"curTime", 0}});
  then(SearchSeconds, stage(Found, own, other));
  then(ReadySeconds,
       stage(Running, own.copy().set("propList", Value::list({smoke})), other).set("countDown", 2 * HalfSeconds));
  then(HalfSeconds, stage(Running, own.copy().set("score", outcome.own).set("mvpAvatar", helper["avatar"]),
                          other.copy().set("score", outcome.other).set("mvpAvatar", opponent["avatar"]))
                        .set("countDown", HalfSeconds));
  then(HalfSeconds, Value::map({{"stage", int(Over)}, {"resultInfo", resultOf(outcome, helper)}}),
       [past, won = outcome.result == Victory]() mutable { past.set("wins", won ? past["wins"].whole() + 1 : 0); });
  rooms.later(room, at + ResultSeconds, [id](Room& there) {
    if (newest(there)["record"]["pkId"] == id) there.rules().remove("contest");
  });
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

Value recordNow(const Room& room, double now) {
  const Value last = newest(room);
  if (!last) return Value::map({{"stage", int(Pending)}, {"pkId", ""}});
  const auto passed = std::int64_t(now - last["since"].num());
  Record record = last["record"].clone();
  if (record.has("countDown")) record.set("countDown", std::max<std::int64_t>(record["countDown"].whole() - passed, 0));
  for (const std::string_view player : {"pkPlayer1", "pkPlayer2"}) {
    if (!record[player].has("propList")) continue;
    for (Record& prop : record.part(player).part("propList").parts()) {
      prop.set("curTime", prop["curTime"].whole() + passed);
    }
  }
  return record;
}

}  // namespace kx::service::user_pk
