#include <gmock/gmock.h>

#include <map>
#include <string>

#include "game_room/core/defs/GameType.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillDefine.h"
#include "local_service/core/readData.h"

namespace kx {
namespace {

// The room says before a game which roles there are. The service deals them.
TEST(WerewolfRoles, areDealtAsTheRoomSays) {
  const Value games = service::readData("local_service/data/games.json");
  for (const int type : {101, 102, 103, 104}) {
    std::map<std::string, int> counts;
    for (const Value& role : games[std::to_string(type)]["roles"].items())
      ++counts[std::string(room::killRole(room::roleType(role)).name)];
    const std::string told(room::killVariant(room::GameType(type)).roles);
    for (const auto& [role, count] : counts)
      EXPECT_THAT(told, testing::HasSubstr(count > 1 ? role + "[" + std::to_string(count) + "]" : role)) << type;
  }
}

}  // namespace
}  // namespace kx
