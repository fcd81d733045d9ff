/*
 * Checks the switch against a simulated host: turning it over, a refusal, a host without the
 * functions, and repeated requests to turn it on.
 */
#include "foundation/page/messageBoxSwitch.h"

#include <gtest/gtest.h>

#include "platform/services/HostNotifySwitch.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

TEST(MessageBoxSwitch, turnsOver) {
  TestHost phone;
  std::vector<int> heard;
  const auto change = [&] {
    changeMessageBoxStatus(phone.host, phone.host.life(), [&](const Value& now) { heard.push_back(int(now.whole())); });
    phone.turn();
  };
  EXPECT_EQ(getMessageBoxStatus(phone.host), 1);
  change();
  EXPECT_EQ(getMessageBoxStatus(phone.host), 0);
  change();
  EXPECT_EQ(heard, (std::vector{0, 1}));

  // The switch is on again here, so the next change calls `close`; `ec` 0 alone doesn't count
  // while `result` is 0.
  phone.host.notify.close = [](const Value&, const LifeSign&, const HostNotifySwitch::Answer& answer) {
    answer(R"({"ec":0,"result":0})");
  };
  change();
  phone.host.notify = {};
  change();
  EXPECT_EQ(heard.size(), 2u) << "refused, or not offered";
  EXPECT_EQ(getMessageBoxStatus(phone.host), 0);
}

TEST(MessageBoxSwitch, staysOnWhenAskedAgainBeforeTheAnswer) {
  TestHost phone;
  changeMessageBoxStatus(phone.host, phone.host.life(), [](const Value&) {});
  phone.turn();
  ASSERT_EQ(getMessageBoxStatus(phone.host), 0);
  int on = 0;
  // Both calls go out before the phone takes a turn. Each answer adds 1, so 2 shows that the
  // second request didn't turn it off again.
  for (int tap = 0; tap < 2; ++tap)
    turnMessageBoxOn(phone.host, phone.host.life(), [&](const Value& now) { on += int(now.whole()); });
  phone.turn();
  EXPECT_EQ(on, 2);
  EXPECT_EQ(getMessageBoxStatus(phone.host), 1);
}

}  // namespace
}  // namespace kx
