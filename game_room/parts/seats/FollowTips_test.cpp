/*
 * Checks the arithmetic of `besideSeat` with plain rectangles and default screen measures, so no
 * room or view is needed.
 */
#include "game_room/parts/seats/FollowTips.h"

#include <gtest/gtest.h>

#include "foundation/page/ScreenMetrics.h"

namespace kx::room {
namespace {

TEST(FollowTips, lieBesideTheirSeat) {
  const ScreenMetrics phone;
  constexpr Size Box{208, 41.5};
  // The seat in the middle ends at 183, and 183 - 208 is off the screen, so 10 is expected. At the
  // foot the content would reach 836, so it goes above, to 750 - 50 = 700.
  const struct {
    const char* name;
    Rect seat;
    Size content;
    bool above;
    Point place;
  } cases[] = {
      {"at the left", {20, 100, 36, 36}, Box, true, {20, 58.5}},
      {"at the right edge it ends with the seat", {320, 100, 36, 36}, Box, true, {148, 58.5}},
      {"in the middle it stays on the screen", {147, 100, 36, 36}, Box, true, {10, 58.5}},
      {"below", {20, 100, 36, 36}, {40, 50}, false, {20, 136}},
      {"at the foot of the window", {20, 750, 36, 36}, {40, 50}, false, {20, 700}},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    const Point place = besideSeat(each.seat, each.content, each.above, phone);
    EXPECT_DOUBLE_EQ(place.x, each.place.x);
    EXPECT_DOUBLE_EQ(place.y, each.place.y);
  }
}

}  // namespace
}  // namespace kx::room
