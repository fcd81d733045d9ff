/*
 * Turns the coins that somebody spends into a noble level. riseByGiving adds them to the sum in
 * `kept`, looks up the level for that sum and, if it is higher than before, writes it to `kept`
 * and to the person; celebrate then tells the room. The level isn't lowered here.
 */
#include "local_service/room/nobility.h"

#include <cstdint>
#include <string>

#include "local_service/room/Room.h"

namespace kx::service {
namespace {

constexpr int NobilityRises = 540;

struct Level {
  int number = 100;  // no nobility
  std::string_view name;
  std::int64_t coins = 0;
};
// From the cheapest up: levelFor() keeps the last level that the coins reach, so another order
// would give wrong ones.
constexpr Level Levels[] = {{101, "子爵", 520},    {102, "伯爵", 1'314},  {103, "侯爵", 5'200},
                            {104, "公爵", 13'140}, {105, "国王", 52'000}, {106, "皇帝", 131'400}};

// 1'400 coins pass 520 and 1'314 but not 5'200, which makes 102. Below 520 it stays at 100, with
// an empty name.
Level levelFor(std::int64_t coins) {
  Level reached;
  for (const Level& level : Levels) {
    if (coins >= level.coins) reached = level;
  }
  return reached;
}

}  // namespace

void celebrate(Room& room, const Value& user, const Value& level, const Value& line, const Value& praise) {
  room.learn(user["kanuid"].text(), Value::map({{"nobility_level", level}}));
  room.push(Value::map({{"eventid", NobilityRises},
                        {"kanuid", user["kanuid"]},
                        {"nobleLevel", level},
                        {"avatarUrl", user["avatar"]},
                        {"tip1", user["name"]},
                        {"tip2", line},
                        {"tip", praise}}));
}

void riseByGiving(Room& room, Record person, Record kept, std::int64_t coins) {
  Record nobility = kept.part("nobility");
  const std::int64_t spent = kept["spent"].whole() + coins;
  // Stored before the early return, so gifts that reach no new level still count towards the next.
  kept.set("spent", spent);
  const Level level = levelFor(spent);
  const Value before = nobility["nobility_level"];
  // One gift may skip levels; then only the highest is celebrated.
  if (level.number <= before.whole()) return;
  nobility.set("nobility_level", level.number)
      .set("nobility_level_name", level.name)
      .set("nobility_level_icon", "nobility_" + std::to_string(level.number))
      .set("before_level", before)
      .set("timestamp", std::int64_t(room.unixTime()));
  person.set("nobility_level", level.number);
  // As the room shows her: behind a mask, the praise names the mask and not the person.
  const Value seen = room.find(person["kanuid"].text());
  const std::string rises = "荣升" + std::string(level.name);
  celebrate(room, seen, level.number, rises, "恭喜" + seen["name"].text() + rises);
}

}  // namespace kx::service
