/*
 * Knows two clans and decides when one of them takes a room. Taking it writes the clan into the
 * room's answer for v2/wolf/room/extra and pushes the news to those who are there; the same answer
 * tells later whether the clan has the room already. What phones show of clans is built apart from
 * that, from a value that holds people by badge.
 */
#include "local_service/room/clans.h"

#include <algorithm>
#include <map>
#include <string>
#include <string_view>

#include "local_service/room/Room.h"

namespace kx::service {
namespace {

constexpr struct Clan {
  std::string_view badge, id, cover, colour;
} Clans[] = {{"月下", "9", "clan_moon", "#7a68d6"}, {"星海", "7", "clan_sea", "#3aa0d8"}};
// The person's own clan is the first row, so another order of Clans changes whose members can be
// called.
constexpr const Clan& Own = Clans[0];

std::string nameOf(const Clan& clan) { return std::string(clan.badge) + "狼族"; }

const Clan* findClan(std::string_view id) {
  const auto clan = std::ranges::find(Clans, id, &Clan::id);
  return clan == std::end(Clans) ? nullptr : clan;
}

// `where` picks only the list; num comes from the clan's entry as it is, whichever list is shown.
Record shown(const Clan& clan, const Value& people, std::string_view where) {
  const Value now = people[clan.badge];
  return Value::map({{"id", clan.id},
                     {"icon", clan.cover},
                     {"name", nameOf(clan)},
                     {"num", now["num"]},
                     {"badge", Value::map({{"name", clan.badge}, {"icon", "family"}, {"back_color", clan.colour}})},
                     {"list", now[where]}});
}

Value listOf(const Clan& clan, const Value& people, std::string_view where) {
  return shown(clan, people, where).set("index", 20).set("remain", 0);
}

}  // namespace

void occupy(Room& room, const Value& badge, std::int64_t now) {
  constexpr int Taken = 1101;
  const std::string name = badge["name"].text();
  const auto clan = std::ranges::find(Clans, name, &Clan::badge);
  Record known = room.answer("v2/wolf/room/extra");
  // A badge of neither clan, or a clan that has the room already, ends here before anything is
  // written or pushed, so nothing is announced twice. Another clan goes on and replaces the one
  // before.
  if (clan == std::end(Clans) || sameId(known["family"]["id"], clan->id)) return;
  known.set("family", Value::map({{"id", clan->id},
                                  {"name", nameOf(*clan)},
                                  {"cover", clan->cover},
                                  {"badge", badge},
                                  {"seat", ""},
                                  {"effect", ""},
                                  {"time", now}}));
  // Pushed after the answer is set, so whoever reads it because of the push finds the new clan.
  room.push(Value::map({{"eventid", Taken},
                        {"wolfFamilyId", clan->id},
                        {"name", nameOf(*clan)},
                        {"cover", clan->cover},
                        {"badge", name},
                        {"badgeBackColor", badge["back_color"]},
                        {"wolfEffectInfo", "clan_seat_taken.svga"},
                        {"pushTime", now}}));
}

void occupyByMajority(Room& room, const Value& badge, std::int64_t now) {
  constexpr int Enough = 5;
  std::map<std::string, int> clans;
  for (const Value& user : room.people().items()) ++clans[user["badge"]["name"].text()];
  // People without a badge are counted under the empty name. Left in, six of them would outnumber
  // five of a clan as if they were one.
  clans.erase("");
  const std::string name = badge["name"].text();
  // A tie is not enough: five against five fails, five against four passes. If nobody wears the
  // badge, clans[name] adds a zero during the walk, which std::map allows without upsetting its
  // iterators.
  const bool isStrongest =
      std::ranges::none_of(clans, [&](const auto& clan) { return clan.first != name && clan.second >= clans[name]; });
  if (clans[name] >= Enough && isStrongest) occupy(room, badge, now);
}

Value clansShown(const Value& people, std::string_view owner) {
  const Clan* const first = findClan(owner);
  // An owner whom findClan doesn't know leaves first_family empty, whereas clanHere shows Own in
  // that case.
  return Value::map({{"first_family", first ? shown(*first, people, "here") : Value()},
                     {"self_family", shown(Own, people, "here").set("level", 3).set("contribution", 5200)}});
}
Value clanHere(const Value& people, std::string_view id) {
  const Clan* const clan = findClan(id);
  return listOf(clan ? *clan : Own, people, "here");
}
Value callableClan(const Value& people) { return listOf(Own, people, "away"); }

}  // namespace kx::service
