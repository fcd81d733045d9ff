/*
 * Shows a room's floating disc on a simulated phone, then drags, taps and hides it, finding it by
 * its cover.
 */
#include "desktop/offerFloatingRoom.h"

#include <gtest/gtest.h>

#include "platform/services/HostWolfBridge.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

constexpr std::string_view Back = "[进入房间|goto_vela_page|1001]";

TEST(FloatingRoom, leadsBackAndMakesWay) {
  TestHost phone;
  PageHost& glass = phone.openEmpty();
  offerFloatingRoom(glass);
  const Value room = Value::map({{"cover", "portrait_2"}, {"gotoUrl", Back}});
  phone.host.wolf.showFloatV2(nullptr, nullptr, room);
  // Longer than the 0.25 s entrance.
  phone.advance(0.5);
  const auto place = [&] { return phone.findPicture("portrait_2")->frameInWindow().center(); };
  phone.drag(place(), {30, 20});
  EXPECT_TRUE(phone.opened.empty()) << "it was only moved";
  // The disc stops 8 from the left edge, so its centre stands at 8 + 32 = 40, not under the
  // finger.
  EXPECT_LT(place().x, 60);
  EXPECT_GT(place().y, 30) << "the status bar stays free";
  // A new touch clears the mark of the drag.
  phone.tap(place());
  EXPECT_EQ(phone.opened, std::vector<std::string>{std::string(Back)});

  phone.host.wolf.hideFloat();
  phone.turn();
  EXPECT_FALSE(phone.findPicture("portrait_2"));
  EXPECT_EQ(phone.count("wolf.hideFloat"), 1) << "the room's voice ends as before";
}

}  // namespace
}  // namespace kx
