/*
 * Runs the small rooms for two that belong to a parent room: who sits there, how long they have
 * been together, how warm they are and when the hut closes. The state lies in the hut's info and
 * seats. "since" is where the age is counted from, and "closes" appears once one of the pair
 * leaves. moveIn starts all of it anew, warm and leave change it, and listed, welcome and pong
 * report it. Each `now` must come from the same clock, because ages and remaining times are
 * differences.
 */
#include "local_service/loveHut.h"

#include <algorithm>
#include <string>

#include "local_service/Room.h"
#include "local_service/wayTo.h"

namespace kx::service::love_hut {
namespace {

constexpr int SecondsToStay = 29;
enum Event : int { Intimacy = 5001, Heat = 5002 };
enum Presence : int { Expected = 3, Gone = 4 };
enum State : int { Open = 1, Closing = 4 };

// Leads a phone into a room of the game; `more` is what the entry asks for besides the room.
// In the order of their seats.
Value couple(const Room& hut) {
  Record both = Value::list();
  // Going by place first gives the order of the seats, however "player_info" is sorted. An empty
  // seat only makes the list shorter.
  for (const int place : {1, 2}) {
    for (const Value& each : hut.info()["player_info"].items()) {
      if (each["position"].whole() == place) both.add(each);
    }
  }
  return both;
}

std::int64_t age(const Room& hut, double now) { return std::int64_t(now - hut.info()["since"].num()); }

}  // namespace

bool isHut(const Room& room) { return room.info().has("parent"); }

void open(Room& hut, double now) {
  Record info = hut.info();
  // Turns a length into a starting moment: with 120 seconds at time 1'000, "since" becomes 880,
  // and age gives 120 again.
  info.set("since", now - info["duration_second"].num());
}

void moveIn(Room& hut, const Value& guest, const Value& target, double now) {
  Record info = hut.info();
  // A copy, because the loop below makes people leave while it walks through them.
  const Value last = hut.people().copy();
  for (const Value& each : last.items()) hut.leave(each["kanuid"].text());
  for (const int place : {1, 2}) {
    // Place 1 is the guest's and place 2 the target's; each is emptied before somebody new is put
    // there.
    hut.seats().empty({hut.seats().gameFlag(), place});
    hut.seats().put(place == 1 ? guest : target, {hut.seats().gameFlag(), place}).set("user_status", Expected);
  }
  // "closes" has to go as well, or listed would go on hiding the hut and leave would keep the old
  // closing time.
  info.set("since", now).set("intimate_value", 0).set("hot_value", 0).remove("closes");
}

Value listed(const Room& hut, double now) {
  const Value both = couple(hut);
  // Both places must be taken, as both[0] and both[1] are read below; a hut that is closing is
  // left out too.
  if (both.size() < 2 || hut.info().has("closes")) return {};
  return Value::map(
      {{"roomid", hut.id()},
       {"goto", wayTo(hut.id(), Value::map({{"entry", "loveSmallRoom"}, {"parentRoomId", hut.info()["parent"]}}))},
       {"dating_guest", both[0]},
       {"dating_object", both[1]},
       {"intimate_value", hut.info()["intimate_value"]},
       {"intimate_threshold", hut.info()["intimate_threshold"]},
       {"duration_second", age(hut, now)}});
}

Value welcome(const Room& hut, Record entered, double now) {
  Record players = Value::list();
  // The warmth belongs to the hut, so both players get the same numbers, each on a copy of his
  // entry.
  for (const Value& each : couple(hut).items()) {
    players.add(each.copy()
                    .set("voice_state", each["mic_status"])
                    .set("video_state", each["video_status"])
                    .set("intimate_value", hut.info()["intimate_value"])
                    .set("intimate_threshold", hut.info()["intimate_threshold"]));
  }
  return entered.set("player_info", players)
      .set("duration_second", age(hut, now))
      .set("back_goto", wayTo(hut.info()["parent"].text()));
}

Value pong(const Room& hut, double now) {
  Record gone = Value::list();
  for (const Value& each : couple(hut).items()) {
    if (each["user_status"].whole() == Gone) gone.add(each["kanuid"]);
  }
  Record state = Value::map({{"durationSecond", age(hut, now)}, {"status", gone.empty() ? Open : Closing}});
  if (gone.empty()) return state;
  const auto left = std::int64_t(hut.info()["closes"].num() - now);
  // Stays at 0 once the closing time has passed.
  return state.set("leaveSeatUsers", gone).set("remainingTimeSecond", std::max<std::int64_t>(left, 0));
}

// "play" is 1 only for the hearts that cross the threshold: with 100 to reach, 10 more at 95 give
// 1, and the next ones, from 105 on, give 0. The warmth itself goes on growing beyond it.
void warm(Room& hut, int hearts) {
  Record info = hut.info();
  const std::int64_t before = info["intimate_value"].whole(), full = info["intimate_threshold"].whole();
  info.set("intimate_value", before + hearts).set("hot_value", info["hot_value"].whole() + hearts);
  hut.push(Value::map({{"eventid", Intimacy},
                       {"tip", "亲密值增加" + std::to_string(hearts)},
                       {"play", int(before < full && before + hearts >= full)},
                       {"currentIntimateValue", before + hearts},
                       {"thresholdIntimateValue", full}}));
  hut.push(Value::map({{"eventid", Heat}, {"heatValue", info["hot_value"]}}));
}

void leave(Room& hut, std::string_view user, double now) {
  Record info = hut.info();
  // Asked before hut.leave, while he still has his seat. Somebody without a seat leaves without
  // closing the hut.
  const bool isOfCouple = hut.seats().placeOf(user).has_value();
  // The first of the two to leave sets the time, and the second does not put it off.
  if (isOfCouple && !info.has("closes")) info.set("closes", now + SecondsToStay);
  hut.leave(user);
}

}  // namespace kx::service::love_hut
