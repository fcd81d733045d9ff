#include "local_service/Rooms.h"

#include <algorithm>
#include <utility>

#include "local_service/Billiards.h"
#include "local_service/BilliardsGame.h"
#include "local_service/Crowd.h"
#include "local_service/Friends.h"
#include "local_service/GameService.h"
#include "local_service/HostedGame.h"
#include "local_service/MessageServer.h"
#include "local_service/Radio.h"
#include "local_service/Room.h"
#include "local_service/Streams.h"
#include "local_service/UndercoverGame.h"
#include "local_service/Waves.h"
#include "local_service/WerewolfGame.h"
#include "local_service/loveHut.h"
#include "local_service/matchmaking.h"
#include "local_service/presents.h"
#include "local_service/readData.h"
#include "local_service/wayTo.h"
#include "platform/time/Loop.h"

namespace kx::service {
namespace {

constexpr int HutsChanged = 809, GoToHut = 812;
constexpr double Minute = 60;
constexpr double CameraSeconds = 1;  // until a phone that has come in sees the others

// What a phone knows of its own user: who he is, and how the others see him.
Record ownRecord(const Value& person, const Value& seen) {
  Record own = person.copy();
  if (person["badge"]) own.set("family_im", 1);  // a clan has a chat
  if (seen["maskState"].whole() == 1) {
    own.set("maskState", 1)
        .set("maskName", seen["name"])
        .set("maskSmallIcon", seen["avatar"])
        .set("maskBigIcon", seen["avatar"]);
  }
  return own;
}

}  // namespace

struct Rooms::Visit {
  Visit(Loop& loop, const Value& file, const Value& seats, const Value& people, std::string_view person,
        Room::Tell tell)
      : room(file, seats, people, std::move(tell)), crowd(loop, room, file, people, person) {}
  Room room;
  Crowd crowd;
  bool greeted = false;
};

Rooms::Rooms(Loop& loop, const ServiceSettings& settings, MessageServer& messages)
    : m_loop(loop),
      m_settings(settings),
      m_messages(messages),
      m_waves(std::make_unique<Waves>(readData(settings.data + "/waves.json"), settings)),
      m_games(readData(settings.data + "/games.json").copy()) {
  for (const Value& user : readData(settings.data + "/people.json").items()) m_people.set(user["kanuid"].text(), user);
  m_people.set(settings.person["kanuid"].text(), settings.person);
  for (const Value& file : readFolder(settings.data + "/rooms")) {
    const std::string id = file["info"]["roomid"].text();
    m_files.set(id, file);
    for (Record& deal : m_files.part(id).part("rules").part("deals").parts())
      deal.set("time", std::int64_t(unixTime() - deal["ago"].num() * Minute)).remove("ago");
    if (file["game"]) m_games.set(file["info"]["model_type"].text(), file["game"]);
  }
  m_friends =
      std::make_unique<Friends>(readData(settings.data + "/friends.json"), m_people, [this] { return unixTime(); });
  m_billiards = std::make_unique<Billiards>(readData(settings.data + "/billiards.json"), m_people,
                                            settings.person["kanuid"].text(),
                                            [this] { return unixTime() + m_settings.secondsEastOfUtc; });
  m_radio = std::make_unique<Radio>(loop, readData(settings.data + "/radio.json"), settings.person["kanuid"].text(),
                                    [this](std::string_view id) {
                                      const Value person = m_waves->person(id);
                                      return Value::map({{"userId", id},
                                                         {"name", person["name"].text()},
                                                         {"avatar", person["photo"].text()},
                                                         {"desc", person["desc"].text("刚刚来到小云穹")}});
                                    });
  m_streams = std::make_unique<Streams>(
      readData(settings.data + "/live.json"),
      Streams::Town{.person = [this](std::string_view id) { return person(id); },
                    .isFollowedThere = [this](std::string_view id) { return m_friends->isFollowed(id); },
                    .now = [this] { return now(); }});
}

Rooms::~Rooms() = default;

Rooms::Visit& Rooms::make(const std::string& id, const Value& file) {
  auto visit = std::make_unique<Visit>(m_loop, file, rulesOf(file["info"]["model_type"])["seats"], m_people,
                                       m_settings.person["kanuid"].text(),
                                       [this, id](const Value& packet) { m_messages.push(id, packet); });
  listen(*visit);
  if (love_hut::isHut(visit->room)) love_hut::open(visit->room, m_loop.now());
  if (Record info = visit->room.info(); info["dating_cabin_switch"].flag())
    info.set("cabin_top1", bestHut(visit->room));
  if (const Value next = visit->room.rules()["leads_on"])
    visit->room.info().set("new_quit_recommend", 1).set("new_quit_goto", wayTo(next.text()));
  setUpGame(*visit);
  return *(m_visits[id] = std::move(visit));
}

void Rooms::listen(Visit& visit) {
  Room& room = visit.room;
  room.board = [this] { return board(); };
  room.unixTime = [this] { return unixTime(); };
  visit.crowd.voices().onVoices = [this](const std::vector<Voice>& voices) {
    if (onVoices) onVoices(voices);
  };
  room.onCamera = [this, &room](std::int64_t uid, bool on) {
    const bool isOwn = uid == m_settings.person["uid"].whole();
    if (onCamera && !isOwn && room.find(m_settings.person["kanuid"].text())) onCamera(uid, on);
  };
  room.onDeal = [this, &room](const Value& deal) {
    room.rules().part("deals", Value::list()).insert(0, deal.copy().set("time", std::int64_t(unixTime())));
  };
  room.onPair = [this, &room](const Value& guest, const Value& target) { moveIn(room, guest, target); };
}

Value Rooms::rulesOf(const Value& type) const { return m_games[type.text()]; }

void Rooms::setUpGame(Visit& visit) {
  Room& room = visit.room;
  room.game.reset();
  room.onCommand = nullptr;
  const Value rules = rulesOf(room.info()["model_type"]);
  const SeatedGame::Place place{m_loop, room, visit.crowd.voices(), m_people, m_settings.person["kanuid"].text()};
  if (rules["roles"]) room.game = std::make_shared<WerewolfGame>(place, rules["roles"]);
  if (rules["words"]) room.game = std::make_shared<UndercoverGame>(place, rules["words"]);
  if (rules["games"]) {
    room.game =
        std::make_shared<HostedGame>(place, rules["games"], room.info()["mini_game"].text(), m_settings.gameUserMask);
  }
  if (rules["billiards"])
    room.game = std::make_shared<BilliardsGame>(place, rules["billiards"], m_settings.gameUserMask, *m_billiards);
}

// Phones in the room hear of the new game, and then who sits where.
void Rooms::changeGame(Room& room, int type) {
  enum Event : int { GameChanged = 521, RoomSynced = 526 };
  Visit& visit = *m_visits.find(room.id())->second;
  Record info = room.info();
  room.game.reset();
  room.enterStage(0);
  room.freeKeptSeats();
  matchmaking::clear(room);
  info.remove("mvp").remove("given");
  if (info.has("bidder_info")) info.set("bidder_info", Value::list());
  info.set("model_type", type);
  const Value rules = rulesOf(type);
  if (rules) room.seats().layOut(rules["seats"]);
  if (rules["hostless"].flag()) info.set("host_info", Value::map()).set("guest_info", Value::map());
  setUpGame(visit);
  room.push(Value::map({{"eventid", GameChanged}, {"mode", type}}));
  room.push(info.clone().set("eventid", RoomSynced));
  if (room.game && m_settings.crowd) room.game->gather();
}

Room* Rooms::find(std::string_view id) {
  if (const auto visit = m_visits.find(id); visit != m_visits.end()) return &visit->second->room;
  const Value file = m_files[id];
  return file ? &make(std::string(id), file).room : nullptr;
}

Room* Rooms::roomOf(std::string_view user) {
  for (const std::string& id : m_files.keys()) {
    if (Room* room = find(id); room->find(user)) return room;
  }
  return nullptr;
}

Room* Rooms::visitedBy(std::string_view user) const {
  const auto visit = std::find_if(m_visits.begin(), m_visits.end(),
                                  [&](const auto& each) { return bool(each.second->room.find(user)); });
  return visit == m_visits.end() ? nullptr : &visit->second->room;
}

double Rooms::now() const { return m_loop.now(); }
double Rooms::unixTime() const { return m_settings.unixTime(); }

// By then the room may have been left, and made anew.
void Rooms::later(const Room& room, double seconds, std::function<void(Room& there)> act) {
  m_loop.after(seconds, m_life, [this, id = room.id(), act = std::move(act)] { act(*find(id)); });
}

void Rooms::review(Room& room, std::function<void(Room& there)> accept) {
  constexpr double Seconds = 10;
  room.rules().set("reviewed", unixTime() + Seconds);
  later(room, Seconds, std::move(accept));
}

Value Rooms::person(std::string_view id) const { return m_people[id]; }

Record Rooms::enter(Room& room, const Value& person, bool isMasked) {
  const std::string user = person["kanuid"].text();
  if (Room* last = visitedBy(user); last && last != &room) leave(*last, user);
  room.enter(person);
  if (isMasked) room.wearMask(user, true);
  const Value small = room.info()["quit_win_mode"];
  return room.info()
      .clone()
      .set("user_info", ownRecord(person, room.find(user)))
      .set("quit_win_mode", small ? small : m_games["small_window"])
      .set("im", Value::map({{"addr_host", m_settings.socketHost},
                             {"addr_port", m_settings.socketPort},
                             {"sid", m_messages.makeSession(room.id())}}));
}

void Rooms::remember(const Room& room) {
  Record file = m_files.part(room.id());
  const auto keep = [&file](std::string_view part, const Value& now, std::string_view key) {
    if (now.has(key)) file.part(part, Value::map()).set(key, now[key].clone());
  };
  for (const std::string_view key : {"favorite", "room_name", "room_cover", "room_notice", "barrage", "room_background",
                                     "flush_switch", "manager_lists", "hot_num"})
    keep("info", room.info(), key);
  for (const std::string_view key :
       {"password", "settings", "answers", "queue_gift", "deals", "week", "reviewed", "given"})
    keep("rules", room.rules(), key);
  if (!room.rules().has("identity")) file.part("rules").remove("identity");  // proved once
}

void Rooms::leave(Room& room, const std::string& user) {
  const std::string id = room.id();
  if (auto* game = dynamic_cast<HostedGame*>(room.game.get())) game->leave();
  room.leave(user);
  remember(room);
  m_messages.endSession(id);
  const auto visit = m_visits.find(id);
  m_loop.retire(std::move(visit->second));
  m_visits.erase(visit);
}

// ---- The person's rooms

// Whether somebody is there or not.
Value Rooms::infoOf(std::string_view id) const {
  const auto visit = m_visits.find(id);
  return visit == m_visits.end() ? m_files[id]["info"] : visit->second->room.info();
}

Value Rooms::listed(const std::string& id) const {
  enum Status : int { Open = 1, UnderReview = 3 };
  const auto visit = m_visits.find(id);
  const Room* room = visit == m_visits.end() ? nullptr : &visit->second->room;
  const Value file = m_files[id], info = infoOf(id), rules = room ? room->rules() : file["rules"];
  const int people = (room ? room->people() : file["people"]).size();
  const Value mode = info["model_type"];
  return Value::map({{"roomid", id},
                     {"name", info["room_name"]},
                     {"icon", info["room_cover"].text(person(info["owner"].text())["avatar"].text())},
                     {"num", people},
                     {"acitve", people > 0},
                     {"gameinfo", Value::map({{"mode", mode}, {"desc", rulesOf(mode)["name"]}})},
                     {"status", Value::map({{"type", int(rules["reviewed"].num() > unixTime() ? UnderReview : Open)}})},
                     {"goto", wayTo(id)}});
}

Value Rooms::board() const {
  constexpr int Hot = 5000;
  Record board = Value::list();
  for (const std::string& id : m_files.keys()) {
    const Value info = infoOf(id), heat = info["hot_num"];
    if (heat.whole() < Hot || info.has("parent")) continue;  // nobody enters a hut from a board
    const Value room = listed(id);
    board.add(Value::map({{"roomid", id},
                          {"name", room["name"]},
                          {"cover", room["icon"]},
                          {"status", m_files[id]["rules"].has("silent") ? "0" : "1"},  // nobody answers there
                          {"value", heat},
                          {"goto", room["goto"]}}));
  }
  rank(board, "value");
  return board;
}

// Of all that are his, the first is the one that he lives in.
Value Rooms::homes() const {
  const std::string user = m_settings.person["kanuid"].text();
  Record homes = Value::map(), managed = Value::list();
  for (const auto& [id, file] : m_files.entries()) {
    const auto managers = file["info"]["manager_lists"].items();
    if (sameId(file["info"]["owner"], user)) {
      if (!homes.has("own")) homes.set("own", listed(std::string(id)));
    } else if (std::ranges::any_of(managers, [&](const Value& manager) { return sameId(manager, user); })) {
      managed.add(listed(std::string(id)));
    }
  }
  return homes.set("manages", managed);
}

// Of the people, those whom one can meet now come first.
Value Rooms::follows() const {
  enum Type : int { OfPerson = 1, OfRoom = 2 };
  Record follows = Value::list();
  for (const std::string& id : m_files.keys()) {
    if (infoOf(id)["favorite"].whole() == 1) follows.add(listed(id).copy().set("type", int(OfRoom)));
  }
  for (const bool isHere : {true, false}) {
    for (const Value& person : m_friends->followed().items()) {
      if (person.has("goto") != isHere) continue;
      const Value mode = person["mode"];
      follows.add(
          Value::map({{"type", int(OfPerson)},
                      {"kanuid", person["kanuid"]},
                      {"icon", person["avatar"]},
                      {"name", person["name"]},
                      {"sex", person["sex"]},
                      {"maskState", person["maskState"]},
                      {"gameinfo", Value::map({{"mode", mode}, {"desc", rulesOf(mode)["name"].text("不在线")}})},
                      {"goto", person["goto"]}}));
    }
  }
  return follows;
}

// ---- Huts

Value Rooms::hutsOf(const Room& show) {
  Record huts = Value::list();
  for (const auto& [id, file] : m_files.entries()) {
    if (!sameId(file["info"]["parent"], show.id())) continue;
    if (const Value hut = love_hut::listed(*find(id), m_loop.now())) huts.add(hut);
  }
  return huts;
}

Record Rooms::bestHut(const Room& show) {
  const Value huts = hutsOf(show);
  Record best = Value::map({{"total", huts.size()}, {"hidden", huts.empty()}});
  for (const std::string_view who : {"dating_guest", "dating_object"}) best.set(who, huts[0][who]);
  return best;
}

// They get the first of the show's huts, whoever lived there before.
void Rooms::moveIn(Room& show, const Value& guest, const Value& target) {
  for (const auto& [id, file] : m_files.entries()) {
    if (!sameId(file["info"]["parent"], show.id())) continue;
    Room& hut = *find(id);
    love_hut::moveIn(hut, guest, target, m_loop.now());
    show.push(bestHut(show).set("eventid", HutsChanged));
    const std::string person = m_settings.person["kanuid"].text();
    if (!sameId(guest["kanuid"], person) && !sameId(target["kanuid"], person)) return;
    const Value way = love_hut::listed(hut, m_loop.now())["goto"];
    return show.push(Value::map({{"eventid", GoToHut}, {"gotoStr", way}}));
  }
}

Value Rooms::enterHut(Room& hut, const Value& person, bool isMasked) {
  return love_hut::welcome(hut, enter(hut, person, isMasked), m_loop.now());
}

// ---- News from the message server

void Rooms::showCameras(const Room& room) const {
  for (const Value& each : room.info()["player_info"].items()) {
    if (each["video_status"].whole() == 1) room.onCamera(each["uid"].whole(), true);
  }
}

void Rooms::loggedIn(Room& room) {
  Visit& visit = *m_visits.find(room.id())->second;
  m_loop.after(CameraSeconds, m_life, [this, id = room.id()] {
    if (const auto entered = m_visits.find(id); entered != m_visits.end()) showCameras(entered->second->room);
  });
  if (std::exchange(visit.greeted, true)) return;
  room.greet(m_settings.person);
  if (!m_settings.crowd) return;
  visit.crowd.followScript();
  if (room.game) room.game->gather();
}

void Rooms::heard(Room& room, const Value& line) {
  if (m_settings.crowd) m_visits.find(room.id())->second->crowd.hear(line);
}

}  // namespace kx::service
