#include "local_service/room/clans.h"

#include <algorithm>
#include <map>
#include <string>
#include <string_view>

#include "local_service/room/Room.h"

namespace kx::service {
namespace {

constexpr struct Clan {
  std::string_view badge, id, cover;
} Clans[] = {{"月下", "9", "clan_moon"}, {"星海", "7", "clan_sea"}};

}  // namespace

void occupy(Room& room, const Value& badge, std::int64_t now) {
  constexpr int Taken = 1101;
  const std::string name = badge["name"].text();
  const auto clan = std::ranges::find(Clans, name, &Clan::badge);
  Record known = room.answer("v2/wolf/room/extra");
  if (clan == std::end(Clans) || sameId(known["family"]["id"], clan->id)) return;
  known.set("family", Value::map({{"id", clan->id},
                                  {"name", name + "狼族"},
                                  {"cover", clan->cover},
                                  {"badge", badge},
                                  {"seat", ""},
                                  {"effect", ""},
                                  {"time", now}}));
  room.push(Value::map({{"eventid", Taken},
                        {"wolfFamilyId", clan->id},
                        {"name", name + "狼族"},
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
  clans.erase("");
  const std::string name = badge["name"].text();
  const bool isStrongest =
      std::ranges::none_of(clans, [&](const auto& clan) { return clan.first != name && clan.second >= clans[name]; });
  if (clans[name] >= Enough && isStrongest) occupy(room, badge, now);
}

}  // namespace kx::service
