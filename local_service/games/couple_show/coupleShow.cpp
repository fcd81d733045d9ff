/*
 * Runs the couple show as a cycle of stages: guests gather, meet, choose, and those who chose each
 * other remain as couples. The state lies in the room's info: the stage, the guests under
 * dating_info, what each giver has given and the mvp. Calls to goOn move the cycle, choose and
 * warm change single guests, and each of them tells the phones with a packet. The Act table and
 * the CoupleShow class at the end connect these functions to the crowd and to the room's events.
 */
#include "local_service/games/couple_show/coupleShow.h"

#include <algorithm>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "local_service/room/Bonds.h"
#include "local_service/room/Crowd.h"
#include "local_service/room/Game.h"
#include "local_service/room/Room.h"
#include "local_service/room/presents.h"

namespace kx::service::couple_show {
namespace {

enum Stage : int { Gathering, Meeting, Choosing, Couples };
enum Event : int { StageBegins = 1001, CrownAndHearts = 1003, Mvp = 1004, Guests = 1005 };
constexpr int GameType = 14;
constexpr std::string_view List = "dating_info";

// Returns the list inside the room's info, so changes to its records change the room. Use clone
// for anything that should stay as it is.
Record guests(Room& room) { return room.info().part(List); }

// Those who have chosen each other and are still here, side by side. Phones show the first two large, which are the
// warmest.
Value couplesOf(Room& room) {
  Record guests = Value::list();
  for (const Value& guest : room.info()[List].items()) {
    if (room.find(guest["kanuid"].text())) guests.add(guest);
  }
  std::vector<std::pair<Value, Value>> pairs;
  for (const Value& one : guests.items()) {
    for (const Value& other : guests.items()) {
      // Both orders of a pair come up in the loops. Keeping only the one with the lower position
      // first adds each couple once.
      const bool isFirst = one["position"].whole() < other["position"].whole();
      if (isFirst && sameId(one["like_kanuid"], other["kanuid"]) && sameId(other["like_kanuid"], one["kanuid"])) {
        pairs.emplace_back(one, other);
      }
    }
  }
  // The warmest come first by the sum of both: 30 and 5 make 35 and stand before 20 and 10 with
  // 30. Equal sums keep their order.
  std::ranges::stable_sort(pairs, std::greater(), [](const auto& pair) {
    return pair.first["like_value"].whole() + pair.second["like_value"].whole();
  });
  Record couples = Value::list();
  for (const auto& [one, other] : pairs) couples.add(one).add(other);
  return couples;
}

// Expects partners side by side, as couplesOf leaves them: 0 with 1, 2 with 3.
void enrol(Room& room) {
  const Value couples = guests(room);
  for (int at = 0; at + 1 < couples.size(); at += 2) room.unite(couples[at], couples[at + 1]);
}

void tell(Room& room, int event, Record packet) {
  room.push(packet.set("eventid", event).set(List, guests(room).clone()));
}

// Adds up what each giver has given. The mvp changes only when another giver has strictly more, so
// at 50 against 50 the former one stays and nothing is pushed.
void honour(Room& room, const Value& giver, int hearts) {
  Record info = room.info(), given = info.part("given", Value::map());
  const std::string id = giver["kanuid"].text(), best = info["mvp"]["kanuid"].text();
  given.set(id, given[id].whole() + hearts);
  if (id == best || given[id].whole() <= given[best].whole()) return;
  Record mvp = Value::map();
  for (const std::string_view key : {"kanuid", "name", "avatar", "sex"}) mvp.set(key, giver[key]);
  info.set("mvp", mvp.set("maskState", giver["maskState"].whole()));
  room.push(mvp.copy().set("eventid", Mvp));
}

}  // namespace

void goOn(Room& room) {
  Record info = room.info();
  // Counted before the list may shrink to the couples, to know later whether somebody was left
  // out.
  const int before = int(info["stage"].whole()), seated = guests(room).size();
  // Four stages in a circle: 0, 1, 2, 3 and then 0 again.
  int stage = (before + 1) % (Couples + 1);
  if (stage == Couples) {
    const Value couples = couplesOf(room);
    if (couples.empty()) {
      // Without a couple the show skips the last stage and gathers guests anew.
      stage = Gathering;
    } else {
      info.set(List, couples);
      room.rules().set("pair", Value::list({couples[0], couples[1]}));  // of whom people still know later
      enrol(room);
    }
  }
  if (stage == Gathering) {
    // The next round starts without old hearts, choices or crowns.
    for (Record& guest : guests(room).parts()) guest.remove("like_value").remove("like_kanuid").remove("crown");
    info.remove("mvp").remove("given");
  }
  room.enterStage(stage);
  const bool leavesOut = stage == Couples && guests(room).size() < seated;
  tell(room, StageBegins,
       Value::map({{"stage", stage},
                   {"preStage", before},
                   {"tip", leavesOut ? "没有互相选中的嘉宾先下台了，下一局点空位可以再来" : ""}}));
  if (stage == Gathering) room.freeKeptSeats();
}

void choose(Room& room, std::string_view guest, std::string_view liked) {
  // A choice outside the choosing stage is ignored without a word.
  if (room.info()["stage"].whole() != Choosing) return;
  room.seats().find(guest).set("like_kanuid", liked);
  tell(room, Guests, Value::map());
}

void warm(Room& room, const Value& giver, std::string_view guest, int hearts) {
  Record record = room.seats().find(guest);
  const bool isGuest = record && room.seats().placeOf(guest)->flag == room.seats().gameFlag();
  const std::int64_t stage = room.info()["stage"].whole();
  // Hearts count only for guests on the game's seats, and not while they gather.
  if (!isGuest || stage == Gathering) return;
  record.set("like_value", record["like_value"].whole() + hearts);
  const std::string crowned = crownWarmest(guests(room));
  if (stage == Couples) {
    // New hearts can change which couple is warmest, so the list is sorted again and the bonds are
    // renewed from it.
    room.info().set(List, couplesOf(room));
    enrol(room);
    tell(room, Guests, Value::map());  // phones no longer look at single guests
  } else {
    room.push(Value::map({{"eventid", CrownAndHearts},
                          {"crownId", crowned},
                          {"kanuid", guest},
                          {"heartBeatValue", record["like_value"]}}));
  }
  honour(room, giver, hearts);
}

// ---- What it adds to the room

namespace {

// Whoever belongs to somebody on stage likes nobody else.
void like(Crowd& crowd, const Value& user, const Value& step) {
  Room& room = crowd.room();
  const auto lovedHere = [&room](std::string_view id) {
    const std::vector<std::string> loves = room.bonds().lovesOf(id).keys();
    const auto love = std::ranges::find_if(loves, [&](const std::string& one) { return bool(room.seats().find(one)); });
    return love == loves.end() ? "" : *love;
  };
  const std::string id = user["kanuid"].text(), own = lovedHere(id), whom = own.empty() ? step["whom"].text() : own;
  if (const std::string rival = lovedHere(whom); rival.empty() || rival == id) choose(room, id, whom);
}

// Of the one whom he has chosen, and who has chosen him.
void beGladOf(Crowd& crowd, const Value& user, const Value& step) {
  Room& room = crowd.room();
  const Value own = room.seats().find(user["kanuid"].text()), other = room.seats().find(step["whom"].text());
  // The choice must be mutual, and he speaks only once the couples have been revealed.
  const bool areCouple = sameId(own["like_kanuid"], step["whom"]) && sameId(other["like_kanuid"], user["kanuid"]);
  if (areCouple && room.info()["stage"].whole() == Couples) crowd.say(user, step["line"]);
}

constexpr Act Acts[] = {
    {"isGladOf", beGladOf},
    {"leads", [](Crowd& crowd, const Value&, const Value&) { goOn(crowd.room()); }},
    {"likes", like},
};

class CoupleShow final : public Game {
 public:
  using Game::Game;
  std::span<const Act> acts() const override { return Acts; }
  // Whoever goes is no half of a couple any more. The person may come back, and has chosen as before.
  void leaves(std::string_view user) override {
    // Since choose acts only in the choosing stage, leaving at another time changes no choice.
    if (user != m_person && m_room.seats().find(user)) choose(m_room, user, "");
  }
  void warmed(const Value& giver, std::string_view guest, int hearts) override {
    couple_show::warm(m_room, giver, guest, hearts);
  }
  // The next game in this room must not inherit the givers' sums or the mvp.
  void replaced() override { m_room.info().remove("mvp").remove("given"); }
};

}  // namespace

// Gives null for a room of another model type.
std::shared_ptr<Game> begin(const GamePlace& place) {
  return place.room.info()["model_type"].whole() == GameType ? std::make_shared<CoupleShow>(place) : nullptr;
}

}  // namespace kx::service::couple_show
