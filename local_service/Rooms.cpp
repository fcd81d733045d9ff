#include "local_service/Rooms.h"

#include <algorithm>
#include <utility>

#include "local_service/Crowd.h"
#include "local_service/GameService.h"
#include "local_service/MessageServer.h"
#include "local_service/Room.h"
#include "local_service/Waves.h"
#include "local_service/WerewolfGame.h"
#include "local_service/readData.h"
#include "platform/time/Loop.h"

namespace kx::service {

struct Rooms::Visit {
  Visit(Loop& loop, const Value& file, const Value& people, std::string_view person, Room::Tell tell)
      : room(file, people, std::move(tell)), crowd(loop, room, file, people, person) {}
  Room room;
  Crowd crowd;
  bool greeted = false;
};

Rooms::Rooms(Loop& loop, const ServiceSettings& settings, MessageServer& messages)
    : m_loop(loop),
      m_settings(settings),
      m_messages(messages),
      m_waves(std::make_unique<Waves>(readData(settings.data + "/waves.json"), settings.person, settings.unixTime)) {
  for (const Value& user : readData(settings.data + "/people.json").items()) m_people.set(user["kanuid"].text(), user);
  m_people.set(settings.person["kanuid"].text(), settings.person);
  for (const Value& file : readFolder(settings.data + "/rooms")) m_files.set(file["info"]["roomid"].text(), file);
}

Rooms::~Rooms() = default;

Rooms::Visit& Rooms::make(const std::string& id, const Value& file) {
  auto visit = std::make_unique<Visit>(m_loop, file, m_people, m_settings.person["kanuid"].text(),
                                       [this, id](const Value& packet) { m_messages.push(id, packet); });
  visit->crowd.voices().onVoices = [this](const std::vector<Voice>& voices) {
    if (onVoices) onVoices(voices);
  };
  if (const Value roles = file["werewolf"]) {
    visit->room.werewolf = std::make_shared<WerewolfGame>(m_loop, visit->room, visit->crowd.voices(), roles,
                                                          m_settings.person["kanuid"].text());
  }
  return *(m_visits[id] = std::move(visit));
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

Value Rooms::person(std::string_view id) const { return m_people[id]; }

Value Rooms::enter(Room& room, const Value& person) {
  const std::string user = person["kanuid"].text();
  if (Room* last = visitedBy(user); last && last != &room) leave(*last, user);
  room.enter(person);
  return room.info()
      .clone()
      .set("user_info", person.copy())
      .set("im", Value::map({{"addr_host", m_settings.socketHost},
                             {"addr_port", m_settings.socketPort},
                             {"sid", m_messages.makeSession(room.id())}}));
}

void Rooms::leave(Room& room, const std::string& user) {
  const std::string id = room.id();
  room.leave(user);
  m_messages.endSession(id);
  const auto visit = m_visits.find(id);
  m_loop.retire(std::move(visit->second));
  m_visits.erase(visit);
}

void Rooms::loggedIn(Room& room) {
  Visit& visit = *m_visits.find(room.id())->second;
  if (std::exchange(visit.greeted, true)) return;
  room.greet(m_settings.person);
  if (!m_settings.crowd) return;
  visit.crowd.followScript();
  if (room.werewolf) room.werewolf->gather();
}

void Rooms::heard(Room& room, const Value& line) {
  if (m_settings.crowd) m_visits.find(room.id())->second->crowd.hear(line);
}

}  // namespace kx::service
