#include "local_service/room/SeatedGame.h"

#include <algorithm>
#include <utility>

#include "local_service/room/Room.h"

namespace kx::service {
namespace {

constexpr int ReadyChanged = 11000, TempHostChanged = 11001;
constexpr int Patience = 30, PatienceAtHome = 150;  // with the person, until others play without her

}  // namespace

SeatedGame::SeatedGame(Place place)
    : Game(place),
      m_loop(place.loop),
      m_voices(place.voices),
      m_people(std::move(place.people)),
      m_gathering(place.loop, 1),
      m_remarks(unsigned(place.draw)) {}

SeatedGame* seatedGame(const Room& room) { return dynamic_cast<SeatedGame*>(room.game.get()); }

void SeatedGame::gather() {
  m_gathering.start([this] {
    m_hasPlayed |= isRunning();
    const bool waits = !isRunning() && m_room.find(m_person) && !m_room.seats().find(m_person);
    m_waited = waits ? m_waited + 1 : 0;
    if (isRunning() || !m_room.find(m_person)) return;  // no new round begins without the person
    if (!somebodyMakesRoom() && !somebodySits() && !somebodyGetsReady()) tableReady();
  });
}

// Whoever has watched a round finds a seat for the next one.
bool SeatedGame::somebodyMakesRoom() {
  const bool isOver = std::exchange(m_hasPlayed, false);
  const bool watches = !m_room.seats().find(m_person) && m_room.host() != m_person;
  if (!isOver || !watches || m_room.seats().free({m_room.seats().gameFlag(), 0})) return false;
  const Value seated = m_room.info()["game_info"];
  return m_room.stand(seated[seated.size() - 1]["kanuid"].text());
}

// Whoever only looks on may have the last seat, and after a while somebody else takes it.
bool SeatedGame::somebodySits() {
  constexpr double OthersTurn = 180;  // after the host has taken somebody down
  const Value seated = m_room.info()["game_info"];
  const int missing = others() + int(needsAll() && m_waited > (isAtHome() ? PatienceAtHome : Patience));
  if (seated.size() - (m_room.seats().find(m_person) ? 1 : 0) >= missing) return false;
  const Value people = m_people();
  for (const bool isHere : {true, false}) {
    for (const auto& [id, user] : people.entries()) {
      if (id == m_person || bool(m_room.find(id)) != isHere || m_room.seats().placeOf(id)) continue;
      const bool isTakenDown = m_room.unixTime() - m_room.rules()["taken_down"][id].num() < OthersTurn;
      if (isTakenDown || (!isHere && m_room.isElsewhere(id))) continue;
      m_room.enter(user);
      if (m_room.sit(id, {m_room.seats().gameFlag(), 0})) return true;
    }
  }
  return false;
}

bool SeatedGame::somebodyGetsReady() {
  for (const Value& record : m_room.info()["game_info"].items()) {
    if (record["readyStatus"].num() == 1 || sameId(record["kanuid"], m_person)) continue;
    setReady(record["kanuid"].text(), true);
    return true;
  }
  return false;
}

void SeatedGame::setReady(std::string_view user, bool ready) {
  Record record = m_room.seats().find(user);
  record.set("readyStatus", ready ? 1 : 0);
  m_room.push(
      Value::map({{"eventid", ReadyChanged}, {"seat", record["position"]}, {"readyStatus", record["readyStatus"]}}));
}

bool SeatedGame::areReady(int least) const {
  const Value seated = m_room.info()["game_info"];
  const auto isReady = [](const Value& record) { return record["readyStatus"].num() == 1; };
  return seated.size() >= least && std::ranges::all_of(seated.items(), isReady);
}

bool SeatedGame::isHere(std::string_view user) const { return !m_room.seats().isKeptFor(user); }

std::string SeatedGame::otherPlayer() const {
  for (const Value& record : m_room.info()["game_info"].items()) {
    if (!sameId(record["kanuid"], m_person)) return record["kanuid"].text();
  }
  return "";
}

bool SeatedGame::isAtHome() const { return sameId(m_room.info()["owner"], m_person); }

// The room's owner leads, else whoever has sat longest, but nobody while the person is still to sit down in her own
// room. He begins the game, so that nobody asks whether he is ready.
void SeatedGame::lead() {
  Record seated = m_room.info().part("game_info");
  const Record owner = m_room.seats().find(m_room.info()["owner"].text());
  for (const Value& record : seated.items()) {
    if (record["isTempHost"].num() != 1) continue;
    if (!owner || sameId(record["kanuid"], owner["kanuid"])) return;
    leadNoMore();
    break;
  }
  Record first = owner ? owner : seated.part(0);
  if (!first || (!owner && isAtHome() && m_waited <= PatienceAtHome)) return;
  first.set("isTempHost", 1);
  setReady(first["kanuid"].text(), true);
  if (owner) return sync();  // phones would say that he leads for the time being
  m_room.push(Value::map({{"eventid", TempHostChanged}, {"tempHostId", first["position"]}}));
}

void SeatedGame::leadNoMore() {
  for (Record record : m_room.info().part("game_info").parts()) {
    if (record["isTempHost"].num() != 1) continue;
    record.set("isTempHost", 0);
    m_room.push(Value::map({{"eventid", TempHostChanged}, {"tempHostId", 0}}));
  }
}

void SeatedGame::resetReady() {
  for (Record record : m_room.info().part("game_info").parts()) record.set("readyStatus", record["isTempHost"].whole());
}

void SeatedGame::sayLater(std::string user, const Value& lines, double seconds, const LifeSign& pause) {
  m_loop.after(seconds, pause, [this, user = std::move(user), lines] {
    const Value here = m_room.find(user), line = here ? m_said.next(lines, m_remarks++, m_loop.now()) : Value();
    if (line) m_room.say(here, Value::map({{"text", line}}));
  });
}

}  // namespace kx::service
