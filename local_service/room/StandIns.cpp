#include "local_service/room/StandIns.h"

#include <algorithm>
#include <string>
#include <utility>

#include "local_service/room/Room.h"
#include "platform/values/Json.h"

namespace kx::service {
namespace {

// Nobody can take the place of a couple or a clan.
bool needsItsPeople(const Value& info, const Value& rules) {
  return info.has("parent") || rules["answers"]["v2/wolf/room/extra"].has("family");
}

}  // namespace

StandIns::StandIns(const Value& rooms, const Record& people, std::function<std::vector<const Room*>()> goingOn)
    : m_rooms(rooms), m_people(people), m_goingOn(std::move(goingOn)) {}

Record StandIns::castFor(const Value& file) const {
  if (needsItsPeople(file["info"], file["rules"])) return m_people;
  const std::string script = toJson(file);
  const Value people = wanderers();
  std::vector<std::string> free;
  for (const std::string& id : people.keys()) {
    if (!isOut(id) && script.find('"' + id + '"') == script.npos) free.push_back(id);
  }
  Record cast = m_people.copy();
  for (const auto& [id, user] : people.entries()) {
    if (!isOut(id)) continue;
    const auto other =
        std::ranges::find_if(free, [&](const std::string& each) { return people[each]["sex"] == user["sex"]; });
    if (other == free.end()) continue;
    cast.set(id, people[*other]);
    free.erase(other);
  }
  return cast;
}

Value StandIns::wanderers(const Room* here) const {
  Record people = m_people.copy();
  for (const auto& [id, file] : m_rooms.entries()) {
    people.remove(file["info"]["owner"].text());
    if (!file["info"].has("parent")) continue;
    for (const Value& user : file["people"].items()) people.remove(user.text());
  }
  for (const auto& [id, user] : m_people.entries()) {
    if (user["maskState"].whole() == 1) people.remove(id);
  }
  for (const std::string& id : people.keys()) {
    if (isOut(id, here)) people.remove(id).set(id, m_people[id]);
  }
  return people;
}

bool StandIns::isElsewhere(std::string_view user, const Room& here) const {
  return !needsItsPeople(here.info(), here.rules()) && isOut(user, &here);
}

bool StandIns::isOut(std::string_view user, const Room* here) const {
  return std::ranges::any_of(m_goingOn(), [&](const Room* room) { return room != here && room->find(user); });
}

}  // namespace kx::service
