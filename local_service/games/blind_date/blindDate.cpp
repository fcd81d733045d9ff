/*
 * Runs a show in which guests light lamps for a target on seat 1, who chooses one of them. Lamps,
 * love, courting and support stand in the seats' records under "friend_info", and the target's
 * record also holds her choice as "heart_beat". That goes from Chosen to Announced, after which
 * match() takes both off their seats and makes them a pair. The BlindDate class turns gifts and
 * the crowd's acts into these changes and times the reveal, which waits until a choice has been
 * made.
 */
#include "local_service/games/blind_date/blindDate.h"

#include <functional>
#include <string>
#include <utility>

#include "local_service/room/Crowd.h"
#include "local_service/room/Game.h"
#include "local_service/room/NextUp.h"
#include "local_service/room/Room.h"
#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"

namespace kx::service::blind_date {
namespace {

constexpr int SeatFlag = 6, Center = 1;
// Gifts of the guests, and those of the target.
constexpr std::string_view GoodCard = "310", BurstLight = "311", FirstSight = "319", Sorry = "320";
enum Event : int {
  LampChanged = 801,
  LampBurst = 802,
  TurnedDown = 804,
  Loved = 805,
  Confesses = 806,
  Matched = 807,
  LightsSwitched = 808,
  Supported = 810,
  SupportSwitched = 811,
  HeartStage = 813,
};
// The steps of "heart_beat". announce() goes on from Chosen alone and the match from Announced
// alone, so neither happens out of turn.
enum Stage : int { Chosen = 2, Announced = 3 };

// Empty while seat 1 is free, which callers take for "no show is running".
Record target(Room& room) {
  for (const Record& each : room.info().part("friend_info").parts()) {
    if (each["position"].whole() == Center) return each;
  }
  return {};
}

void tell(Room& room, int event, Record packet) { room.push(packet.set("eventid", event)); }

// The record and the packet name the same value differently, such as "light_status" and
// "newLightStatus", hence both `key` and `field`. For somebody without a seat nothing is stored or
// told.
void change(Room& room, int event, std::string_view guest, std::string_view key, std::string_view field, int value) {
  Record record = room.seats().find(guest);
  if (!record) return;
  record.set(key, value);
  tell(room, event, Value::map({{"kanuid", guest}, {field, value}}));
}

void tellHeart(Room& room, int stage, std::string_view chosen) {
  Record one = target(room);
  if (!one) return;
  // Kept in the target's own record, so the choice can be found only while she has the middle
  // seat.
  one.set("heart_beat", Value::map({{"kanuid", chosen}, {"stage", stage}}));
  tell(room, HeartStage,
       Value::map({{"kanuid", one["kanuid"]}, {"datingStage", stage}, {"datingHeartBeatKanuid", chosen}}));
}

}  // namespace

void light(Room& room, std::string_view guest, int lamp) {
  // A burst is stored like any other lamp, but has an event of its own.
  change(room, lamp == Burst ? LampBurst : LampChanged, guest, "light_status", "newLightStatus", lamp);
}

void love(Room& room, std::string_view guest, bool loved) {
  change(room, Loved, guest, "love_status", "loveStatus", loved);
}

void court(Room& room, std::string_view guest, bool confesses) {
  change(room, Confesses, guest, "court", "action", confesses);
}

void choose(Room& room, std::string_view guest) {
  // A reveal that is already prepared waits for this stage, and lookAround() starts it.
  tellHeart(room, Chosen, guest);
  if (room.onChange) room.onChange();
}

void turnDown(Room& room, std::string_view guest) {
  // The love goes first, without a push of its own. The lamp put out afterwards is told as
  // TurnedDown, and favourite() passes over it from then on.
  if (Record record = room.seats().find(guest)) record.remove("love_status");
  change(room, TurnedDown, guest, "light_status", "newLightStatus", PutOut);
}

// Of those whose lamps burn for the target: the one she has set her hopes on, else the brightest.
std::string favourite(Room& room, std::string_view hoped) {
  std::string best;
  // Starting at Off means that a dark lamp is not chosen. Of two equally bright ones the earlier
  // in the list wins, and with none alight the result is empty.
  std::int64_t brightest = Off;
  for (const Value& each : room.info()["friend_info"].items()) {
    const std::int64_t lamp = each["light_status"].whole();
    if (each["position"].whole() == Center || lamp == PutOut) continue;
    if (lamp != Off && sameId(each["kanuid"], hoped)) return std::string(hoped);
    if (lamp <= brightest) continue;
    brightest = lamp;
    best = each["kanuid"].text();
  }
  return best;
}

void announce(Room& room) {
  const Value heart = target(room)["heart_beat"];
  // Anything but Chosen is passed over, so a choice is not announced twice.
  if (heart["stage"].whole() == Chosen) tellHeart(room, Announced, heart["kanuid"].text());
}

// Each target begins with dark lamps. Phones see to it by themselves.
void forgetTarget(Room& room) {
  // Clears lamps, courting and love. Support has its own clearSupport().
  for (Record& each : room.info().part("friend_info").parts())
    each.remove("light_status").remove("court").remove("love_status");
}

void match(Room& room, std::string_view guest) {
  // A copy of the id, since her seat is emptied before the last use of the pair.
  const std::string one = target(room)["kanuid"].text();
  const auto place = room.seats().placeOf(guest);
  // No match without a target, for a guest without a seat, or of the target with herself.
  if (one.empty() || !place || sameId(guest, one)) return;
  const auto withMicrophone = [&room](std::string_view user) -> Value {
    return room.find(user).copy().set("mic_status", room.seats().find(user)["mic_status"]);
  };
  // Both must be read before the seats are emptied, because the microphone state stands in the
  // seat's record.
  const Value pair[] = {withMicrophone(guest), withMicrophone(one)};
  room.seats().empty(*place);
  room.seats().empty({place->flag, Center});
  forgetTarget(room);
  room.unite(pair[0], pair[1]);
  // Show::facts() reads this pair to tell who found each other and whether both are still here.
  room.rules().set("pair", Value::list({pair[0], pair[1]}));
  tell(room, Matched, Value::map({{"kanuid", guest}}));
  if (room.onChange) room.onChange();
  if (room.onPair) room.onPair(pair[0], pair[1]);
}

void support(Room& room, std::string_view guest, int hearts) {
  Record record = room.seats().find(guest);
  // Support is for guests: the target gets none, nor does anybody without a seat.
  if (!record || record["position"].whole() == Center) return;
  record.set("support", record["support"].whole() + hearts);
  std::int64_t most = 0;
  std::string first;
  Record counts = Value::list();
  for (const Value& each : room.info()["friend_info"].items()) {
    counts.add(Value::map({{"kanuid", each["kanuid"]}, {"support", each["support"].whole()}}));
    // The crown needs more than 0 and goes to the first who reaches the most: with 5, 7 and 7 the
    // second guest wears it.
    if (each["support"].whole() <= most) continue;
    most = each["support"].whole();
    first = each["kanuid"].text();
  }
  // The marks are written anew for everybody, which takes the crown from its former wearer.
  for (Record& each : room.info().part("friend_info").parts())
    each.set("support_mark", sameId(each["kanuid"], first) ? 1 : 0);
  tell(room, Supported, Value::map({{"crownPlayer", first}, {"guestSupport", counts}}));
}

void switchLights(Room& room, int status) {
  Record info = room.info();
  // 0 pauses the crowd's lamps: the "lights" act reads this and waits.
  info.set("all_light_status", status);
  tell(room, LightsSwitched, Value::map({{"action", status}}));
}

void clearSupport(Room& room) {
  for (Record& each : room.info().part("friend_info").parts()) each.remove("support").remove("support_mark");
  tell(room, Supported, Value::map({{"crownPlayer", ""}}));
  // Told closed, then open, so phones end up with support open.
  for (const int open : {0, 1}) tell(room, SupportSwitched, Value::map({{"open", open}}));
}

// ---- What it adds to the room

namespace {

// Declared ahead because the table names both, while their bodies need the class, which in turn
// hands out the table.
void callUp(Crowd& crowd, const Value& user, const Value& step);
void reveal(Crowd& crowd, const Value& user, const Value& step);

constexpr Act Acts[] = {
    {"callsUp", callUp},
    {"reveals", reveal},
    {"lights",
     [](Crowd& crowd, const Value& user, const Value& step) {
       const std::string guest = user["kanuid"].text();
       const int lamp = int(step["lamp"].whole(On));
       // A room that has not set the switch counts as 1, not paused.
       const bool isPaused = crowd.room().info()["all_light_status"].whole(1) == 0;
       // A step played again does not lower a lamp or push it twice.
       const bool isDone = crowd.room().seats().find(guest)["light_status"].whole() >= lamp;
       if (target(crowd.room()) && !isPaused && !isDone) light(crowd.room(), guest, lamp);
     }},
    {"loves",
     [](Crowd& crowd, const Value&, const Value& step) {
       const std::string guest = step["whom"].text();
       // Not told again while the guest is loved already.
       if (crowd.room().seats().find(guest)["love_status"].whole() == 0) love(crowd.room(), guest, true);
     }},
    {"courts", [](Crowd& crowd, const Value&,
                  const Value& step) { court(crowd.room(), step["whom"].text(), !step["ends"].flag()); }},
    {"chooses",
     [](Crowd& crowd, const Value&, const Value& step) {  // once
       const std::string whom = favourite(crowd.room(), step["hopesFor"].text());
       // Without a burning lamp nobody is chosen, and a choice once made is not replaced.
       if (!whom.empty() && !target(crowd.room())["heart_beat"]) choose(crowd.room(), whom);
     }},
};

// Keeps just what the room's info cannot: the reveal still to come and how long to wait for it.
class BlindDate final : public Game {
 public:
  explicit BlindDate(const GamePlace& place) : Game(place), m_loop(place.loop), m_next(place) {}
  std::span<const Act> acts() const override { return Acts; }
  bool waits() const override { return m_loop.now() < m_waitsUntil; }
  bool isOnStage(std::string_view user) const override {
    const Value one = target(m_room);
    return m_room.seats().find(user)["court"].whole() == 1 || sameId(one["kanuid"], user) ||
           sameId(one["heart_beat"]["kanuid"], user);
  }
  // One seat stays free for whoever asks for it.
  void callUp(Crowd& crowd, const Value& sex, int role) {
    constexpr int MostGuests = 5;
    // The target stands in the same list and is taken off: six entries with her are five guests,
    // and no further guest is called.
    const int guests = m_room.info()["friend_info"].size() - int(bool(target(m_room)));
    if (const auto seat = freeSeat(role); seat && (role != Guest || guests < MostGuests))
      m_next.call(crowd, sex, *seat);
  }
  void gotUp(SeatPlace from) override {
    // Other seats do not matter here. When the target gets up, the prepared reveal and the wait go
    // with her, so neither reaches the next one.
    if (from.flag != SeatFlag || from.seat != Center) return;
    forgetTarget(m_room);
    m_reveal = {};
    m_waitsUntil = 0;
  }
  // The host tells everybody who was chosen, and brings the two together. Whoever takes longer is waited for, and the
  // next show with her.
  void reveal(Crowd& crowd, const Value& host, const Value& congratulations) {
    constexpr double Patience = 120;
    if (!target(m_room)) return;
    // If the target is the person, the choice may take a while, so the show waits for up to 120.
    // The reveal itself then sets a new end.
    if (sameId(target(m_room)["kanuid"], m_person)) m_waitsUntil = m_loop.now() + Patience;
    // Host and line are copied because this runs later. The crowd is held by reference and has to
    // outlive the timers.
    m_reveal = [this, &crowd, host, congratulations] {
      constexpr double Suspense = 8, Breath = 2;
      // Covers the whole course: announced at 0, matched at 8, congratulated at 10.
      m_waitsUntil = m_loop.now() + Suspense + Breath;
      announce(m_room);
      m_loop.after(Suspense, m_life, [this, &crowd, host, congratulations] {
        // Read again, as the target may have left in the meantime. Then there is no Announced
        // choice and no match.
        const Value heart = target(m_room)["heart_beat"];
        if (heart["stage"].whole() != Announced) return;
        match(m_room, heart["kanuid"].text());
        m_loop.after(Breath, m_life, [this, &crowd, host, congratulations] {
          if (m_room.find(host["kanuid"].text())) crowd.say(host, congratulations);
        });
      });
    };
    // She may have chosen before the host's step, and then the reveal starts at once.
    lookAround();
  }
  void lookAround() override {
    // Emptied before it runs, so it starts once, and a change of m_reveal on the way does not
    // destroy the function being run.
    if (m_reveal && target(m_room)["heart_beat"]["stage"].whole() == Chosen) std::exchange(m_reveal, nullptr)();
  }
  // 1: the target's. Whoever has named no role is a guest.
  std::optional<SeatPlace> freeSeat(int role) const override {
    constexpr int Seats = 7;
    // Role 1 gets the middle seat or nothing. Any other role gets the lowest free one from 2 to 7,
    // or none when these are taken.
    if (role == Center) return m_room.seats().free({SeatFlag, Center});
    for (int seat = Center + 1; seat <= Seats; ++seat) {
      if (const auto free = m_room.seats().free({SeatFlag, seat})) return free;
    }
    return {};
  }
  // Some gifts say what a guest thinks of the target, or she of him.
  bool takes(const Present& present) override {
    const std::string giver = present.giver["kanuid"].text();
    // A burst light and a good card change the giver's own record, the other two the receiver's.
    // Without a seat there the gift changes nothing.
    if (present.id() == BurstLight) light(m_room, giver, Burst);
    if (present.id() == GoodCard) love(m_room, giver, false);
    if (present.id() == FirstSight) love(m_room, present.receiver, true);
    if (present.id() == Sorry) turnDown(m_room, present.receiver);
    return present.id() == Sorry;
  }
  void warmed(const Value& /*giver*/, std::string_view guest, int hearts) override { support(m_room, guest, hearts); }

 private:
  static constexpr int Guest = 2;
  Loop& m_loop;
  NextUp m_next;
  // Empty unless a reveal is prepared. lookAround() and gotUp() empty it again.
  std::function<void()> m_reveal;
  double m_waitsUntil = 0;
  // Goes with both timers, which hold `this`. Declared last, it is destroyed before the members
  // that they use.
  Lifetime m_life;
};

void callUp(Crowd& crowd, const Value& /*user*/, const Value& step) {
  // The cast holds because these acts come from BlindDate::acts(), so the room's game is a
  // BlindDate.
  static_cast<BlindDate&>(*crowd.room().game).callUp(crowd, step["sex"], int(step["role"].whole()));
}

void reveal(Crowd& crowd, const Value& user, const Value& step) {
  static_cast<BlindDate&>(*crowd.room().game).reveal(crowd, user, step["line"]);
}

}  // namespace

// Null for a room whose game seats have another flag than 6.
std::shared_ptr<Game> begin(const GamePlace& place) {
  return place.room.seats().gameFlag() == SeatFlag ? std::make_shared<BlindDate>(place) : nullptr;
}

}  // namespace kx::service::blind_date
