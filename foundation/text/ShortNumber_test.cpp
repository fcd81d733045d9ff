/*
 * Feeds `shortCount` with edge values: texts, a fraction, the smallest 64-bit integer and a number
 * too large for one. The last two checks differ only in sign, which shows that `HallForm` spares
 * just the negative counts.
 */
#include "foundation/text/ShortNumber.h"

#include <gtest/gtest.h>

#include <limits>

namespace kx {
namespace {

// Counts come from servers, and any number may come.
TEST(ShortNumber, takesEveryCount) {
  const std::pair<Value, const char*> cases[] = {
      {9999, "9999"},
      {19'999, "1.9万"},
      {-19'999, "-1.9万"},
      {0.5, "0.5"},
      {"nil", ""},
      {"many", "many"},
      {std::numeric_limits<std::int64_t>::min(), "-92233720368.5亿"},
      {1e300, "1e+300"},
  };
  for (const auto& [count, text] : cases) EXPECT_EQ(shortCount(count), text);
  EXPECT_EQ(shortCount(-20'000, HallForm), "-20000");
  EXPECT_EQ(shortCount(20'000, HallForm), "2.0万");
}

}  // namespace
}  // namespace kx
