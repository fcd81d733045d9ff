/*
 * Maps a server level and a rank to a name or icon. Each lookup first lets a rank of 1 to 3
 * override the level, then tests the range, so that 100 or 110 yields an empty name or path.
 */
#include "foundation/widgets/NobleLevel.h"

namespace kx {
namespace {

// In the order of the levels from 101: 108 gives index 7, "幻皇".
constexpr std::string_view names[] = {"子爵", "伯爵", "侯爵", "公爵", "国王", "皇帝", "超皇", "幻皇", "神皇"};

bool isNoble(int level) { return level >= NobleLevel::level_10 && level <= NobleLevel::level_90; }

std::string picture(std::string_view kind, int level) {
  return isNoble(level) ? std::string(kind) + std::to_string(level) : "";
}

}  // namespace

std::string_view GetNobleLevelName(int level, int superKingRank) {
  level = GetRealNobilityLevel(level, superKingRank);
  return isNoble(level) ? names[level - NobleLevel::level_10] : std::string_view();
}

NobilityIcon GetNobilityLevelIcon(int level, NobilityIconType type, int superKingRank) {
  const double height = type == NobilityIconType::Small ? 19 : 23.5;
  // The size is filled in even when the path is empty.
  return {picture("nobility_", GetRealNobilityLevel(level, superKingRank)), {height * 2.2, height}};
}

NobilityIcon GetNobilityLevelMiniIcon(int level, int superKingRank) {
  return {picture("nobility_mini_", GetRealNobilityLevel(level, superKingRank)), {18, 18}};
}

}  // namespace kx
