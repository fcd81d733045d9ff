/*
 * Runs a room for two as a Game: moveIn seats a pair and starts the hut afresh, LoveHut then
 * answers the room's calls, and listed describes the hut while both are there. The state lies in
 * the hut's info, not in LoveHut: "since" gives its age, "closes" the moment it ends,
 * "intimate_value" and "hot_value" what gifts brought. Who sits where, and who has gone, is read
 * from "player_info".
 */
#include "local_service/room/loveHut.h"

#include <algorithm>
#include <string>

#include "local_service/core/wayTo.h"
#include "local_service/room/Room.h"

namespace kx::service::love_hut {
namespace {

constexpr int SecondsToStay = 29;
enum Event : int { Intimacy = 5001, Heat = 5002 };
enum Presence : int { Expected = 3, Gone = 4 };
enum State : int { Open = 1, Closing = 4 };

// In the order of their seats.
Value couple(const Room& hut) {
  // "player_info" may come in another order. Going through the places puts seat 1 first, and
  // listed() relies on that when it names guest and object.
  Record both = Value::list();
  for (const int place : {1, 2}) {
    for (const Value& each : hut.info()["player_info"].items()) {
      if (each["position"].whole() == place) both.add(each);
    }
  }
  return both;
}

// Both live there, or are expected: the hut stays open.
bool isWhole(const Room& hut) {
  const Value both = couple(hut);
  // None of nobody has gone, so a hut without a couple counts as whole, too. That is why listed()
  // also asks for two.
  return std::ranges::none_of(both.items(), [](const Value& each) { return each["user_status"].whole() == Gone; });
}

std::int64_t age(const Room& hut) { return std::int64_t(hut.unixTime() - hut.info()["since"].num()); }

}  // namespace

void moveIn(Room& hut, const Value& guest, const Value& target) {
  Record info = hut.info();
  // A copy, because leave() may change the list that the loop walks through.
  const Value last = hut.people().copy();
  for (const Value& each : last.items()) hut.leave(each["kanuid"].text());
  for (const int place : {1, 2}) {
    hut.seats().empty({hut.seats().gameFlag(), place});
    const Value& each = place == 1 ? guest : target;
    // Who brings no "mic_status" counts as open. Any state but open, a locked one included,
    // becomes closed.
    const bool isOpen = each["mic_status"].whole(MediaOpen) == MediaOpen;  // a hut has no host who could unlock it
    hut.seats()
        .put(each, {hut.seats().gameFlag(), place})
        .set("user_status", Expected)
        .set("mic_status", int(isOpen ? MediaOpen : MediaClosed));
  }
  // "closes" goes with the last pair's countdown, while "intimate_threshold" stays as it was.
  info.set("since", hut.unixTime()).set("intimate_value", 0).set("hot_value", 0).remove("closes");
}

Value listed(const Room& hut) {
  const Value both = couple(hut);
  // One who is Gone is enough to take the hut off the list, even while the other still sits there.
  if (both.size() < 2 || !isWhole(hut)) return {};
  return Value::map(
      {{"roomid", hut.id()},
       {"goto", wayTo(hut.id(), Value::map({{"entry", "loveSmallRoom"}, {"parentRoomId", hut.info()["parent"]}}))},
       {"dating_guest", both[0]},
       {"dating_object", both[1]},
       {"intimate_value", hut.info()["intimate_value"]},
       {"intimate_threshold", hut.info()["intimate_threshold"]},
       {"duration_second", age(hut)}});
}

// ---- What it adds to the room

namespace {

Value welcomeTo(const Room& hut, Record entered) {
  Record players = Value::list();
  for (const Value& each : couple(hut).items()) {
    // Copies, so that the extra fields reach only whoever enters and not the hut's own
    // "player_info".
    players.add(each.copy()
                    .set("voice_state", each["mic_status"])
                    .set("video_state", each["video_status"])
                    .set("intimate_value", hut.info()["intimate_value"])
                    .set("intimate_threshold", hut.info()["intimate_threshold"]));
  }
  return entered.set("player_info", players)
      .set("duration_second", age(hut))
      .set("back_goto", wayTo(hut.info()["parent"].text()));
}

Value pongOf(const Room& hut) {
  Record gone = Value::list();
  for (const Value& each : couple(hut).items()) {
    if (each["user_status"].whole() == Gone) gone.add(each["kanuid"]);
  }
  Record state = Value::map({{"durationSecond", age(hut)}, {"status", gone.empty() ? Open : Closing}});
  if (gone.empty()) return state;
  // Needed only once somebody has gone. If "closes" is 1029, a ping at 1010 reads 19, and one at
  // 1040 reads 0 instead of -11.
  const auto left = std::int64_t(hut.info()["closes"].num() - hut.unixTime());
  return state.set("leaveSeatUsers", gone).set("remainingTimeSecond", std::max<std::int64_t>(left, 0));
}

// The two come closer by what a present costs.
void warm(Room& hut, int heat) {
  // Whole hearts only: a heat of 99 brings 9, and the rest isn't carried over to the next present.
  // "hot_value" gets all 99.
  const int hearts = heat / HeatOfACoin;
  Record info = hut.info();
  const std::int64_t before = info["intimate_value"].whole(), full = info["intimate_threshold"].whole();
  info.set("intimate_value", before + hearts).set("hot_value", info["hot_value"].whole() + heat);
  hut.push(Value::map({{"eventid", Intimacy},
                       {"tip", "亲密值增加" + std::to_string(hearts)},
                       {"play", int(before < full && before + hearts >= full)},
                       {"currentIntimateValue", before + hearts},
                       {"thresholdIntimateValue", full}}));
  hut.push(Value::map({{"eventid", Heat}, {"heatValue", info["hot_value"]}}));
}

class LoveHut final : public Game {
 public:
  explicit LoveHut(const GamePlace& place) : Game(place) {
    // Set back by the time that the hut has already lasted: with a "duration_second" of 600, age()
    // starts at 600.
    m_room.info().set("since", m_room.unixTime() - m_room.info()["duration_second"].num());
  }
  void leaves(std::string_view user) override {
    // Only somebody with a seat starts the countdown, and only while nobody is Gone, so the second
    // to leave doesn't prolong it. The call has to come before the seat is marked Gone, or
    // isWhole() is false and "closes" stays unset.
    if (m_room.seats().placeOf(user) && isWhole(m_room)) m_room.info().set("closes", m_room.unixTime() + SecondsToStay);
  }
  Value welcome(const Record& room) const override { return welcomeTo(m_room, room); }
  Value pong() const override { return pongOf(m_room); }
  // The number called hearts here is heat to warm(), which divides it by HeatOfACoin.
  void warmed(const Value& /*giver*/, std::string_view /*guest*/, int hearts) override { warm(m_room, hearts); }
};

}  // namespace

std::shared_ptr<Game> begin(const GamePlace& place) {
  // Null in a room that is no hut.
  return place.room.isHut() ? std::make_shared<LoveHut>(place) : nullptr;
}

}  // namespace kx::service::love_hut
