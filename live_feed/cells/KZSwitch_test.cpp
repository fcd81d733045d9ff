/*
 * Checks that taps reach the listener with the new state, while a call of on() changes the picture
 * silently.
 */
#include "live_feed/cells/KZSwitch.h"

#include <gmock/gmock.h>

#include "platform/simulated/TestHost.h"

namespace kx::live {
namespace {

TEST(KZSwitch, tellsOfTapsOnly) {
  TestHost phone;
  std::vector<bool> told;
  KZSwitch& box = phone.openEmpty().window().add<KZSwitch>().left(100).top(100);
  box.width(24).onChanged([&told](bool isOn) { told.push_back(isOn); });
  const auto tap = [&phone] {
    // The box spans 100 to 124 once widened; at 16 it would end at 116, short of 122.
    phone.tap(Point{122, 108});  // beyond its usual width
    phone.turn();
  };
  tap();
  tap();
  EXPECT_THAT(told, testing::ElementsAre(true, false));
  box.on(true);
  EXPECT_THAT(phone.painting(), testing::HasSubstr("check_round"));
  EXPECT_EQ(told.size(), 2u);
  // The box was set on by code, so this tap reports false.
  tap();
  EXPECT_THAT(told, testing::ElementsAre(true, false, false));
  EXPECT_THAT(phone.painting(), testing::HasSubstr("check_empty"));
}

}  // namespace
}  // namespace kx::live
