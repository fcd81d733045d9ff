/*
 * Decides who plays which part of a room's file, so that somebody met in one room doesn't appear
 * as another person elsewhere. castFor first keeps the regular players, then fills the other parts
 * through take from the wanderers, and stores the result in m_casts, where regular and hasPart
 * find it again. met notes the last meeting with each user, and lastMet and metElsewhere turn it
 * into a time that the choices compare.
 */
#include "local_service/room/StandIns.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <tuple>
#include <utility>

#include "local_service/room/Room.h"
#include "platform/values/Json.h"

namespace kx::service {
namespace {

// Lies before any time, so people never met sort first and count as met longest ago without a case
// of their own.
constexpr double Never = -std::numeric_limits<double>::infinity();

// Nobody can take the place of a couple.
bool isHut(const Value& file) { return file["info"].has("parent"); }

}  // namespace

StandIns::StandIns(const Value& rooms, const Record& people, std::string person, IsOut isOut, IsTaken isTaken)
    : m_rooms(rooms),
      m_people(people),
      m_person(std::move(person)),
      m_isOut(std::move(isOut)),
      m_isTaken(std::move(isTaken)) {}

// Hosts look for nobody.
bool StandIns::canPlay(std::string_view user, const Value& info, const Room* here) const {
  // Being out rules out even the owner; being taken rules out everybody but him.
  return !m_isOut(user, here) && (sameId(info["owner"], user) || !m_isTaken(user, info["model_type"]));
}

// Gives a copy of all people in which a part's id leads to its player's record. A hut gets
// everybody unchanged, and no cast is stored for it.
Record StandIns::castFor(const Value& file, const Room* here) {
  if (isHut(file)) return m_people;
  const std::string script = toJson(file);
  // The quotes belong to the search: without them "5" would also be found inside "57".
  const auto isNamed = [&script](const std::string& id) { return script.find('"' + id + '"') != script.npos; };
  std::vector<std::string> free = wanderers(here).keys();
  std::erase_if(free, [&](const std::string& id) { return isNamed(id) || !canPlay(id, file["info"], here); });
  std::vector<std::string> parts = m_people.keys();
  std::erase_if(parts, std::not_fn(isNamed));
  Cast cast;
  // Regular players are settled for all parts before anybody is drawn from the free ones.
  // Otherwise an early part could take the very player whom a later part had last time.
  for (const std::string& part : parts) {
    const std::string player = regular(part, file["info"], here);
    if (player.empty()) continue;
    cast[part] = player;
    std::erase(free, player);
  }
  Record people = m_people.copy();
  for (const std::string& part : parts) {
    if (!cast.contains(part)) cast[part] = take(free, part, file, here);
    // The record comes from m_people, not from the copy being changed: if A is played by B and B
    // by C, A must still get B's own record.
    people.set(part, m_people[cast[part]]);
  }
  // Stored under the room where it is played, which with `here` isn't the room of the file.
  m_casts[here ? here->id() : file["info"]["roomid"].text()] = std::move(cast);
  return people;
}

// He who has played the part there before, or whom it is written for. The owner is always at home, and nobody knows
// whom he has met behind a mask.
std::string StandIns::regular(std::string_view part, const Value& info, const Room* here) const {
  // Asked before anything else, so a masked part keeps its own player even if he is out.
  if (m_people[part]["maskState"].whole() == 1) return std::string(part);
  const std::string room = here ? here->id() : info["roomid"].text();
  const auto comes = [&](std::string_view user) {
    return canPlay(user, info, here) && (sameId(info["owner"], user) || metElsewhere(user, room) == Never);
  };
  // The last player goes before the one it is written for, but only if he can still come. An empty
  // result tells castFor to look for somebody else.
  if (const auto last = m_casts.find(room); last != m_casts.end()) {
    const auto player = last->second.find(part);
    if (player != last->second.end() && comes(player->second)) return player->second;
  }
  return comes(part) ? std::string(part) : "";
}

// Where clans fight for a seat, nobody plays for another one.
bool StandIns::canReplace(std::string_view user, std::string_view part, const Value& rules) const {
  const Value one = m_people[user], other = m_people[part];
  return one["sex"] == other["sex"] && (!rules["clans"].flag() || one["badge"]["name"] == other["badge"]["name"]);
}

// The free ones stand in the order in which they were met.
std::string StandIns::take(std::vector<std::string>& free, const std::string& part, const Value& file,
                           const Room* here) const {
  const auto other =
      std::ranges::find_if(free, [&](const std::string& id) { return canReplace(id, part, file["rules"]); });
  const std::string room = here ? here->id() : "";
  if (other == free.end()) return part;
  // Whoever was met longer ago plays. If the part's own person was met elsewhere at 100 and the
  // other at 200, he stays himself; a stranger has Never, which is never greater, and takes the
  // part.
  if (canPlay(part, file["info"], here) && metElsewhere(*other, room) > metElsewhere(part, room)) return part;
  // Copied before the erase, which ends the life of the element that `other` points to.
  const std::string player = *other;
  free.erase(other);
  return player;
}

// Only asks regular and stores no cast, so a look from outside settles nothing. A part without a
// regular player keeps its place in the list as an absent value.
Value StandIns::expectedIn(const Value& file) const {
  if (isHut(file)) return file["people"];
  Record people = Value::list();
  for (const Value& part : file["people"].items()) {
    const std::string player = regular(part.text(), file["info"]);
    people.add(player.empty() ? Value() : player);
  }
  return people;
}

Value StandIns::wanderers(const Room* here) const {
  Record people = m_people.copy();
  for (const auto& [id, file] : m_rooms.entries()) {
    people.remove(file["info"]["owner"].text());
    if (file["info"]["owner"].text() == m_person) {  // he knows his managers
      for (const Value& manager : file["info"]["manager_lists"].items()) people.remove(manager.text());
    }
    if (!file["info"].has("parent")) continue;
    for (const Value& user : file["people"].items()) people.remove(user.text());
  }
  const Value game = here ? here->info()["model_type"] : Value();
  std::vector<std::tuple<int, double, std::string>> order;
  for (const std::string& id : people.keys()) {
    // The first number ranks: 0 is free, 1 taken, 2 out, and the time of the last meeting decides
    // only within a rank. So a free one met at 100 still comes before a taken one never met.
    // Masked people are left out.
    if (m_people[id]["maskState"].whole() != 1)
      order.emplace_back(m_isOut(id, here) ? 2 : int(m_isTaken(id, game)), lastMet(id), id);
  }
  std::ranges::stable_sort(order, {}, [](const auto& each) { return std::pair(std::get<0>(each), std::get<1>(each)); });
  // Emptied and filled again, because castFor reads the order from the keys.
  people.clear();
  for (const auto& [comesLate, when, id] : order) people.set(id, m_people[id]);
  return people;
}

bool StandIns::isElsewhere(std::string_view user, const Room& here) const { return m_isOut(user, &here); }

// Looks among the players, not the parts: somebody named in the file whose part another plays has
// none here.
bool StandIns::hasPart(std::string_view user, const Room& here) const {
  const auto cast = m_casts.find(here.id());
  return cast != m_casts.end() &&
         std::ranges::any_of(cast->second, [user](const auto& each) { return each.second == user; });
}

// metElsewhere leaves out a meeting in this very room, so the room's visitors have to be checked
// as well.
bool StandIns::isStranger(std::string_view user, const Room& here) const {
  const bool wasHere = here.visitors().contains(std::string(user));
  return !hasPart(user, here) && !wasHere && metElsewhere(user, here.id()) == Never && !m_isOut(user, &here);
}

double StandIns::lastMet(std::string_view user) const {
  const auto last = m_met.find(user);
  return last == m_met.end() ? Never : last->second.when;
}

// Only the last meeting counts: after one in A and then one in B, the answer for B is Never, and
// for A the time in B.
double StandIns::metElsewhere(std::string_view user, std::string_view room) const {
  const auto last = m_met.find(user);
  return last == m_met.end() || last->second.room == room ? Never : last->second.when;
}

void StandIns::met(std::string_view user, const std::string& room, double when) {
  m_met.insert_or_assign(std::string(user), Meeting{room, when});
}

}  // namespace kx::service
