/*
 * Keeps a room's people, seats, queue, masks and weekly grade, and tells phones of changes by
 * pushes. Somebody enters, may apply or be called or invited, sits, stands up and leaves; sit()
 * and leave() clear what he still had open in the queue. The same person can have records in
 * m_people, m_seats, m_queue and m_faces, so a new look has to be carried to several of them,
 * which wearMask() and learn() do. Methods mostly change the state first, then push, then run the
 * callbacks, which thus find the new state.
 */
#include "local_service/room/Room.h"

#include <algorithm>

#include "local_service/room/Bonds.h"
#include "local_service/room/SeatedGame.h"
#include "local_service/room/heat.h"

namespace kx::service {
namespace {

// The pushes that tell of a room's people, as phones know them.
enum RoomEvent : int {
  TakeASeat = 505,
  SomebodyCame = 510,
  SomebodyLeft = 511,
  QueueChanged = 512,
  SeatTaken = 516,
  SeatLeft = 518,
  SeatChanged = 519,
  MicrophonesSwitched = 520,
  SeatStatus = 522,
  CamerasSwitched = 531,
  Greeting = 536,
  LookChanged = 539,
  MaskChanged = 541,
  Invitation = 547,
  FrameChanged = 594,
  HeartsFly = 600,
  Activity = 601,
  VisitorBrought = 608,
  GradeChanged = 636,
};

enum Presence : int { Here = 1, Gone = 4 };
constexpr std::int64_t HeatOfGrades[] = {5'000, 50'000, 500'000};  // from the second on
// Three thresholds part four grades, so this is 4, and it follows when a threshold is added.
constexpr int HighestGrade = 1 + std::size(HeatOfGrades);
// The order counts: earn() goes up by one at a time and stops at the last.
enum Week : int { Unsafe = 1, Safe, Promoted };  // what a room has earned for the next one
constexpr int PointsToRise = 10;

Value listOfTexts(const std::vector<std::string>& texts) {
  Record list = Value::list();
  for (const std::string& text : texts) list.add(text);
  return list;
}

}  // namespace

Room::Room(const Value& file, const Value& seats, const Value& people, Bonds& bonds, Tell tell)
    : m_info(file["info"].clone()),
      m_rules(file["rules"].clone()),
      m_seats(m_info, seats),
      m_bonds(bonds),
      m_tell(std::move(tell)) {
  game = std::make_shared<Game>(*this);
  if (!m_rules.isMap()) m_rules = Value::map();
  for (const Value& id : file["people"].items()) {
    // The lists of those shut out are in m_rules, which therefore has to be filled before. People
    // of the file come in without pushes.
    if (const Value user = people[id.text()]; letsIn(user["kanuid"])) m_people.add(user);
  }
  for (const auto& [id, place] : file["seated"].entries()) {
    if (letsIn(people[id]["kanuid"]))
      m_seats.put(people[id], {static_cast<int>(place[0].whole()), static_cast<int>(place[1].whole())});
  }
}

// A match uses the rule up, as it is removed with it.
bool Room::asksWho(std::string_view before) {
  if (m_rules["identity"].text() != before) return false;
  m_rules.remove("identity");
  return true;
}

// Makes the parts that aren't there yet and gives the stored record itself, so what countVisitor()
// and climb() write into it is there in later answers.
Record Room::answer(std::string_view path) { return m_rules.part("answers", Value::map()).part(path, Value::map()); }

void Room::tell(int event, Record packet) const { m_tell(packet.set("eventid", event)); }

Value Room::find(std::string_view user) const {
  for (const Value& person : m_people.items()) {
    if (sameId(person["kanuid"], user)) return person;
  }
  return {};
}

bool Room::managedBy(std::string_view user) const {
  const auto managers = m_info["manager_lists"].items();
  return sameId(m_info["owner"], user) || sameId(host(), user) ||
         std::any_of(managers.begin(), managers.end(), [&](const Value& manager) { return sameId(manager, user); });
}

// The two lists differ in shape: "blacks" holds records with an id in them, "thrown_out" bare ids.
bool Room::letsIn(const Value& user) const {
  const auto blacks = m_rules["settings"]["blacks"].items(), out = m_rules["thrown_out"].items();
  return std::ranges::none_of(blacks, [&user](const Value& each) { return sameId(each["kanuid"], user); }) &&
         std::ranges::none_of(out, [&user](const Value& each) { return sameId(each, user); });
}

void Room::throwOut(std::string_view user) {
  // Written before he leaves, so enter() already refuses him while the callbacks of leave() run.
  m_rules.part("thrown_out", Value::list()).add(user);
  leave(user);
}

void Room::enter(const Value& user) {
  if (find(user["kanuid"].text()) || !letsIn(user["kanuid"])) return;
  m_people.add(user.copy());  // a seat's own record may come, and goes on changing
  m_info.set("online_num", m_people.size());
  // In a hut leave() only marks the seat as left, so it is marked again here.
  if (isHut()) m_seats.find(user["kanuid"].text()).set("user_status", Here);
  tell(SomebodyCame, Value::map({{"kanuid", user["kanuid"]}, {"onlineNum", m_people.size()}}));
  // The list of givers counts who is present, so it changes only if he has given something here.
  if (m_rules["given"][user["kanuid"].text()].whole() > 0) tellTopGivers(*this);
  if (!managedBy(user["kanuid"].text())) countVisitor();
  // Gives him back a seat that was kept for him during a round. He has to be in m_people by now,
  // or comeBack() finds nobody.
  comeBack(user["kanuid"].text());
}

Value Room::flowCard() const {
  // A card counts only in state 1; otherwise the result is empty, and countVisitor() does nothing.
  const Value card = m_rules["answers"]["v2/wolf/room/extra"]["flow_card"];
  return card["state"].whole() == 1 ? card : Value();
}

void Room::countVisitor() {
  const Value card = flowCard();
  if (!card) return;
  const std::int64_t visitors = card["enter_num"].whole() + 1;
  // Stored as well as pushed: after 7 visitors both say 8, and the next one starts from there.
  answer("v2/wolf/room/extra").part("flow_card").set("enter_num", visitors);
  tell(VisitorBrought, Value::map({{"roomId", id()}, {"cardId", card["id"]}, {"enterNum", visitors}}));
}

void Room::greet(const Value& user, bool aloud) {
  // A copy, so the greeting's extra fields and the hidden car don't get into the room's record.
  Record guest = seen(user);
  if (guest.has("privileges")) guest.set("privileges", withCarShown(guest["privileges"]));
  if (aloud) tell(Greeting, guest.set("fortuneLevel", user["fortuneLevel"].num(1)).set("wealthStatus", 1));
  game->greeted(user["kanuid"].text());
}

void Room::leave(std::string_view user) {
  for (int i = 0; i < m_people.size(); ++i) {
    if (!sameId(m_people[i]["kanuid"], user)) continue;
    // The game hears of it first, while he is still on his seat and among the people.
    game->leaves(user);
    cancel(user);
    if (isHut()) {
      m_seats.find(user).set("user_status", Gone);
    } else {
      // In a running round the game may keep the seat for him; then it is only marked, and enter()
      // gives it back.
      stand(user);
    }
    // Read before he is taken out; the list of givers is told anew only afterwards, when he no
    // longer counts as present.
    const bool hasGiven = m_rules["given"][user].whole() > 0;
    m_people.removeAt(i);
    m_faces.remove(user);
    m_info.set("online_num", m_people.size());
    tell(SomebodyLeft, Value::map({{"kanuid", user}, {"onlineNum", m_people.size()}}));
    if (hasGiven) tellTopGivers(*this);
    if (onLeave) onLeave(user);
    return;
  }
}

Value maskFace() {
  return Value::map({{"name", "神秘人"}, {"avatar", "masked_avatar"}, {"sex", "M"}, {"maskState", 1}});
}

// On a seat he keeps his sex: pages don't show it beside a mask, and aren't told it when the mask comes off.
void Room::wearMask(std::string_view user, bool on) {
  // Putting a mask on takes the face from the room's people, taking it off from m_faces, where it
  // was laid aside. The next line ends it if he already is as wanted; otherwise a second mask
  // would be stored as his face.
  const Value face = on ? find(user) : m_faces[user];
  if (!face || m_faces.has(user) == on) return;
  const Value mask = maskFace();
  const Value look = on ? mask
                        : Value::map({{"name", face["name"]},
                                      {"avatar", face["avatar"]},
                                      {"sex", face["sex"]},
                                      {"maskState", face["maskState"].whole()}});
  if (on) {
    m_faces.set(user, face);
  } else {
    m_faces.remove(user);
  }
  for (int i = 0; i < m_people.size(); ++i) {
    // The mask is laid over a copy, since m_faces keeps the record without it. Taking it off puts
    // that record back whole.
    if (sameId(m_people[i]["kanuid"], user)) m_people.set(i, on ? Value(face.copy().merge(look)) : face);
  }
  m_seats.find(user).merge(look.copy().set("sex", face["sex"]));
  m_queue.change(user, look);
  tell(MaskChanged, Value::map({{"kanuid", user},
                                {"maskState", look["maskState"]},
                                {"userName", face["name"]},
                                {"userAvatar", face["avatar"]},
                                {"privilege", Value::map({{"mask_name", mask["name"]},
                                                          {"mask_small_avatar", mask["avatar"]},
                                                          {"mask_big_avatar", mask["avatar"]}})}}));
}

// Also of the face behind a mask.
void Room::learn(std::string_view user, const Value& news) {
  for (Record& here : m_people.parts()) {
    if (sameId(here["kanuid"], user)) here.merge(news);
  }
  // wearMask() puts this record back when the mask comes off, so news that only reached the masked
  // one would be lost then.
  m_faces.part(user).merge(news);
  m_seats.find(user).merge(news);
}

void Room::showLook(const Value& person, const Value& look) {
  // A frame has a push of its own and is also kept apart under "headFrame".
  if (Value::sameContent(person["headFrame"], look)) return showFrame(person);
  learn(person["kanuid"].text(), Value::map({{"privileges", person["privileges"]}}));
  tell(LookChanged, Value::map({{"privilege_type", look["type"]}, {"state", 1}, {"privilege", look}}));
}

// He may wear another one instead.
void Room::showEndOf(const Value& person, const Value& look) {
  if (look["type"].whole() == Worn::Frame) return showFrame(person);
  Value worn = Value::map();
  // The ended look has to be gone from his "privileges" already, or it is found here as the one he
  // wears. The last of the same type wins; if none is left, state 0 goes out with an empty map.
  for (const Value& other : person["privileges"].items()) {
    if (sameId(other["type"], look["type"])) worn = other;
  }
  learn(person["kanuid"].text(), Value::map({{"privileges", person["privileges"]}}));
  tell(LookChanged, Value::map({{"privilege_type", look["type"]}, {"state", int(!worn.empty())}, {"privilege", worn}}));
}

void Room::showFrame(const Value& person) {
  // No frame is written as an empty map: news without the key would leave the old frame standing
  // when it is merged.
  const Value frame = person.has("headFrame") ? person["headFrame"] : Value::map();
  learn(person["kanuid"].text(), Value::map({{"privileges", person["privileges"]}, {"headFrame", frame}}));
  tell(FrameChanged, Value::map({{"kanuid", person["kanuid"]}, {"privilege", frame}}));
}

// As the others in the room know him, in the words of the room's packets.
Record Room::seen(const Value& user) const {
  const Value here = find(user["kanuid"].text());
  // The room's own record goes before the given one, so a mask holds here too. It is copied
  // because fields for packets are added below.
  Record look = (here ? here : user).copy();
  if (const Value level = look["nobility_level"]) look.set("nobleLevelNew", level);
  if (const Value clan = look["badge"]) {
    look.set(
        "family",
        Value::map({{"badgeName", clan["name"]}, {"badgeIcon", clan["icon"]}, {"badgeBgColor", clan["back_color"]}}));
  }
  return look;
}

// Unless the room's cars are switched off: then none drives by, and its owner reads why.
Value Room::withCarShown(const Value& looks) const {
  constexpr int SwitchedOff = 2;
  // A room without this setting counts as 1, so its cars are shown.
  if (m_rules["answers"]["v2/wolf/room/configInfo"]["room_car_config"].whole(1) == 1) return looks;
  Record shown = Value::list();
  for (const Value& look : looks.items()) {
    const bool isCar = look["type"].whole() == Worn::Car;
    shown.add(isCar ? Value(look.copy().remove("big_source").set("closeReason", SwitchedOff)) : look);
  }
  return shown;
}

void Room::say(const Value& user, const Value& line) {
  // Goes past tell(), as a line carries no event number. The line is merged last, so it can
  // replace the id, such as "m1", or the type set before.
  m_tell(seen(user).set("_", "msg").set("id", "m" + std::to_string(++m_lines)).set("type", 0).merge(line));
}

// Unless it has earned that for next week. Phones celebrate the first packet; the second brings the new badge.
bool Room::climb() {
  Record grades = answer("v2/wolf/room/extra");
  const std::int64_t last = week()["level"].whole(), level = last + 1;
  if (level > HighestGrade || week()["expType"].whole() == Promoted) return false;
  // Has to come before grade(), which reads the level from week(). A room at 2 gets 3 here, and
  // the push names 2 as its last level; one at 4 was turned away above.
  week().set("level", level).set("expType", int(Safe)).set("expNext", PointsToRise);
  const Value badge = grade()["levelInfo"];
  grades.merge(grade());
  tell(GradeChanged, Value::map({{"messageID", "room_hierarchy_update"},
                                 {"roomLevel", level},
                                 {"lastLevel", last},
                                 {"roomName", m_info["room_name"]}}));
  tell(GradeChanged, Value::map({{"levelInfo", badge}}));
  return true;
}

// At first a room is as high as it is hot. One that hardly anybody knows has its way still before it.
Record Room::week() {
  const std::int64_t heat = m_rules["first_heat"].whole();
  const auto level = 1 + std::ranges::count_if(HeatOfGrades, [heat](std::int64_t from) { return heat >= from; });
  const bool isNew = level == 1;
  // The default is stored at the first call, and later calls give that stored record, whatever
  // "first_heat" says then. A heat of 60'000 passes two thresholds: level 3, Safe, with 6 points
  // missing. Below 5'000 it is level 1, Unsafe, with 3 missing.
  return m_rules.part("week", Value::map({{"level", level},
                                          {"expType", int(isNew ? Unsafe : Safe)},
                                          {"expNext", isNew ? 3 : 6},
                                          {"currentExp", isNew ? 0 : 12}}));
}

// The badge of the highest shines.
Value Room::grade() {
  const std::int64_t level = week()["level"].whole();
  const std::string from = "https://resources.starnight.example/";
  Record badge = Value::map({{"level", level}, {"icon", from + "gradesLV" + std::to_string(level) + ".png"}});
  if (level == HighestGrade) badge.set("svga", from + "LV5.svga");
  return Value::map({{"roomLevel", level}, {"levelInfo", badge}});
}

int Room::fans() const { return int(m_info["fans"].whole() + m_info["favorite"].whole()); }

void Room::earn(int points) {
  Record race = week();
  std::int64_t state = race["expType"].whole(), missing = race["expNext"].whole() - points;
  // Points can carry a room over several steps. Unsafe with 3 missing and 15 earned gives -12,
  // then Safe with -2, then Promoted with 8 missing. Hitting 0 exactly is a step too. At Promoted
  // the state stays, but the points go on counting.
  for (; missing <= 0; missing += PointsToRise) state = std::min<std::int64_t>(state + 1, Promoted);
  race.set("expType", state).set("expNext", missing).set("currentExp", race["currentExp"].whole() + points);
  // A copy, so the fields of the message don't stay in the stored week.
  tell(Activity, race.copy()
                     .set("messageID", "room_hierarchy_score")
                     .set("roomLevel", race["level"])
                     .set("rankNum", standing()["rankNum"]));
}

bool Room::sit(std::string_view user, SeatPlace wanted) {
  // Who has a seat doesn't get a second one; true then means only that his kept seat was given
  // back.
  if (m_seats.placeOf(user)) return comeBack(user);
  if (isClosed(wanted.flag)) {
    if (called(user)) m_called.clear();  // and is called again after the round
    return false;
  }
  // Behind a mask his record shows the mask's sex, but the seat needs his own, both to find a
  // place and for wearMask() later.
  const Value face = m_faces[user], here = find(user), person = face ? here.copy().set("sex", face["sex"]) : here;
  const auto place = m_seats.free(wanted);
  if (!person || !place) return false;
  Record record = m_seats.put(person, *place).remove("tags");  // guests of a show describe themselves anew
  for (const Value& bidder : m_info["bidder_info"].items()) {  // he stays as silent as he was among those who bid
    if (sameId(bidder["kanuid"], user)) record.set("mic_status", bidder["mic_status"]);
  }
  tell(SeatTaken, person.copy()
                      .set("flag", place->flag)
                      .set("seatId", place->seat)
                      .set("voiceState", record["mic_status"])
                      .set("videoState", record["video_status"]));
  showLoves(user, place->flag);
  // Sitting settles whatever led to it: his place in the queue, the call and the invitation. This
  // is done before the callbacks, so they don't find him waiting and seated at once.
  cancel(user);
  refuse(user);
  if (onSeat) onSeat(user, true);
  if (onChange) onChange();
  return true;
}

// Hearts fly to whom he belongs, if she sits too.
void Room::showLoves(std::string_view user, int flag) const {
  for (const std::string& love : m_bonds.lovesOf(user).keys()) {
    if (m_seats.placeOf(love))
      tell(HeartsFly,
           Value::map({{"kanuid", user}, {"relationKanuid", love}, {"mode", m_info["model_type"]}, {"flag", flag}}));
  }
}

bool Room::comeBack(std::string_view user) {
  Record seat = m_seats.find(user);
  // Only a seat marked as kept is given back, so a second call pushes nothing.
  if (!find(user) || seat["user_status"].num() != SeatKept) return false;
  seat.set("user_status", Here);
  tell(SeatStatus, Value::map({{"kanuid", user}, {"op", "reback"}}));
  showCamera(seat, true);
  if (onSeat) onSeat(user, true);
  return true;
}

// Games know it themselves; a show's stage 0 lies between two rounds.
bool Room::roundRuns() const {
  const SeatedGame* table = seatedGame(*this);
  return table ? table->isRunning() : m_info["stage"].whole() > 0;
}

void Room::enterStage(int stage) {
  m_info.set("stage", stage);
  if (onChange) onChange();
}

void Room::unite(const Value& one, const Value& other) {
  // Set before the masks are looked at: a masked couple counts as new in hasNewCouple(), but makes
  // no bond and isn't handed to onCouple.
  m_coupleFoundAt = unixTime();
  if (one["maskState"].num() == 1 || other["maskState"].num() == 1) return;
  const std::int64_t hearts = one["like_value"].whole() + other["like_value"].whole();
  const Value pair = m_bonds.unite(one["kanuid"].text(), other["kanuid"].text(), hearts,
                                   Value::map({{"room", id()}, {"show", m_info["model_type"]}}));
  if (onCouple) onCouple(pair);
}

bool Room::hasNewCouple() const {
  constexpr double Moment = 15;
  return unixTime() - m_coupleFoundAt < Moment;
}

bool Room::hasJustBought(std::string_view user) const {
  constexpr double FewMinutes = 300;
  // Only the deal at the head of the list counts, so somebody else's deal there makes this false.
  const Value deal = m_bonds.dealsIn(id())[0];
  return sameId(deal["kanuid_from"], user) && unixTime() - deal["time"].num() < FewMinutes;
}

// Only the game's own seats close; those with another flag can be taken during a round.
bool Room::isClosed(int flag) const { return m_seats.closeInRounds() && flag == m_seats.gameFlag() && roundRuns(); }

void Room::showCamera(const Value& seat, bool on) const {
  if (onCamera && seat["video_status"].whole() == 1) onCamera(seat["uid"].whole(), on);
}

bool Room::stand(std::string_view user) {
  const auto place = m_seats.placeOf(user);
  if (!place) return false;
  // In a round of a game that keeps seats the seat stays his, marked for comeBack(). Otherwise it
  // becomes free, and the game is told. Phones hear the same push in both cases.
  if (roundRuns() && place->flag == m_seats.gameFlag() && game->keepsSeats()) {
    Record seat = m_seats.at(*place);
    // He has got up already; without this a second push would follow when he then leaves the room.
    if (seat["user_status"].num() == SeatKept) return false;
    seat.set("user_status", SeatKept);
    showCamera(seat, false);
  } else {
    m_seats.empty(*place);
    game->gotUp(*place);
  }
  tell(SeatLeft, Value::map({{"kanuid", user}, {"flag", place->flag}}));
  if (onSeat) onSeat(user, false);
  if (onChange) onChange();
  return true;
}

// To be called when the round is over: while it runs in a game that keeps seats, stand() leaves
// such a seat as it is.
void Room::freeKeptSeats() {
  for (const std::string& user : m_seats.users()) {
    if (m_seats.isKeptFor(user)) stand(user);
  }
}

bool Room::change(std::string_view user, int seat) {
  const auto from = m_seats.placeOf(user);
  // He can only move between seats of the game, and to a free one whose number is above 0.
  if (!from || from->flag != m_seats.gameFlag() || seat <= 0 || !m_seats.free({from->flag, seat})) return false;
  m_seats.move(*from, seat);
  tell(SeatChanged, Value::map({{"kanuid", user}, {"fromSeatId", from->seat}, {"toSeatId", seat}}));
  return true;
}

Record Room::speaker(std::string_view user) {
  constexpr int Bidders = 3;
  Record seat = m_seats.find(user), bidders = m_info.part("bidder_info");
  // A seat goes before a bid, and only the first three bidders may speak. The record is the stored
  // one, so callers can change it; it is empty if he is neither.
  for (int at = 0; !seat && at < std::min(bidders.size(), Bidders); ++at) {
    if (sameId(bidders[at]["kanuid"], user)) seat = bidders.part(at);
  }
  return seat;
}

void Room::switchAll(int event, std::string_view key, const std::vector<std::string>& users, int status) {
  for (const std::string& user : users) {
    m_seats.find(user).set(key, status);
    for (Record& bidder : m_info.part("bidder_info").parts()) {  // who may also sit among the guests of honour
      if (sameId(bidder["kanuid"], user)) bidder.set(key, status);
    }
  }
  // One push names all of them; an empty list sends none.
  if (!users.empty()) tell(event, Value::map({{"kanuids", listOfTexts(users)}, {"status", status}}));
}

void Room::switchMicrophones(const std::vector<std::string>& users, MediaState status) {
  switchAll(MicrophonesSwitched, "mic_status", users, status);
}

void Room::switchCameras(const std::vector<std::string>& users, MediaState status) {
  switchAll(CamerasSwitched, "video_status", users, status);
  for (const std::string& user : users) {
    // showCamera() wouldn't do here: it passes on only seats with a video_status of 1, and the new
    // status is already written, so switching off would go untold.
    if (onCamera) onCamera(m_seats.find(user)["uid"].whole(), status == MediaOpen);
  }
}

void Room::apply(std::string_view user, int role, MicQueue::List list) {
  const Value person = find(user);
  // Keeps each person to one entry and out of the queue while he has a seat.
  if (!person || m_queue.find(user) || m_seats.placeOf(user)) return;
  const Value gift = m_rules["queue_gift"];
  if (list == MicQueue::Priority && gift) {
    m_queue.add(person.copy().set("score", gift["candidateGiftPrice"]), role, list);
  } else {
    m_queue.add(person, role, MicQueue::Common);  // where no gift leads to the front, there is one queue
  }
  tellQueue(true);
  if (onChange) onChange();
}

void Room::cancel(std::string_view user) {
  // The call ends even if he wasn't waiting, but phones are told only if an entry went. So sit()
  // and leave() can call this for anybody.
  if (called(user)) m_called.clear();
  if (m_queue.remove(user)) tellQueue(false);
}

void Room::call(std::string_view user, SeatPlace place) {
  // There is one call at a time: a new one replaces the last. The seat isn't held, so sit() still
  // has to find it free.
  m_called = user;
  tell(TakeASeat, Value::map({{"kanuid", user}, {"flag", place.flag}, {"seatId", place.seat}}));
}

void Room::forgetCall(std::string_view user) {
  // Somebody else may have been called since, and his call must stay.
  if (!called(user)) return;
  m_called.clear();
  if (onChange) onChange();
}

void Room::invite(std::string_view user) {
  m_invited = user;
  tell(Invitation, Value::map({{"kanuid", user},
                               {"flag", m_seats.gameFlag()},
                               {"flagRole", 0},
                               {"inviteType", "1"},
                               {"extra", Value::map({{"master_avatar", m_info["host_info"]["avatar"]}})}}));
}

void Room::refuse(std::string_view user) {
  // Only his own invitation ends, so sit() can call this whether or not he was invited.
  if (invited(user)) m_invited.clear();
}

void Room::clearQueue(MicQueue::List list) {
  m_queue.clear(list);
  tellQueue(false);
}

void Room::tellQueue(bool grew) {
  // Both lists go out whole after each change, with 1 if the queue grew and 2 otherwise. They are
  // clones, so later changes to the queue don't reach into the packet.
  tell(QueueChanged, Value::map({{"operate", grew ? 1 : 2},
                                 {"normalCandidateUserInfos", m_queue.list(MicQueue::Common).clone()},
                                 {"priorCandidateUserInfos", m_queue.list(MicQueue::Priority).clone()}}));
}

}  // namespace kx::service
