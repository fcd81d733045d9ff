/*
 * Checks the two sources of the count, the clock and the user's taps, and that both outlast the
 * page.
 */
#include "app/room/addLanternWish.h"

#include <gtest/gtest.h>

#include "platform/services/HostNavigator.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

TEST(LanternWish, countsOnWhileNobodyLooks) {
  TestHost phone;
  addLanternWish(phone.host);
  phone.open("LanternWish.vela");
  // 20.5 / 2 gives 10 whole steps, and one is lit from the start: 11. Ten seconds later it is 15 +
  // 1.
  phone.advance(20.5);
  EXPECT_TRUE(phone.shows("已亮 11 盏"));
  phone.host.navigator.close();
  phone.advance(10);
  phone.open("LanternWish.vela");
  EXPECT_TRUE(phone.shows("已亮 16 盏"));
}

TEST(LanternWish, lightsOneAtATap) {
  TestHost phone;
  addLanternWish(phone.host);
  phone.open("LanternWish.vela");
  // No two seconds pass here, so only his own taps add to the first lantern.
  for (const char* lit : {"已亮 2 盏", "已亮 3 盏"}) {
    phone.tap("点灯祈愿");
    phone.turn();
    EXPECT_TRUE(phone.shows(lit));
  }
  phone.host.navigator.close();
  phone.open("LanternWish.vela");
  EXPECT_TRUE(phone.shows("已亮 3 盏"));
}

}  // namespace
}  // namespace kx
