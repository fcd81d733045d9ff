/*
 * Runs a matchmaking show through four stages: guests get ready, talk and collect hearts, one of
 * them chooses, and a found pair closes the round. The stage, the guest list and the state of the
 * choice lie in the room's info, and pushes about them go through tell. step checks whether a
 * notice fits the stage, and goOn picks the notice when the show should simply move on. The
 * Matchmaking class ties this to the room: it offers acts to scripts, looks at presents, and has
 * ShowGuests act for the guests.
 */
#include "local_service/games/matchmaking/matchmaking.h"

#include <algorithm>
#include <string>
#include <utility>

#include "local_service/games/matchmaking/ShowGuests.h"
#include "local_service/room/Crowd.h"
#include "local_service/room/Game.h"
#include "local_service/room/NextUp.h"
#include "local_service/room/Room.h"
#include "local_service/room/presents.h"
#include "platform/values/Text.h"

namespace kx::service::matchmaking {
namespace {

enum Stage : int { Ready, Talk, Choice, Love };
// An enumerator hides an enum's name in the same scope, so plain Choice below means the stage.
enum Choice : int { Open, Accepted, Refused };
// Counted from the first push of the show.
enum Push : int {
  // tell adds these places to a base number, so their order counts: a new entry in between would
  // move those after it, as far as HeartsChangedInChoice at 13. BigSeat starts anew at 15.
  TagsBegin,
  TagsEnd,
  TalkBegins,
  SupportersChanged,
  CrownChanged,
  Failed,
  ChoiceBegins,
  Countdown,
  SuitorAccepted,
  AllRefused,
  LoveBegins,
  PairFound,
  HeartsChanged,
  HeartsChangedInChoice,
  BigSeat = 15,
  BoxOpened,
  TeamScores,
  PropUsed
};
constexpr std::string_view List = "marry_infos", Chosen = "choose_stage";

int stageOf(const Room& room) { return int(room.info()["stage"].whole()); }
Value guests(const Room& room) { return room.info()[List]; }
std::vector<Record> guestsOf(Room& room) { return room.info().part(List).parts(); }

// Video shows count from 751 and others from 701, so TalkBegins, at place 2, goes out as 753 or
// 703.
void tell(Room& room, int push, Record packet) {
  const int first = room.info()["model_type"].whole() == Video ? 751 : 701;
  room.push(packet.set("eventid", first + push));
}

constexpr std::string_view TeamFields[] = {"teamModeType", "redTeamScore", "blueTeamScore", "bigSeatId"};
constexpr int NoBigSeat = -10;

// Before cameras, a game has its teams, their scores, and maybe a seat that is shown large.
void setTeams(Room& room, int mode) {
  room.info().set("teamModeType", mode).set("redTeamScore", 0).set("blueTeamScore", 0).set("bigSeatId", NoBigSeat);
}

// Guests keep nothing of their last game.
void clearGuests(Room& room) {
  for (Record& guest : guestsOf(room)) {
    for (const char* key :
         {"crown", "like_value", "contribute_list", "choose_kanuid", "has_card", "team", "openBox", "addition_now"})
      guest.remove(key);
  }
}

// Each change made here opens the choice again and replaces the guest list; an empty list ends a
// round. The packet gets a clone, apart from the list that the room goes on changing. A video show
// that returns to Ready also drops its teams in the same packet.
void enter(Room& room, Stage stage, int push, const Value& list) {
  Record info = room.info();
  room.enterStage(stage);
  info.set(Chosen, Open).set(List, list).remove("allowProp");
  Record packet = Value::map({{"stage", stage}, {List, list.clone()}});
  if (stage == Ready && info["model_type"].whole() == Video) {
    setTeams(room, 0);
    for (const std::string_view key : TeamFields) packet.set(key, info[key]);
  }
  tell(room, push, packet);
}

Value crownedOf(const Room& room) {
  for (const Value& guest : guests(room).items()) {
    if (guest["crown"].whole() == 1) return guest;
  }
  return {};
}

// Whoever chooses comes first, with his tags one by one.
Value chooserFirst(const Room& room) {
  // step has made sure that somebody wears the crown. With guests A, B, C and B crowned the list
  // becomes B, A, C, and the tags "x,y" become two entries. whoChooses, pairOf and refuse count on
  // the chooser at place 0 from here on.
  const Value crowned = crownedOf(room);
  Record tags = Value::list();
  for (const std::string& tag : split(crowned["tags"].text(), ",")) tags.add(tag);
  Record list = Value::list({crowned.copy().set("tags", tags)});
  for (const Value& guest : guests(room).items()) {
    if (!sameId(guest["kanuid"], crowned["kanuid"])) list.add(guest);
  }
  return list;
}

// An accepted suitor carries his own id in choose_kanuid, and that is the mark looked for here.
// The pair is the chooser and then the suitor; without a mark it is empty.
Value pairOf(const Room& room) {
  for (const Value& guest : guests(room).items()) {
    if (sameId(guest["choose_kanuid"], guest["kanuid"])) return Value::list({guests(room)[0], guest});
  }
  return {};
}

bool areHere(const Room& room, const Value& pair) {
  return std::ranges::all_of(pair.items(),
                             [&room](const Value& each) { return bool(room.find(each["kanuid"].text())); });
}

void wearCrown(Room& room, const Value& warmest) {
  for (Record& guest : guestsOf(room)) guest.set("crown", sameId(guest["kanuid"], warmest["kanuid"]) ? 1 : 0);
  tell(room, CrownChanged, Value::map({{"kanuid", warmest["kanuid"]}}));
}

// What somebody has given since the game began counts as one present.
void support(Record supporters, const Value& giver, int hearts) {
  std::int64_t given = hearts;
  // Runs backwards, so that a removal doesn't shift entries still to be seen. Somebody with 30 who
  // gives 20 more ends with one entry of 50.
  for (int i = supporters.size() - 1; i >= 0; --i) {
    if (!sameId(supporters[i]["kanuid"], giver["kanuid"])) continue;
    given += supporters[i]["value"].whole();
    supporters.removeAt(i);
  }
  supporters.add(Value::map({{"kanuid", giver["kanuid"]}, {"avatar", giver["avatar"]}, {"value", given}}));
  rank(supporters, "value");
}

void tellScores(Room& room) {
  // Both start at zero, so a team without hearts is still sent. Team 1 with 30 and 20 gives red
  // 50; guests with team 0 are left out.
  Record scores = Value::map({{"redTeamScore", 0}, {"blueTeamScore", 0}});
  for (const Value& guest : guests(room).items()) {
    const std::string_view team = guest["team"].whole() == 1 ? "redTeamScore" : "blueTeamScore";
    if (guest["team"].whole()) scores.set(team, scores[team].whole() + guest["like_value"].whole());
  }
  Record info = room.info();
  info.merge(scores);
  tell(room, TeamScores, scores);
}

// What a potion adds to each present, in percent.
int additionOf(const Room& room, const Value& guest) {
  // A potion that has run out is not removed; it stops counting once the time reaches its end.
  const Value addition = guest["addition_now"];
  return room.unixTime() < addition["ends"].num() ? int(addition["percent"].whole()) : 0;
}

void endChoice(Room& room) {  // nobody was accepted
  room.info().set(Chosen, Refused);
  tell(room, AllRefused, Value::map());
}

// After somebody's hearts have changed.
void tellWhoLeads(Room& room, const Record& guest) {
  if (room.info()["teamModeType"].whole() > 1) tellScores(room);
  // It takes more hearts to move the crown: at 50 against 50 it stays, at 51 it goes.
  if (guest["like_value"].whole() > crownedOf(room)["like_value"].whole()) wearCrown(room, guest);
}

}  // namespace

// Returns false and changes nothing when the notice doesn't fit the stage or its condition fails.
// goOn passes these notices as plain digits, so the order of the enum must stay.
bool step(Room& room, int notice) {
  enum { Start = 1, ToChoice, FailTalk, AfterCountdown, ToLove, FailChoice, HappyEnd };
  const int stage = stageOf(room);
  switch (notice) {
    case Start:
      if (stage != Ready) return false;
      clearGuests(room);
      enter(room, Talk, TalkBegins, guests(room));
      return true;
    case ToChoice:
      if (stage != Talk || !crownedOf(room)) return false;
      // Pushes the countdown and stays in Talk; AfterCountdown makes the change.
      tell(room, Countdown, Value::map());
      return true;
    case AfterCountdown:
      if (stage != Talk || !crownedOf(room)) return false;
      enter(room, Choice, ChoiceBegins, chooserFirst(room));
      return true;
    case ToLove:
      if (stage != Choice || !pairOf(room)) return false;
      // The list now holds the chooser and the suitor, in this order, and HappyEnd relies on that.
      enter(room, Love, LoveBegins, pairOf(room));
      return true;
    case FailTalk:
    case FailChoice:
      if (stage != Talk && stage != Choice) return false;
      enter(room, Ready, Failed, Value::list());
      return true;
    case HappyEnd:
      if (stage != Love) return false;
      if (!areHere(room, guests(room))) {
        enter(room, Ready, Failed, Value::list());
        return true;
      }
      // Whatever needs the pair must come before enter, which empties the list. The ids in couple
      // serve isOnStage and seeOffCouple afterwards.
      room.unite(guests(room)[0], guests(room)[1]);
      room.rules().set("couple", Value::list({guests(room)[0]["kanuid"], guests(room)[1]["kanuid"]}));
      room.rules().set("pair", guests(room));
      enter(room, Ready, PairFound, Value::list());
      return true;
    default: return false;
  }
}

void goOn(Room& room) {
  Record info = room.info();
  switch (stageOf(room)) {
    case Ready:
      if (guests(room).size() > 1) step(room, 1);  // nobody plays alone
      break;
    case Talk:
      step(room, !crownedOf(room) ? 3 : info["counted"].flag() ? 4 : 2);
      // The first call with a crown sends the countdown and stays in Talk, so counted becomes
      // true; the next call then sends notice 4, and leaving Talk resets it. Without a crown
      // notice 3 ends the round at once.
      info.set("counted", stageOf(room) == Talk);
      break;
    case Choice: step(room, pairOf(room) ? 5 : 6); break;
    default: step(room, 7);
  }
}

void clear(Room& room) {
  setTeams(room, 0);
  room.info().set(Chosen, Open).remove("allowProp").remove("counted");
  clearGuests(room);
}

// ---- Guests

void beginDescribing(Room& room, std::string_view guest) { tell(room, TagsBegin, Value::map({{"kanuid", guest}})); }

void describe(Room& room, std::string_view guest, std::string_view tags) {
  Record record = room.seats().find(guest);
  if (!record) return;
  record.set("tags", tags);
  tell(room, TagsEnd, Value::map({{"kanuid", guest}, {"tags", tags}}));
}

// Empty outside the choice and once it is settled. accept, refuse and refuseAll lean on this to
// ignore whatever comes too late.
std::string whoChooses(const Room& room) {
  const bool isOpen = stageOf(room) == Choice && room.info()[Chosen].whole() == Open;
  return isOpen ? guests(room)[0]["kanuid"].text() : "";
}

bool suits(const Room& room, std::string_view chooser, std::string_view suitor) {
  return room.find(chooser)["sex"] != room.find(suitor)["sex"];
}

void accept(Room& room, std::string_view chooser, std::string_view suitor) {
  Record info = room.info(), record = room.seats().find(suitor);
  if (whoChooses(room) != chooser || !record || chooser == suitor) return;
  info.set(Chosen, Accepted);
  record.set("choose_kanuid", suitor);
  tell(room, SuitorAccepted, Value::map({{"kanuid", suitor}}));
}

void refuse(Room& room, std::string_view suitor) {
  if (whoChooses(room).empty()) return;
  room.seats().find(suitor).set("has_card", true);
  const auto list = guests(room);
  // Place 0 is the chooser, who needs no card. With three guests the second suitor's card ends the
  // choice; until then it stays open.
  for (int i = 1; i < list.size(); ++i) {
    if (!list[i]["has_card"].flag()) return;
  }
  endChoice(room);
}

void refuseAll(Room& room, std::string_view chooser) {
  if (whoChooses(room) != chooser) return;
  const Value list = guests(room);
  for (int i = 1; i < list.size(); ++i) room.seats().find(list[i]["kanuid"].text()).set("has_card", true);
  endChoice(room);
}

void warm(Room& room, const Value& giver, std::string_view guest, int hearts) {
  Record record = room.seats().find(guest);
  if (stageOf(room) == Ready || !record || !record.has("position")) return;
  // Whole numbers round down: 11 hearts with 50 percent added become 11 + 5 = 16. The raised
  // number is also what the giver is credited with below.
  hearts += hearts * additionOf(room, record) / 100;
  record.set("like_value", record["like_value"].whole() + hearts);
  tell(room, stageOf(room) == Talk ? HeartsChanged : HeartsChangedInChoice,
       Value::map({{"kanuid", guest}, {"like_value", record["like_value"]}}));

  const Record supporters = record.part("contribute_list", Value::list());
  support(supporters, giver, hearts);
  tell(room, SupportersChanged, Value::map({{"kanuid", guest}, {"contribute_list", supporters.clone()}}));
  // After Talk the chooser is settled, so later hearts no longer move the crown or the team
  // scores.
  if (stageOf(room) == Talk) tellWhoLeads(room, record);
}

// ---- Before cameras

void start(Room& room, int mode, const std::vector<std::string>& red, const std::vector<std::string>& blue) {
  Record info = room.info();
  setTeams(room, mode);
  clearGuests(room);
  info.set("boxSwitch", 1);
  int place = 0;
  for (Record& guest : guestsOf(room)) {
    const auto isIn = [id = guest["kanuid"].text()](const auto& team) {
      return std::ranges::find(team, id) != team.end();
    };
    // For guests in neither list: in mode 2 places 0 and 1 get team 1 and places 2 and 3 team 2;
    // in mode 3 the first guest stands alone against the rest. Other modes give 0, no team.
    const int drawn = mode == 2 ? 1 + place / 2 : mode == 3 ? (place ? 2 : 1) : 0;
    guest.set("team", isIn(red) ? 1 : isIn(blue) ? 2 : drawn).set("openBox", 0);
    ++place;
  }
  room.enterStage(Talk);
  info.set(Chosen, Open);
  Record packet = Value::map({{"stage", int(Talk)}, {List, guests(room).clone()}, {"boxSwitch", 1}});
  for (const std::string_view key : TeamFields) packet.set(key, info[key]);
  tell(room, TalkBegins, packet);
}

void enlarge(Room& room, int seat) {
  Record info = room.info();
  info.set("bigSeatId", seat);
  tell(room, BigSeat, Value::map({{"bigSeatId", seat}}));
}

bool openBox(Room& room, std::string_view guest, std::string_view icon) {
  Record record = room.seats().find(guest);
  // One box for each guest and game: the mark stays until clearGuests or start takes it away.
  if (stageOf(room) != Talk || !record || record["openBox"].whole() == 1) return false;
  record.set("openBox", 1);
  tell(room, BoxOpened, Value::map({{"receiveKanuId", guest}, {"propsIcon", icon}}));
  return true;
}

std::span<const Prop> props() {
  // The numbers are hearts, added percent and seconds; the texts repeat them, so both must change
  // together. A prop is known by its place, which propsOf and takes count on.
  static constexpr Prop Props[] = {{"幸运珠", "prop_bead", "心动值立刻增加 52", 52, 0, 0},
                                   {"平底锅", "prop_pan", "敲掉对手 30 点心动值", -30, 0, 0},
                                   {"血瓶", "prop_potion", "30 秒内心动值 1.5 倍加成", 0, 50, 30}};
  return Props;
}

// Somebody without a list yet starts with three, two and one of the props, in the order of
// props().
Record propsOf(Record person) { return person.part("marry_props", Value::list({3, 2, 1})); }

bool useProp(Room& room, std::string_view guest, int hearts, int addition, int seconds) {
  Record record = room.seats().find(guest);
  if (stageOf(room) != Talk || !record) return false;
  // The sum stops at zero: 20 hearts with -30 give 0. Unlike in warm, a potion doesn't raise the
  // hearts that a prop brings.
  record.set("like_value", std::max<std::int64_t>(record["like_value"].whole() + hearts, 0));
  if (addition) record.set("addition_now", Value::map({{"percent", addition}, {"ends", room.unixTime() + seconds}}));
  tell(room, PropUsed,
       Value::map({{"kanuid", guest}, {"value", hearts}, {"addition", addition}, {"countDown", seconds}}));
  tell(room, HeartsChanged, Value::map({{"kanuid", guest}, {"like_value", record["like_value"]}}));
  tellWhoLeads(room, record);
  return true;
}

// ---- What it adds to the room

namespace {

// Declared early because the table names them, while their bodies need the class, which in turn
// hands out the table.
void callUp(Crowd& crowd, const Value& user, const Value& step);
void goOffTogether(Crowd& crowd, const Value& user, const Value& step);

constexpr Act Acts[] = {
    {"callsUp", callUp},
    {"goOffTogether", goOffTogether},
    {"leads", [](Crowd& crowd, const Value&, const Value&) { goOn(crowd.room()); }},
    {"accepts",
     [](Crowd& crowd, const Value& user, const Value& step) {  // else he chooses by himself
       const std::string chooser = user["kanuid"].text(), suitor = step["whom"].text();
       if (suits(crowd.room(), chooser, suitor)) accept(crowd.room(), chooser, suitor);
     }},
    {"refuses", [](Crowd& crowd, const Value& user, const Value&) { refuseAll(crowd.room(), user["kanuid"].text()); }},
    {"uses",
     [](Crowd& crowd, const Value&, const Value& step) {
       useProp(crowd.room(), step["whom"].text(), int(step["hearts"].whole()), int(step["addition"].whole()),
               int(step["seconds"].whole()));
     }},
    {"enlarges",
     [](Crowd& crowd, const Value&, const Value& step) {  // what shows around somebody's picture would stay behind
       if (!crowd.isPersonSittingDown()) enlarge(crowd.room(), int(step["seat"].whole()));
     }},
};

class Matchmaking final : public Game {
 public:
  explicit Matchmaking(const GamePlace& place)
      : Game(place),
        m_own(place.own),
        m_boxes(place.draw),
        m_next(place),
        m_guests(place.loop, place.room, place.person, place.draw) {}
  std::span<const Act> acts() const override { return Acts; }
  void lookAround() override { m_guests.look(); }
  // Also those who have found each other and are about to go.
  bool isOnStage(std::string_view user) const override {
    const Value couple = m_room.rules()["couple"];
    return Game::isOnStage(user) || sameId(couple[0], user) || sameId(couple[1], user);
  }
  // Good cards refuse a suitor, and a cake opens the box of whoever gets it, for its giver.
  bool takes(const Present& present) override {
    constexpr int GoodCards[] = {2011, 2020};
    constexpr std::string_view Cake = "304";
    if (std::ranges::count(GoodCards, present.purpose)) return refuse(m_room, present.receiver), true;
    // Boxes go round the props: at 4 the box holds prop 1. The count moves on only when a box has
    // opened, so a cake that opens none leaves the prop for the next.
    const auto prop = std::size_t(m_boxes) % props().size();
    const bool hasBoxes = m_room.info()["model_type"].whole() == Video;
    if (!hasBoxes || present.id() != Cake || !openBox(m_room, present.receiver, props()[prop].icon)) return false;
    ++m_boxes;
    // A cake is reported as not taken even when it opens a box; one from the person also adds the
    // prop to her own.
    if (!sameId(present.giver["kanuid"], m_person)) return false;
    Record owned = propsOf(m_own);
    owned.set(int(prop), owned[int(prop)].whole() + 1);
    return false;
  }
  void warmed(const Value& giver, std::string_view guest, int hearts) override {
    matchmaking::warm(m_room, giver, guest, hearts);
  }
  void replaced() override { clear(m_room); }
  // Whoever comes sees which potions still work.
  Value welcome(const Record& room) const override {
    for (Record& guest : Record(room).part(List).parts()) {
      // Sent as seconds left: an end at 1030 seen at 1010 gives 20.
      if (const int percent = additionOf(m_room, guest))
        guest.set("addition", percent).set("countDown", int(guest["addition_now"]["ends"].num() - m_room.unixTime()));
    }
    return room;
  }
  void callUp(Crowd& crowd, const Value& step) {
    const bool alsoFromTheRoom = !step["isNew"].flag();
    if (m_room.roundRuns()) return;
    if (step["asks"].flag()) return m_next.queue(crowd, step["sex"], alsoFromTheRoom);
    const int seat = int(step["seat"].whole());
    m_next.call(crowd, sexAt(seat, step["sex"]), {m_room.seats().gameFlag(), seat}, alsoFromTheRoom);
  }
  // The couple that has just been found. Whoever has found the person stays with her, until she finds somebody else.
  void seeOffCouple(Crowd& crowd, const Value& lines) {
    const Value couple = m_room.rules()["couple"];
    m_room.rules().remove("couple");
    if (!sameId(couple[0], m_person) && !sameId(couple[1], m_person)) {
      for (const Value& each : couple.items()) crowd.seeOff(each.text());
      return;
    }
    // The other one of the couple becomes the partner, and the former partner leaves unless it is
    // the same one again.
    const std::string last = std::exchange(m_partner, couple[sameId(couple[0], m_person) ? 1 : 0].text());
    if (!last.empty() && last != m_partner) crowd.seeOff(last);
    if (const Value partner = m_room.find(m_partner)) crowd.say(partner, lines);
  }

 private:
  // Women and men sit side by side, counted from the person's seat if she has taken one.
  Value sexAt(int seat, const Value& usual) const {
    // With a woman at seat 3, seat 5 is for a woman and seat 4 for a man. Lower seats work too, as
    // -1 % 2 is not 0. Without a seat of this game the usual sex holds.
    const auto own = m_room.seats().placeOf(m_person);
    if (!own || own->flag != m_room.seats().gameFlag()) return usual;
    const Value sex = m_room.find(m_person)["sex"];
    return (seat - own->seat) % 2 == 0 ? sex : Value(sex.text() == "M" ? "F" : "M");
  }

  const Record m_own;  // of the person: her props
  int m_boxes;         // that have been opened; each holds another prop
  std::string m_partner;
  NextUp m_next;
  ShowGuests m_guests;
};

// The cast is unchecked: these acts must run only while the room's game is a Matchmaking, the
// class that hands them out.
Matchmaking& showIn(Crowd& crowd) { return static_cast<Matchmaking&>(*crowd.room().game); }
void callUp(Crowd& crowd, const Value& /*user*/, const Value& step) { showIn(crowd).callUp(crowd, step); }
void goOffTogether(Crowd& crowd, const Value& /*user*/, const Value& step) {
  showIn(crowd).seeOffCouple(crowd, step["line"]);
}

}  // namespace

// Gives null for a room of another type, so callers must expect that no show begins.
std::shared_ptr<Game> begin(const GamePlace& place) {
  const std::int64_t type = place.room.info()["model_type"].whole();
  return type == Voice || type == Video ? std::make_shared<Matchmaking>(place) : nullptr;
}

}  // namespace kx::service::matchmaking
