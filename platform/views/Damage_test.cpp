/*
 * Adds boxes one by one to an empty Damage and compares what it then holds, order included, as a
 * joined box moves to the end.
 */
#include "platform/views/Damage.h"

#include <gtest/gtest.h>

namespace kx {
namespace {

TEST(Damage, leavesOutWhatLiesBetween) {
  const struct {
    const char* name;
    std::vector<Rect> changed, painted;
  } cases[] = {
      {"nothing", {{10, 10, 0, 5}}, {}},
      {"both ends of a page", {{0, 0, 60, 20}, {300, 700, 60, 60}}, {{0, 0, 60, 20}, {300, 700, 60, 60}}},
      {"neighbours", {{0, 0, 60, 20}, {0, 30, 60, 20}}, {{0, 0, 60, 50}}},
      {"what covers both", {{0, 0, 60, 20}, {300, 700, 60, 60}, {0, 0, 375, 812}}, {{0, 0, 375, 812}}},
      {"more than a few",
       {{0, 0, 40, 40}, {300, 0, 40, 40}, {0, 300, 40, 40}, {300, 300, 40, 40}, {0, 700, 40, 40}},
       {{0, 0, 40, 40}, {300, 0, 40, 40}, {300, 300, 40, 40}, {0, 300, 40, 440}}},
  };
  for (const auto& [name, changed, painted] : cases) {
    Damage damage;
    // With four boxes held, the fifth must join its nearest, though that costs 17600 - 3200 - 4000
    // = 10400.
    for (const Rect& box : changed) damage.add(box);
    EXPECT_EQ(damage.boxes(), painted) << name;
  }
}

}  // namespace
}  // namespace kx
