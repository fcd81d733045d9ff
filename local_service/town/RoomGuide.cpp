/*
 * Works out the lists that pages show of rooms and people: boards, cards, who is where, clans, the
 * person's own rooms and his visits. Infos, rules and people are asked of the Links anew in each
 * call; what is kept and changes between calls is the list of visits, which visited fills and left
 * and visits read. heat feeds board, and board feeds standing. places decides where users are, and
 * placeOf, lead, people and callers build on it, so that they agree about it.
 */
#include "local_service/town/RoomGuide.h"

#include <algorithm>
#include <functional>
#include <set>
#include <utility>

#include "local_service/core/wayTo.h"
#include "local_service/room/heat.h"
#include "local_service/room/presents.h"
#include "local_service/town/Friends.h"

namespace kx::service {
namespace {

// Rounds up, so 7 by 2 gives 4. `by` must be above 0.
std::int64_t divideUp(std::int64_t what, std::int64_t by) { return (what + by - 1) / by; }

// So many hours as warm as the room was at first have gone by before the present one, or made up a period that is over.
std::int64_t withHoursBefore(std::int64_t now, std::int64_t inAnHour, RoomGuide::Period period) {
  // A room that began at 600 and is at 700 now has 3100 for the present day and 4800 for the last
  // one, 15700 for the present week and 36000 for the last. In the remaining case it has 700 now
  // and 540 for the period that is over.
  switch (period.type) {
    case RoomGuide::Day: return period.isOver ? 8 * inAnHour : now + 4 * inAnHour;
    case RoomGuide::Week: return period.isOver ? 60 * inAnHour : now + 25 * inAnHour;
    default: return period.isOver ? inAnHour * 9 / 10 : now;
  }
}

// That a room needs for a board.
std::int64_t least(RoomGuide::Period period) {
  constexpr std::int64_t OfAnHour = 5000;
  // Built by the same rule as a room's heat, so both grow alike with the period: 25000 for the
  // present day, 40000 for the last one, 130000 for the present week.
  return withHoursBefore(OfAnHour, OfAnHour, period);
}

}  // namespace

RoomGuide::RoomGuide(Links links, const Value& people, std::string person)
    : m_links(std::move(links)), m_people(people), m_person(std::move(person)) {}

// Nobody is sent to huts, which are entered from their show, nor to rooms that let nobody in.
bool RoomGuide::isOpen(const std::string& id) const {
  const Value rules = m_links.rules(id);
  return !m_links.info(id).has("parent") && !rules.has("refuses") && !rules.has("silent") && !rules.has("password");
}

bool RoomGuide::isOwn(const std::string& id) const { return sameId(m_links.info(id)["owner"], m_person); }

Value RoomGuide::gameOf(const Value& info) const {
  const Value mode = info["model_type"], game = m_links.game(mode), parts = game["games"];
  // subMode counts the game's parts from 1. When no part matches mini_game, the answer names just
  // the game and has no subMode.
  for (int at = 0; at < parts.size(); ++at) {
    if (sameId(parts[at]["gameId"], info["mini_game"]))
      return Value::map({{"mode", mode}, {"subMode", at + 1}, {"desc", parts[at]["gameName"]}});
  }
  return Value::map({{"mode", mode}, {"desc", game["name"]}});
}

Value RoomGuide::byId(Value (RoomGuide::*make)(const std::string& id) const) const {
  Record all = Value::map();
  for (const std::string& id : m_links.ids()) all.set(id, (this->*make)(id));
  return all;
}

// ---- Boards and cards

Value RoomGuide::row(const std::string& id) const {
  const Value info = m_links.info(id);
  return Value::map({{"roomid", id},
                     {"name", info["room_name"]},
                     {"cover", info["room_cover"]},
                     {"status", m_links.rules(id).has("silent") ? "0" : "1"},  // nobody answers there
                     {"value", info["hot_num"]},
                     {"goto", wayTo(id)}});
}

Value RoomGuide::card(const std::string& id) const {
  const Value info = m_links.info(id);
  return Value::map({{"theme", 1},
                     {"roominfo", Value::map({{"roomid", id},
                                              {"name", info["room_name"]},
                                              {"ricon", info["room_cover"]},
                                              {"city", m_people[info["owner"].text()]["profile"]["city"].text()},
                                              {"count", m_links.people(id).size()},
                                              {"hot", info["hot_num"]}})},
                     {"gameinfo", gameOf(info)},
                     {"goto", wayTo(id)}});
}

Value RoomGuide::rooms() const { return byId(&RoomGuide::row); }
Value RoomGuide::cards() const { return byId(&RoomGuide::card); }

std::int64_t RoomGuide::heat(const std::string& id, Period period) const {
  // first_heat was noted when the file was completed, so the hours before don't change when the
  // room warms up now.
  return withHoursBefore(m_links.info(id)["hot_num"].whole(), m_links.rules(id)["first_heat"].whole(), period);
}

Value RoomGuide::board(Period period) const {
  Record board = Value::list();
  for (const std::string& id : m_links.ids()) {
    const std::int64_t heat = this->heat(id, period);
    // The row carries the present hot_num; on the copy the heat of the period takes its place, and
    // rank then sorts by that.
    if (heat >= least(period) && !m_links.info(id).has("parent")) board.add(row(id).copy().set("value", heat));
  }
  rank(board, "value");
  return board;
}

// Below the rooms of the board there are more and more, the colder it gets. The first is told how far the second is
// behind; beyond the last place there is none.
Value RoomGuide::standing(const std::string& id, Period period) const {
  constexpr std::int64_t LastPlace = 300;
  const Value board = this->board(period);
  // With 8 times the least heat, a room that just misses the board comes about ninth: 40000 by
  // 4999 gives 9.
  const std::int64_t heat = this->heat(id, period), crowd = 8 * least(period);
  const auto rows = board.items();
  const auto own = std::ranges::find_if(rows, [&id](const Value& row) { return sameId(row["roomid"], id); });
  // With a crowd of 40000 a heat of 400 means place 100. A longer board pushes the room down to
  // the place after its last row, and a heat of 0 counts as 1 so that nothing is divided by zero.
  const std::int64_t below = std::max<std::int64_t>(board.size() + 1, divideUp(crowd, std::max<std::int64_t>(heat, 1)));
  // A place on the board comes from the row's position. Others stop at 301, which is told as rank
  // 0 with the distance to place 300.
  const std::int64_t place = std::min(own != rows.end() ? own - rows.begin() + 1 : below, LastPlace + 1);
  // Below the board this turns the reckoning of places round: with a crowd of 40000, place 99
  // needs 405, so a room with 400 at place 100 is 5 behind.
  const auto heatAt = [&](std::int64_t at) {
    return at <= board.size() ? board[at - 1]["value"].whole() : divideUp(crowd, at);
  };
  return Value::map({{"cid", id},
                     {"rankNum", place > LastPlace ? 0 : place},
                     {"value", heat},
                     {"diff", place == 1 ? heat - heatAt(2) : heatAt(place - 1) - heat}});
}

// ---- People

void RoomGuide::lead(Record user, bool alsoHere) const {
  const std::string place = placeOf(user["kanuid"].text());
  // A user who is nowhere stays unchanged, and so does one in the visited room unless alsoHere is
  // set.
  if (!place.empty() && (alsoHere || place != m_links.visited()))
    user.set("online", 1).set("cid", place).set("gotoStr", wayTo(place));
}

// Whoever is with the person is nowhere else, and whoever has a room of his own is there. Others are in the person's
// own rooms only while an evening goes on there.
Value RoomGuide::places() const {
  Record places = Value::map();
  const auto find = [&places](const Value& user, const std::string& room) {
    // The first room found for a user stays, so the order of the loops below decides who is where.
    if (user && !places.has(user.text())) places.set(user.text(), room);
  };
  const std::string here = m_links.visited();
  for (const Value& user : m_links.people(here).items()) find(user, here);
  std::vector<std::string> others = m_links.ids();
  std::erase_if(others, [&](const std::string& id) {
    return id == here || m_links.info(id).has("parent") || (isOwn(id) && !m_links.goesOn(id));
  });
  // Rooms where something goes on come first, so an owner of two rooms is found in the livelier
  // one. Stable, to keep the order of the ids within both groups.
  std::ranges::stable_partition(others, m_links.goesOn);
  // All owners are placed before any guests. In a single loop, an owner who is also listed as a
  // guest in an earlier room would be found there.
  for (const std::string& id : others) {
    if (!isOwn(id)) find(m_links.info(id)["owner"], id);
  }
  for (const std::string& id : others) {
    for (const Value& user : m_links.people(id).items()) find(user, id);
  }
  return places;
}

// Gives "" for a user who is nowhere. Each call builds the whole map, so whoever asks about many
// users should take places() once, as people does.
std::string RoomGuide::placeOf(std::string_view user) const { return places()[user].text(); }

Value RoomGuide::people(std::string_view here) const {
  const Value places = this->places();
  Record people = Value::map();
  for (const auto& [id, user] : m_people.entries()) {
    const std::string place = places[id].text();
    // Nobody finds who wears a mask, or sits where one can't come in.
    const bool isFound = user["maskState"].whole() != 1 && (place == here || isOpen(place));
    // From here on only `room` is used, so somebody who can't be found looks the same as somebody
    // who is offline: online 0 and no way to him.
    const std::string room = isFound ? place : "";
    Record face = Value::map({{"online", int(!room.empty())}, {"status", int(!room.empty())}});
    for (std::string_view key :
         {"kanuid", "name", "avatar", "sex", "age", "constellation", "nobility_level", "pretty_grade", "maskState"})
      face.set(key, user[key]);
    face.set("city", user["profile"]["city"]);
    if (!room.empty()) {
      const Value game = gameOf(m_links.info(room));
      face.set("gameinfo", game).set("mode", game["mode"]);
      face.set("goto", room == here ? "blank" : wayAfter(id, room));
    }
    people.set(id, face);
  }
  return people;
}

// Nobody is called out of a room of his own.
Value RoomGuide::clans(const std::string& here) const {
  const Value faces = people(here);
  std::set<std::string, std::less<>> present, hosts;
  for (const Value& user : m_links.people(here).items()) present.insert(user.text());
  for (const std::string& id : m_links.ids()) hosts.insert(m_links.info(id)["owner"].text());
  Record clans = Value::map();
  for (const auto& [id, user] : m_people.entries()) {
    if (!user["badge"]) continue;
    // The first member found makes the clan with empty lists; later ones get the same record.
    Record clan = clans.part(user["badge"]["name"].text(),
                             Value::map({{"here", Value::list()}, {"away", Value::list()}, {"num", 0}}));
    // Asked before the hosts, so an owner who is in this room is still listed as here.
    if (present.contains(id)) {
      clan.part("here").add(faces[id]);
      clan.set("num", clan["here"].size());
    } else if (!hosts.contains(id)) {
      clan.part("away").add(faces[id]);
    }
  }
  return clans;
}

// ---- The person's rooms

Value RoomGuide::listed(const std::string& id) const {
  enum Status : int { Open = 1, UnderReview = 3 };
  const Value info = m_links.info(id);
  const Value people = m_links.people(id);
  const bool hasOwner =
      std::ranges::any_of(people.items(), [&](const Value& each) { return sameId(each, info["owner"]); });
  // "reviewed" is the time at which the review ends: with 1000 there, the room is under review at
  // 999 and open at 1000.
  const bool isReviewed = m_links.rules(id)["reviewed"].num() > m_links.unixTime();
  return Value::map({{"roomid", id},
                     {"name", info["room_name"]},
                     {"icon", info["room_cover"]},
                     {"num", people.size() + int(!hasOwner)},  // pages don't count him
                     {"acitve", !people.empty()},
                     {"gameinfo", gameOf(info)},
                     {"status", Value::map({{"type", int(isReviewed ? UnderReview : Open)}})},
                     {"goto", wayTo(id)}});
}

// Of all that are his, the first is the one that he lives in.
Value RoomGuide::homes() const {
  Record homes = Value::map(), others = Value::list();
  int own = 0;
  for (const std::string& id : m_links.ids()) {
    const Value info = m_links.info(id);
    const auto managers = info["manager_lists"].items();
    const bool isMade = isOwn(id) && !info.has("parent") && !m_links.rules(id).has("unmade");
    if (isMade && !homes.has("own")) {
      homes.set("own", listed(id));
    } else if (isMade) {
      // Keeps his own rooms ahead of those that he only manages. If A, C and D are his and he
      // manages B, the ids A, B, C, D give A as "own" and C, D, B as "manages".
      others.insert(own++, listed(id));
    } else if (std::ranges::any_of(managers, [&](const Value& manager) { return sameId(manager, m_person); })) {
      others.add(listed(id));
    }
  }
  return homes.set("manages", others);
}

// Of the people, those whom one can meet now come first.
Value RoomGuide::follows(const Friends& friends, bool isNewcomer) const {
  enum Type : int { OfPerson = 1, OfRoom = 2 };
  Record follows = Value::list();
  for (const std::string& id : m_links.ids()) {
    // A room of his own has "favorite" set from the start, so without the last condition a
    // newcomer would already follow it.
    const bool isHidden =
        m_links.info(id).has("parent") || m_links.rules(id).has("unmade") || (isNewcomer && isOwn(id));
    if (m_links.info(id)["favorite"].whole() == 1 && !isHidden) follows.add(listed(id).copy().set("type", int(OfRoom)));
  }
  // Two passes over the same friends, first those with a "goto" and then the rest, keep their
  // order within each group.
  for (const bool isHere : {true, false}) {
    for (const Value& person : friends.followed().items()) {
      if (person.has("goto") != isHere) continue;
      follows.add(
          Value::map({{"type", int(OfPerson)},
                      {"kanuid", person["kanuid"]},
                      {"icon", person["avatar"]},
                      {"name", person["name"]},
                      {"sex", person["sex"]},
                      {"maskState", person["maskState"]},
                      {"gameinfo", person.has("gameinfo") ? person["gameinfo"] : Value::map({{"desc", "不在线"}})},
                      {"goto", isHere ? person["goto"] : wayToCard(person["kanuid"].text())}}));
    }
  }
  return follows;
}

void RoomGuide::visited(const std::string& id) {
  // Taken out first so that a room is listed once, at its latest visit: A, B, A leaves A, B.
  std::erase(m_visits, id);
  m_visits.insert(m_visits.begin(), id);
}

Value RoomGuide::left() const { return m_visits.empty() ? Value() : Value::map({{m_visits.front(), 1}}); }

Value RoomGuide::taken() const {
  const Value clan = m_people[m_person]["badge"]["name"];
  Record taken = Value::map();
  for (const std::string& id : m_links.ids()) {
    const Value holder = m_links.rules(id)["answers"]["v2/wolf/room/extra"]["family"];
    // Without a badge of his own the person has no clan; the first test keeps that from matching
    // rooms whose holder has none either.
    if (clan && holder["badge"]["name"] == clan) taken.set(id, 1);
  }
  return taken;
}

Value RoomGuide::callers() const {
  const Value clan = m_people[m_person]["badge"]["name"], places = this->places();
  Record callers = Value::map();
  for (const auto& [user, room] : places.entries()) {
    const Value person = m_people[user];
    // One caller stands for each room: the first clan member met there, never the person himself.
    if (clan && person["badge"]["name"] == clan && user != m_person && !callers.has(room.text()))
      callers.set(room.text(), Value::map({{"name", person["name"]}, {"isThere", 1}}));
  }
  return callers;
}

Value RoomGuide::visits() const {
  Record visits = Value::list();
  for (const std::string& id : m_visits) {
    const Value info = m_links.info(id);
    // The owner stands in where the room's info names no host.
    const std::string host = info["host_info"]["kanuid"].text(info["owner"].text());
    visits.add(Value::map({{"name", info["room_name"]},
                           {"host", m_people[host]["avatar"]},
                           {"count", m_links.people(id).size()},
                           {"gameinfo", gameOf(info)},
                           {"goto", wayTo(id)}}));
  }
  return visits;
}

}  // namespace kx::service
