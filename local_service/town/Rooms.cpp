/*
 * Brings rooms to life from their files and keeps them in m_visits, by id, as long as somebody may
 * come back to them. find makes a room on first use, listen ties its events to the services that
 * the rooms share, and setUpGame gives it a game. For the person the order is enter, loggedIn,
 * then leave or lost; enter, loggedIn and leave pass on what has happened through the flags of the
 * Visit. After leave a room goes on for a while before forget drops it, but a hut that he has a
 * seat in goes at once. Guide and huts reach the rooms through functions given to them here.
 */
#include "local_service/town/Rooms.h"

#include <algorithm>
#include <utility>

#include "local_service/core/ServiceSettings.h"
#include "local_service/core/readData.h"
#include "local_service/core/wayTo.h"
#include "local_service/feed/Echoes.h"
#include "local_service/feed/Radio.h"
#include "local_service/feed/Streams.h"
#include "local_service/feed/Waves.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Company.h"
#include "local_service/room/Crowd.h"
#include "local_service/room/Room.h"
#include "local_service/room/SeatedGame.h"
#include "local_service/room/TownTalk.h"
#include "local_service/room/gifts.h"
#include "local_service/room/heat.h"
#include "local_service/room/presents.h"
#include "local_service/town/Billiards.h"
#include "local_service/town/Friends.h"
#include "local_service/town/Huts.h"
#include "local_service/town/MessageServer.h"
#include "local_service/town/RoomFiles.h"
#include "local_service/town/RoomGuide.h"
#include "local_service/town/best.h"
#include "platform/time/Loop.h"

namespace kx::service {
namespace {

constexpr double EveningGoesOn = 15 * 60;  // in a room that the person has left
constexpr double CameraSeconds = 1;        // until a phone that has come in sees the others

// What a phone knows of its own user: who he is, and how the others see him.
Record ownRecord(const Value& person, const Value& seen) {
  // A copy, since what is added here is meant for his own phone and must not get into the shared
  // record.
  Record own = person.copy();
  if (person["badge"]) own.set("family_im", 1);  // a clan has a chat
  if (const Value level = person["nobility_level"]) own.set("nobleLevelNew", level);
  // The list of privileges becomes a map by name: an item of type 6 goes under "color_name", one
  // of type 2 is left out. Of two items with the same type the later one stays.
  Record looks = Value::map();
  for (const Value& look : person["privileges"].items()) {
    for (const auto& [type, name] : {std::pair{1, "bubble"}, {6, "color_name"}, {15, "head_frame"}})
      if (look["type"].whole() == type) looks.set(name, look);
  }
  own.set("privileges", looks);
  // `seen` is his record in the room. While he is masked, its name and avatar are the mask's, so
  // they go into fields of their own and his real name stays as it is.
  if (seen["maskState"].whole() == 1) {
    own.set("maskState", 1)
        .set("maskName", seen["name"])
        .set("maskSmallIcon", seen["avatar"])
        .set("maskBigIcon", seen["avatar"]);
  }
  return own;
}

}  // namespace

// A room that has been made, with those who fill it. The order of the members matters: crowd is
// built on room, and company on crowd, so they must be declared in this order and are destroyed in
// the reverse one. Timers for the room are tied to `life`, the end of the evening to `absence`.
struct Rooms::Visit {
  Visit(Loop& loop, const Value& file, const Value& seats, const Record& people, std::string_view person, int drawn,
        Bonds& bonds, TownTalk& talk, Room::Tell tell)
      : draw(drawn),
        room(file, seats, people, bonds, std::move(tell)),
        crowd(loop, room, file, people, person, drawn),
        company(loop, crowd, talk, person, drawn) {}
  const int draw;  // where all that is left to chance begins
  Room room;
  Crowd crowd;
  Company company;
  bool greeted = false;
  bool joined = false;  // by the person, who knows all from that
  bool goesOn = false;  // since the person has been there
  Lifetime life;
  Lifetime absence;  // of the person
};

// The echoes take a reference to the waves, so m_waves must be declared before m_echoes in the
// class. The functions handed out here capture `this` and look at members when they are called:
// isOnAir reads m_radio, which is made much later, so it must not be called before the constructor
// is through.
Rooms::Rooms(Loop& loop, const ServiceSettings& settings, MessageServer& messages)
    : m_loop(loop),
      m_settings(settings),
      m_person(settings.person["kanuid"].text()),
      m_messages(messages),
      m_waves(std::make_unique<Waves>(readData(settings.data + "/waves.json"), settings)),
      m_echoes(std::make_unique<Echoes>(
          loop, readData(settings.data + "/echoes.json"), *m_waves, settings,
          Echoes::Links{.ring =
                            [this] {
                              if (onFeedNews) onFeedNews("event_notice_came");
                            },
                        .isOnAir = [this](std::string_view user) { return m_radio->isOnAir(user); },
                        .nod = [this] { return nod(); }})),
      m_games(readData(settings.data + "/games.json").copy()) {
  for (const Value& user : readData(settings.data + "/people.json").items()) m_people.set(user["kanuid"].text(), user);
  // After the loop, so that the settings win if people.json has a record with the person's id.
  m_people.set(m_person, settings.person);
  m_files = std::make_unique<RoomFiles>(settings.data + "/rooms", m_people, m_person, [this] { return unixTime(); });
  // A room's file can bring the rules of its game. They take the place of those from games.json
  // for that type, in other rooms too.
  for (const auto& [id, file] : m_files->all().entries()) {
    if (file["game"]) m_games.set(file["info"]["model_type"].text(), file["game"]);
  }
  m_bonds = std::make_unique<Bonds>(readData(settings.data + "/bonds.json"), m_people, m_person,
                                    [this] { return unixTime(); });
  m_talk = std::make_unique<TownTalk>(readData(settings.data + "/small_talk.json"), m_settings);
  m_guide = makeGuide();
  m_huts = makeHuts();
  m_friends = std::make_unique<Friends>(
      readData(settings.data + "/friends.json"), m_people, *m_bonds, [this] { return unixTime(); },
      [this] { return m_guide->people(); });
  // The clock here is shifted to local time, unlike the plain unixTime that the others get.
  m_billiards = std::make_unique<Billiards>(readData(settings.data + "/billiards.json"), m_people, m_person,
                                            [this] { return unixTime() + m_settings.secondsEastOfUtc; });
  m_billiards->onReward = [this](const Value& gifts) { onReward(gifts); };
  m_radio = std::make_unique<Radio>(
      loop, readData(settings.data + "/radio.json"), m_person,
      [this](std::string_view id) {
        const Value person = m_waves->person(id);
        // The remark goes before the person's own name, which is used if there is no remark.
        const std::string given = person["remark"].text();
        return Value::map({{"userId", id},
                           {"name", given.empty() ? person["name"].text() : given},
                           {"avatar", person["photo"].text()},
                           {"sex", person["sex"]},
                           {"desc", person["desc"].text("刚刚来到小云穹")}});
      },
      [this] { return nod(); }, unsigned(settings.draw()));
  m_streams = std::make_unique<Streams>(
      readData(settings.data + "/live.json"),
      Streams::Town{.person = [this](std::string_view id) { return person(id); },
                    .isFollowedThere = [this](std::string_view id) { return m_friends->isFollowed(id); },
                    .isIn = [this](std::string_view id, std::string_view room) { return m_guide->placeOf(id) == room; },
                    .now = [this] { return now(); },
                    .draw = unsigned(settings.draw())});
}

// Defined here because Visit is complete in this file alone, and the map of visits can't be
// destroyed without that.
Rooms::~Rooms() = default;

// Builds the visit from the room's present state and puts it into m_visits. Whoever calls this
// must know that the id has a file and no visit yet, as find does: an older visit under the id
// would be replaced.
Rooms::Visit& Rooms::make(const std::string& id) {
  // He comes by himself, also to a game that others have lent him.
  const Value now = withoutPerson(m_person, m_files->asItIsNow(id));
  auto visit = std::make_unique<Visit>(m_loop, now, rulesOf(now["info"]["model_type"])["seats"], m_people, m_person,
                                       m_settings.draw(), *m_bonds, *m_talk,
                                       [this, id](const Value& packet) { m_messages.push(id, packet); });
  listen(*visit);
  if (!visit->room.isHut()) recallGifts(visit->room);
  if (const Value next = visit->room.rules()["leads_on"])
    visit->room.info().set("new_quit_recommend", 1).set("new_quit_goto", wayTo(next.text()));
  // The events are connected before this, so that a game that seats people or speaks while it is
  // set up is heard already.
  setUpGame(*visit);
  // Into the map before the huts begin: they look rooms up by find, which would make a second
  // visit if this one weren't there yet.
  Visit& made = *(m_visits[id] = std::move(visit));
  m_huts->begin(made.room);
  return made;
}

// The functions keep references to the visit and its room. That holds because the visit lives on
// the heap: moving its pointer into the map doesn't move the visit. Delayed steps are tied to
// visit.life, since they use the room itself and not its id.
void Rooms::listen(Visit& visit) {
  Room& room = visit.room;
  room.standing = [this, &room] { return m_guide->standing(room.id(), {}); };
  room.onLead = [this, &visit] {
    constexpr double PresentShows = 5;  // the one that has brought the lead
    m_loop.after(PresentShows, visit.life, [&room = visit.room] { celebrateLead(room); });
  };
  room.unixTime = [this] { return unixTime(); };
  room.onLeave = [this](std::string_view user) { m_friends->seen(user); };
  // Counts the person's time on a seat; the seats of others don't matter here. The room's id goes
  // along when he sits down.
  room.onSeat = [this, &room](std::string_view user, bool sits) {
    if (user != m_person) return;
    if (sits) return m_stageTime.sit(room.id(), now());
    m_stageTime.stand(now());
  };
  // Tells whom the room can't have now: strangers it is locked for, friends who are away, and, in
  // a room of type 1, those who live in a hut. In a room of another type somebody from a hut isn't
  // held back by that.
  room.isElsewhere = [this, &room, &visit](std::string_view user) {
    constexpr int BlindDates = 1;  // beside which the huts are
    const bool hasHuts = room.info()["model_type"].whole() == BlindDates;
    const bool isLockedOut = visit.crowd.isLockedFor(user) && !m_friends->has(user);  // friends come to play
    return isLockedOut || m_friends->isAway(user) || (hasHuts && m_huts->isLivedInBy(user));
  };
  visit.crowd.nod = [this] { return nod(); };
  const auto isPersonHere = [this, &room] { return bool(room.find(m_person)); };
  // Whether the person is here is asked at each call, as the room goes on speaking after he has
  // left.
  visit.crowd.voices().onVoices = [this, isPersonHere](const std::vector<Voice>& voices) {
    if (onVoices && isPersonHere()) onVoices(voices);
  };
  // His own camera isn't reported back to him.
  room.onCamera = [this, isPersonHere](std::int64_t uid, bool on) {
    const bool isOwn = uid == m_settings.person["uid"].whole();
    if (onCamera && !isOwn && isPersonHere()) onCamera(uid, on);
  };
  room.onDeal = [this, &visit](const Value& deal) {
    constexpr double DealShows = 4;
    // Sold before the best deal is looked up, so that this deal can be the best itself. It is
    // taken for the best if that one has the present second as its time and the same kanuid_from.
    m_bonds->sell(deal);
    const Value best = bestDeal(*this, m_waves->today());
    if (best["time"].whole() == std::int64_t(unixTime()) && sameId(best["kanuid_from"], deal["kanuid_from"]))
      m_loop.after(DealShows, visit.life, [&visit, deal] { celebrateHunter(visit.room, deal); });
  };
  // Celebrates a couple when it becomes the best one, not each time it comes up. The names are
  // exchanged only if both sides match the best couple: A&B is celebrated once, then stays quiet
  // until C&D has been celebrated in between.
  room.onCouple = [this, &room](const Value& pair) {
    const Value best = bestCouple(*this), left = pair["left"], right = pair["right"];
    const std::string names = left["name"].text() + "&" + right["name"].text();
    if (Value::sameContent(best["left"], left) && Value::sameContent(best["right"], right) &&
        std::exchange(m_bestCouple, names) != names)
      celebrateCouple(room, pair);
  };
  // Who always wears a mask stands on no board, but as a guard, since his gifts are seen.
  room.onPresent = [this, &visit](CountedPresent present) {
    // Warms the friendship with whoever is on the other side of the present. This and the thanks
    // come first because they need the true receiver, which may be emptied below.
    if (present.giver == m_person || present.receiver == m_person)
      m_friends->warm(present.giver == m_person ? present.receiver : present.giver, present.coins);
    if (present.giver == m_person && m_settings.crowd)
      visit.company.thank(std::string(present.receiver), turnsDown(present.gift));
    // Looks at the lasting record in m_people, so a mask put on for one visit by enter doesn't
    // count. `present` is a copy, and changing it leaves the caller's as it was.
    const auto isMasked = [this](std::string_view user) { return m_people[user]["maskState"].whole() == 1; };
    present.isMasked = isMasked(present.giver);
    if (isMasked(present.receiver)) present.receiver = "";
    onPresent(present);
    // A present in another room can move the place of the one where the person is, so that room is
    // told too.
    if (Room* const visited = visitedBy(m_person); visited && visited != &visit.room) tellPlace(*visited);
  };
  // The praise is for rooms that the person owns; the pair moves into a hut in either case.
  room.onPair = [this, &visit, &room](const Value& guest, const Value& target) {
    if (sameId(room.info()["owner"], m_person)) praiseHost(visit, {guest["kanuid"], target["kanuid"]});
    m_huts->moveIn(room, guest, target);
  };
}

// Whoever isn't of the couple: the person has brought it together.
void Rooms::praiseHost(Visit& visit, std::vector<Value> others) {
  // With the person on the list too, the first one in the room who isn't on it speaks, and nobody
  // else. If there are just the couple and the person, nobody does.
  others.push_back(m_person);
  for (const Value& user : visit.room.people().items()) {
    const auto isIt = [&user](const Value& id) { return sameId(id, user["kanuid"]); };
    if (std::ranges::none_of(others, isIt)) return visit.company.speakSoon(user["kanuid"].text(), "matched");
  }
}

// Looks up by the type's text. The result may be absent for a type without rules, which changeGame
// checks before it lays out seats.
Value Rooms::rulesOf(const Value& type) const { return m_games[type.text()]; }

void Rooms::setUpGame(Visit& visit) {
  // The people are passed as a function, so that a game gets those who are free when it asks. The
  // draw is the visit's, the same for each game that the room has.
  Room& room = visit.room;
  room.game = beginGame({.loop = m_loop,
                         .room = room,
                         .voices = visit.crowd.voices(),
                         .people = [this] { return wanderers(); },
                         .person = m_person,
                         .draw = visit.draw,
                         .rules = rulesOf(room.info()["model_type"]),
                         .data = m_games,
                         .mask = m_settings.gameUserMask,
                         .billiards = m_billiards.get(),
                         .own = m_settings.person});
}

// Whoever has a room is at home, or helps the person in hers, and nobody sees who comes behind a mask.
Value Rooms::wanderers() const {
  // People are removed from a copy while the loop runs over the original.
  Record people = m_people.copy();
  for (const auto& [id, user] : m_people.entries()) {
    if (m_friends->isAway(id) || user["maskState"].whole() == 1) people.remove(id);
  }
  for (const auto& [id, file] : m_files->all().entries()) {
    const Value info = file["info"];
    people.remove(info["owner"].text());
    // From a hut all its people are taken out, from the person's own room its managers, and from
    // other rooms the owner alone.
    const Value others = info.has("parent")                ? file["people"]
                         : sameId(info["owner"], m_person) ? info["manager_lists"]
                                                           : Value();
    for (const Value& user : others.items()) people.remove(user.text());
  }
  return people;
}

// Phones in the room hear of the new game, and then who sits where.
void Rooms::changeGame(Room& room, int type) {
  constexpr int GameChanged = 521;
  // The room must have been made: there is no check for a missing visit.
  Visit& visit = *m_visits.find(room.id())->second;
  Record info = room.info();
  // A plain Game stands in while stage and seats are cleared, so that room.game is never empty.
  // `last` keeps the old game alive until this method ends, and it hears that it was replaced
  // after the room has let go of it.
  const auto last = std::exchange(room.game, std::make_shared<Game>(room));
  room.enterStage(0);
  room.freeKeptSeats();
  last->replaced();
  m_huts->close(room);
  // Before setUpGame, which reads the type from the room's info to choose the rules.
  info.set("model_type", type);
  const Value script = m_files->scriptFor(room.id(), type);
  // Fills in what the info lacks; what the room has already set stays.
  addMissing(info, script["info"]);
  const Value rules = rulesOf(type);
  if (rules) room.seats().layOut(rules["seats"]);
  if (rules["hostless"].flag()) info.set("host_info", Value::map()).set("guest_info", Value::map());
  setUpGame(visit);
  room.push(Value::map({{"eventid", GameChanged}, {"mode", type}}));
  room.game->sync();
  if (!m_settings.crowd) return;
  // Those whom the script seats sit down before others fill the table.
  visit.crowd.changeGame(script, [&room] { room.game->gather(); });
  visit.company.gather(script);
}

// Gives the room and makes it if need be, so asking can bring a room to life; `made` is for
// looking without that. Null if there is neither a visit nor a file.
Room* Rooms::find(std::string_view id) {
  if (const auto visit = m_visits.find(id); visit != m_visits.end()) return &visit->second->room;
  return m_files->find(id) ? &make(std::string(id)).room : nullptr;
}

// Looks through the rooms that have been made, for the person and for others alike. Null if the
// user is in none of them.
Room* Rooms::visitedBy(std::string_view user) const {
  const auto visit = std::find_if(m_visits.begin(), m_visits.end(),
                                  [&](const auto& each) { return bool(each.second->room.find(user)); });
  return visit == m_visits.end() ? nullptr : &visit->second->room;
}

std::string Rooms::nod() { return m_talk->next("nods"); }
double Rooms::now() const { return m_loop.now(); }
double Rooms::unixTime() const { return m_settings.unixTime(); }

// By then the room may have been left, and made anew.
void Rooms::later(const Room& room, double seconds, std::function<void(Room& there)> act) {
  // Keeps the id and not the reference, and is tied to the life of Rooms rather than to the
  // visit's, so `act` is run even if the visit has ended meanwhile.
  m_loop.after(seconds, m_life, [this, id = room.id(), act = std::move(act)] { act(*find(id)); });
}

void Rooms::speakSoon(const Room& room, const std::string& user, const char* words) {
  m_visits.find(room.id())->second->company.speakSoon(user, words);
}

void Rooms::review(Room& room, std::function<void(Room& there)> accept) {
  constexpr double Seconds = 10;
  // The rules hold the time at which the review ends: begun at 1000, it says 1010, and `accept` is
  // called then.
  room.rules().set("reviewed", unixTime() + Seconds);
  later(room, Seconds, std::move(accept));
}

Value Rooms::person(std::string_view id) const { return m_people[id]; }

// Takes the user out of the room he was in, puts him into this one and returns what his phone
// needs to show it. The room must have been made. Entering the room he is already in doesn't count
// as leaving it.
Value Rooms::enter(Room& room, const Value& person, bool isMasked) {
  const std::string user = person["kanuid"].text();
  if (Room* last = visitedBy(user); last && last != &room) leave(*last, user);
  // After leave, which empties m_cameAt. If he enters the same room again, the time of his first
  // coming stays, and the minutes run on.
  if (!m_cameAt) m_cameAt = now();
  Visit& visit = *m_visits.find(room.id())->second;
  // Calls off the end of the evening that leave has set, so that he finds the room as it went on
  // without him.
  visit.absence.restart();
  // Tells loggedIn that the login to come belongs to this entry and isn't a line that was lost.
  visit.joined = true;
  visit.goesOn = m_settings.crowd && !room.isHut();
  m_huts->visited(room);
  room.enter(person);
  if (isMasked) room.wearMask(user, true);
  room.rules().remove("unmade");
  // Must come before m_guide->visited: that makes this room the last visit, and "left" would then
  // lead back to where he already is.
  room.rules().set("left", m_guide->left()).set("taken", m_guide->taken()).set("callers", m_guide->callers());
  if (!room.info().has("parent")) m_guide->visited(room.id());
  const Value small = room.info()["quit_win_mode"];
  // Works on a clone, since his own record and the session are for his phone and must not stay in
  // the info that the room shares.
  return room.game->welcome(
      room.info()
          .clone()
          .set("user_info", ownRecord(person, room.find(user)))
          .set("quit_win_mode", small ? small : m_games["small_window"])
          .set("client_switch", Value::map({{"wolfIM", 1}}))  // a hidden app keeps a window of the room
          .set("im", Value::map({{"addr_host", m_settings.socketHost},
                                 {"addr_port", m_settings.socketPort},
                                 {"sid", m_messages.makeSession(room.id())}})));
}

void Rooms::leave(Room& room, const std::string& user) {
  // A copy of the id, since forget ends the room and it is needed up to there.
  const std::string id = room.id();
  // Adds the seconds since he came: from 100 to 400 it is 300. Without a time of coming the
  // difference is 0. The exchange empties m_cameAt, so that nothing is counted twice.
  m_stayed += now() - std::exchange(m_cameAt, {}).value_or(now());
  // Whoever has a seat in a hut lives there. Asked before he leaves the room, and the huts hear of
  // it first.
  const bool ownsHut = room.isHut() && room.seats().placeOf(user);
  if (ownsHut) m_huts->left(id);
  room.leave(user);
  m_stageTime.stand(now());  // a seat in a hut is kept
  room.rules().remove("thrown_out");
  // After room.leave, so that the room is remembered without him.
  m_files->remember(room);
  m_messages.endSession(id);
  if (ownsHut) return forget(id);  // it closes
  Visit& visit = *m_visits.find(id)->second;
  // When he comes back he is greeted anew, even if the room has gone on meanwhile.
  visit.greeted = false;
  m_loop.after(EveningGoesOn, visit.absence, [this, &visit] { endEvening(visit); });
}

void Rooms::endEvening(Visit& visit) {
  // Remembered once more, because the room went on after he had left. forget alone would lose what
  // happened since.
  m_files->remember(visit.room);
  forget(visit.room.id());
}

// Drops a room without saving it; who wants its state kept calls m_files->remember first. Does
// nothing if the room isn't made. References to the room must not be used afterwards.
void Rooms::forget(const std::string& room) {
  const auto visit = m_visits.find(room);
  if (visit == m_visits.end()) return;
  for (const Value& user : visit->second->room.people().items()) m_friends->seen(user["kanuid"].text());
  // The loop takes the visit over instead of it being destroyed on the spot, since endEvening gets
  // here from a timer tied to this very visit. `room` may refer to the id inside it, so it isn't
  // used from here on.
  m_loop.retire(std::move(visit->second));
  m_visits.erase(visit);
}

// Past stays plus the present one: 300 seconds before and 300 since he came make 10 minutes. If he
// is in no room, the second part is 0.
double Rooms::minutesInRooms() const {
  constexpr double Minute = 60;
  return (m_stayed + now() - m_cameAt.value_or(now())) / Minute;
}

// ---- From outside

const Room* Rooms::made(std::string_view id) const {
  // Unlike find it makes nothing, so the guide can read about a room without opening it.
  const auto visit = m_visits.find(id);
  return visit == m_visits.end() ? nullptr : &visit->second->room;
}

std::unique_ptr<RoomGuide> Rooms::makeGuide() {
  // Builds a function that takes a part from the living room if there is one, otherwise from the
  // file, so lists show changes before they are remembered. `part` is kept as a view, so it must
  // be a literal or something else that outlives the guide.
  const auto read = [this](std::string_view part, Value (*now)(const Room& room)) {
    return [this, part, now](std::string_view id) {
      const Room* room = made(id);
      return room ? now(*room) : m_files->find(id)[part];
    };
  };
  const auto idsOf = [](const Room& room) -> Value {
    Record ids = Value::list();
    for (const Value& user : room.people().items()) ids.add(user["kanuid"]);
    return ids;
  };
  return std::make_unique<RoomGuide>(
      RoomGuide::Links{.ids = [this] { return m_files->all().keys(); },
                       .info = read("info", [](const Room& room) -> Value { return room.info(); }),
                       .rules = read("rules", [](const Room& room) -> Value { return room.rules(); }),
                       .people =
                           [this, idsOf](std::string_view id) {
                             const Room* room = made(id);
                             return room ? idsOf(*room) : m_files->asItIsNow(id)["people"];
                           },
                       .goesOn =
                           [this](std::string_view id) {
                             const auto visit = m_visits.find(id);
                             return visit != m_visits.end() && visit->second->goesOn;
                           },
                       .game = [this](const Value& type) { return rulesOf(type); },
                       .visited =
                           [this] {
                             const Room* room = visitedBy(m_person);
                             return room ? room->id() : "";
                           },
                       .unixTime = [this] { return unixTime(); }},
      m_people, m_person);
}

std::unique_ptr<Huts> Rooms::makeHuts() {
  const auto all = [this] {
    std::map<std::string, std::string> huts;
    for (const auto& [id, file] : m_files->all().entries()) {
      if (file["info"].has("parent")) huts.emplace(id, file["info"]["parent"].text());
    }
    return huts;
  };
  // Gives a hut to the owner of the show and empties it. The owner's fields are cloned, so that
  // the two rooms don't share them. The living hut is forgotten without being remembered, as its
  // old people would otherwise get back into the file; the next find makes it anew.
  const auto renew = [this](const std::string& id, const Room& show) {
    Record info = m_files->find(id).part("info").set("parent", show.id());
    for (const std::string_view owner : {"owner", "owner_info"}) info.set(owner, show.info()[owner].clone());
    m_files->find(id).remove("people").remove("seated");
    forget(id);
  };
  return std::make_unique<Huts>(Huts::Links{.all = all,
                                            .room = [this](std::string_view id) -> Room& { return *find(id); },
                                            .renew = renew,
                                            .unixTime = [this] { return unixTime(); }},
                                m_person);
}

// Chooses among the person's own rooms, huts left out: one written for this type, else the last
// one whose game has roles if this one has them too, else the first. With A for a game without
// roles and B and C for games with them, another game with roles leads to C, and one without to A.
Room* Rooms::homeFor(int type) {
  std::string first, similar;
  const bool hasRoles = rulesOf(type).has("roles");
  for (const auto& [id, file] : m_files->all().entries()) {
    if (!sameId(file["info"]["owner"], m_person) || file["info"].has("parent")) continue;
    if (first.empty()) first = id;
    if (file["written_for"].whole() == type) return find(id);
    if (hasRoles && rulesOf(file["written_for"]).has("roles")) similar = id;
  }
  return find(similar.empty() ? first : similar);
}

// Others come for another game. Where the person is just now they change it before his eyes. Whoever has chosen none
// finds the room as it is.
Room& Rooms::prepare(Room& home, int type, int part) {
  if (type == 0) return home;
  const std::string id = home.id();
  // `part` counts from 1, so 1 is the first of the type's games. A type without a list of games
  // gives no id, and then the type alone decides.
  const Value game = rulesOf(type)["games"][part - 1]["gameId"];
  const bool isAnother = home.info()["model_type"].whole() != type;
  if (!isAnother && (!game || sameId(home.info()["mini_game"], game))) return home;
  if (visitedBy(m_person) == &home) {
    if (isAnother) changeGame(home, type);
    // After changeGame, so that the wish reaches the new game and not the one it has replaced.
    if (game) home.game->wants(game.text());
    return home;
  }
  // Remembered before the file gets the new type, so that the old one can't overwrite it. After
  // forget `home` is gone, hence the copy of the id and the new find.
  m_files->remember(home);
  forget(id);
  m_files->find(id).part("info").set("model_type", type).set("mini_game", game);
  return *find(id);
}

// ---- News from the message server

void Rooms::showCameras(const Room& room) const {
  // Goes through room.onCamera, so the handler set in listen still leaves out the person's own
  // camera.
  for (const Value& each : room.info()["player_info"].items()) {
    if (each["video_status"].whole() == 1) room.onCamera(each["uid"].whole(), true);
  }
}

void Rooms::loggedIn(Room& room) {
  Visit& visit = *m_visits.find(room.id())->second;
  // Holds the id and looks in m_visits, not by find: if the room is gone by then, it must not be
  // made anew just for this.
  m_loop.after(CameraSeconds, m_life, [this, id = room.id()] {
    if (const auto entered = m_visits.find(id); entered != m_visits.end()) showCameras(entered->second->room);
  });
  // enter sets `joined` and the first login takes it back. A login that finds it unset comes from
  // a phone that lost its line and missed some news, so it gets the game's state and the room's
  // place again.
  const bool hadLostLine = !std::exchange(visit.joined, false);
  if (hadLostLine) {
    room.game->sync();
    tellPlace(room);
  }
  room.forgetCall(m_person);
  // The rest is for the first login of a visit; leave clears the flag.
  if (std::exchange(visit.greeted, true)) return;
  room.greet(m_settings.person);
  if (!m_settings.crowd) return;
  visit.company.welcomePerson();
  // The script goes before the gathering, so that those it seats find their places free.
  visit.crowd.followScript();
  visit.company.gather(m_files->asItIsNow(room.id()));
  room.game->gather();
}

void Rooms::lost(Room& room) {
  // If he has already gone, for example by entering another room, the closing line changes nothing
  // and his leaving isn't counted twice.
  if (room.find(m_person)) leave(room, m_person);
}

void Rooms::heard(Room& room, const Value& line) {
  if (!m_settings.crowd) return;
  Visit& visit = *m_visits.find(room.id())->second;
  // The company takes note before the crowd gets the line to react to. Without a crowd nobody is
  // there to answer.
  visit.company.listen();
  visit.crowd.hear(line);
}

}  // namespace kx::service
