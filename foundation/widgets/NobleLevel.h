#pragma once
#include <string>
#include <string_view>

#include "platform/views/Geometry.h"

namespace kx {

// Levels of nobility, as the server counts them.
struct NobleLevel {
  static constexpr int level_0 = 100;  // no nobility
  static constexpr int level_10 = 101;
  static constexpr int level_20 = 102;
  static constexpr int level_30 = 103;
  static constexpr int level_40 = 104;
  static constexpr int level_50 = 105;
  static constexpr int level_60 = 106;
  static constexpr int level_70 = 107;
  static constexpr int level_80 = 108;
  static constexpr int level_90 = 109;
};

// The three highest levels also come as a rank beside a lower level: 1, 2 or 3.
constexpr int GetRealNobilityLevel(int level, int superKingRank) {
  return superKingRank >= 1 && superKingRank <= 3 ? NobleLevel::level_60 + superKingRank : level;
}
// Levels as they were counted before: from 1.
constexpr int NewLevelMapToOldLevel(int level) {
  return level >= NobleLevel::level_0 ? level - NobleLevel::level_0 : level;
}

std::string_view GetNobleLevelName(int level, int superKingRank = 0);  // empty: no nobility

struct NobilityIcon {
  std::string path;  // on the content host; empty: the level has none
  Size size;
};
enum class NobilityIconType { Small = 1, Big = 2 };
NobilityIcon GetNobilityLevelIcon(int level, NobilityIconType type, int superKingRank = 0);
NobilityIcon GetNobilityLevelMiniIcon(int level, int superKingRank = 0);

}  // namespace kx
