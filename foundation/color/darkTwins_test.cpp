/*
 * Runs both functions over one table of colours and compares the dark halves, then checks that the
 * light half is unchanged.
 */
#include "foundation/color/darkTwins.h"

#include <gtest/gtest.h>

namespace kx {
namespace {

TEST(DarkTwins, dependOnWhatIsColoured) {
  // White at 0.5 shows the difference: as text it turns into {50, 51, 51}, as a ground into black,
  // both at 0.5.
  const struct {
    const char* name;
    Color given, text, ground;
  } cases[] = {
      {"dark letters become light", {50, 51, 51}, white(0.8), {50, 51, 51}},
      {"white keeps its alpha", white(0.5), Color(50, 51, 51, 0.5), black(0.5)},
      {"the quietest grey", {249, 249, 249}, Color(249, 249, 249, 0.05), Color(249, 249, 249, 0.05)},
      {"on grounds only where it is opaque",
       {249, 249, 249, 0.5},
       Color(249, 249, 249, 0.05),
       Color(249, 249, 249, 0.5)},
      {"other colours stay", {243, 28, 121}, {243, 28, 121}, {243, 28, 121}},
      {"a page's own pair stays", Color::pair(white(), Color(1, 2, 3)), {1, 2, 3}, {1, 2, 3}},
      {"of a pair in a pair the dark half stays",
       Color::pair(white(), Color::pair(black(), {1, 2, 3})),
       {1, 2, 3},
       {1, 2, 3}},
  };
  for (const auto& each : cases) {
    // argb(true) reads the dark half and argb() the light one. A colour without a twin gives the
    // same for both, so plain colours fit the table too.
    EXPECT_EQ(textPair(each.given).argb(true), each.text.argb()) << each.name;
    EXPECT_EQ(groundPair(each.given).argb(true), each.ground.argb()) << each.name;
    EXPECT_EQ(textPair(each.given).argb(), each.given.argb()) << each.name << ": the light look changes";
  }
}

}  // namespace
}  // namespace kx
