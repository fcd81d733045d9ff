/*
 * Checks names, small icons and the old count of levels, including ranks that override a level and
 * values outside the noble range.
 */
#include "foundation/widgets/NobleLevel.h"

#include <gtest/gtest.h>

namespace kx {
namespace {

TEST(NobleLevels, riseByTheirRank) {
  struct Case {
    int level, rank;
    std::string name, icon;
  };
  for (const auto& [level, rank, name, icon] :
       {Case{101, 0, "子爵", "101"}, Case{103, 2, "幻皇", "108"}, Case{103, 3, "神皇", "109"},
        Case{104, 5, "公爵", "104"}, Case{100, 0, "", ""}, Case{110, 0, "", ""}, Case{0, 0, "", ""}}) {
    EXPECT_EQ(GetNobleLevelName(level, rank), name) << level;
    const NobilityIcon small = GetNobilityLevelIcon(level, NobilityIconType::Small, rank);
    EXPECT_EQ(small.path, icon.empty() ? "" : "nobility_" + icon) << level;
    // 19 high times 2.2, also for levels without an icon.
    EXPECT_DOUBLE_EQ(small.size.width, 41.8);
  }
  EXPECT_EQ(NewLevelMapToOldLevel(106), 6);
  EXPECT_EQ(NewLevelMapToOldLevel(5), 5);
}

}  // namespace
}  // namespace kx
