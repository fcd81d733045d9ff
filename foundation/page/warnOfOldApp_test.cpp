/*
 * Checks that the warning appears only for an old app, and again after the pause.
 */
#include "foundation/page/warnOfOldApp.h"

#include <gtest/gtest.h>

#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

TEST(OldApp, isSpokenOfOnceInTwoHours) {
  TestHost phone;
  PageHost& page = phone.openEmpty();
  const auto speaks = [&] {
    // Five seconds outlast the toast's two, so an earlier one isn't taken for a new one.
    phone.advance(5);
    warnOfOldApp(page);
    phone.turn();
    return phone.shows("当前版本过低，为了您更好的体验，请及时升级");
  };
  EXPECT_FALSE(speaks()) << "this app is new enough";
  phone.host.system.tellsPageEnd = false;
  EXPECT_TRUE(speaks());
  EXPECT_FALSE(speaks());
  phone.advance(7200);
  EXPECT_TRUE(speaks());
}

}  // namespace
}  // namespace kx
