/*
 * Checks the bridge against a fake phone whose system, build and services each test changes at
 * will. One bridge serves a whole test, which works because it reads the host at every call. The
 * tests cover the builds at which features begin, the neutral answers when services are gone, and
 * the points where iOS and Android differ.
 */
#include "game_room/core/KXWolfBridge.h"

#include <regex>

#include "game_room/core/state/StoreFixture.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostVolumeControl.h"

namespace kx::room {
namespace {

class Bridge : public StoreFixture {
 protected:
  void be(Os os, int appVersion) {
    phone.host.system.os = os;
    phone.host.system.appVersion = appVersion;
  }
  KXWolfBridge& bridge = room.bridge();
};

TEST_F(Bridge, knowsWhatEachBuildOfTheAppCan) {
  using Can = bool (*)(const KXWolfBridge& bridge, TestHost& phone);
  // Two characters are wanted, not two bytes: each of these takes three bytes in UTF-8.
  constexpr Can cutsNames = [](const KXWolfBridge& bridge, TestHost&) {
    return bridge.substringToIndex(2, "星河入梦") == "星河";
  };
  constexpr Can expandsSvga = [](const KXWolfBridge& bridge, TestHost&) { return bridge.isSupportSvgaExpand(); };
  constexpr Can newGiftPanel = [](const KXWolfBridge& bridge, TestHost&) { return !bridge.usesOlderGiftPanel(); };
  constexpr Can playsToSeveral = [](const KXWolfBridge& bridge, TestHost&) {
    return bridge.isGiftPlaySupportMultiPlay();
  };
  constexpr Can vibrates = [](const KXWolfBridge& bridge, TestHost& phone) {
    // Forgets earlier calls, so the count is of this vibration alone.
    phone.calls.clear();
    bridge.phoneVibrate(3);
    return phone.count("wolf.vibrate") == 1;
  };
  // Always is 1 so that the build before it, 0, is still a valid number to try. Never stays far
  // above real builds even after 1 is taken off.
  constexpr int Always = 1, Never = 1 << 30;
  constexpr struct {
    const char* what;
    Can can;
    int sinceIos, sinceAndroid;
  } cases[] = {
      {"cuts names", cutsNames, 1822, Always},      {"expands animations", expandsSvga, 2408, Always},
      {"new gift panel", newGiftPanel, 2624, 5962}, {"plays to several", playsToSeveral, 2664, Always},
      {"vibrates", vibrates, 2664, Never},
  };
  for (const auto& each : cases) {
    // Each limit is tried from both sides. For the new gift panel on iOS, 2624 must have it and
    // 2623 must not; an Always row must pass on both sides and a Never row must fail on both.
    for (const auto& [os, since] : {std::pair{Os::iOS, each.sinceIos}, {Os::Android, each.sinceAndroid}}) {
      be(os, since);
      EXPECT_EQ(each.can(bridge, phone), since != Never) << each.what << " since " << since;
      be(os, since - 1);
      EXPECT_EQ(each.can(bridge, phone), since == Always) << each.what << " before " << since;
    }
  }
}

TEST_F(Bridge, goesOnWithoutTheAppsServices) {
  // Empties every operation at once, so the answers below are the fallbacks.
  phone.host.wolf = {};
  phone.host.volume = {};
  EXPECT_EQ(bridge.substringToIndex(2, "星河入梦"), "星河入梦");
  EXPECT_EQ(bridge.getBusinessDataFromNative("kxwolf_roomid"), std::nullopt);
  EXPECT_EQ(bridge.setBusinessDataToNative("kxwolf_roomid", "1"), -1);
  EXPECT_FALSE(bridge.checkMediaIsBusy());
  EXPECT_FALSE(bridge.canShowFloatWindow());
  EXPECT_TRUE(bridge.checkFloatWindowPermission());
  EXPECT_EQ(bridge.getSystemVolumn(), -1);
  EXPECT_FALSE(bridge.supportFamilyIMBussiness());
  EXPECT_EQ(bridge.unreadMessageCount(), 0);
  EXPECT_TRUE(std::regex_match(bridge.uuid(), std::regex("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}")));
  // Two calls must differ, which a fixed but well-formed id would fail.
  EXPECT_NE(bridge.uuid(), bridge.uuid());

  for (const Os os : {Os::Android, Os::iOS}) {
    be(os, 9999);
    bridge.enterWolfBusiness();
    bridge.setupMediaBusyStatus(true);
    bridge.forbiddenAutoLockScreen(true);
    bridge.listenToAppEnter(true);
    bridge.showAppExitFloatWindow(Value::map());
  }
  // On Android the missing operations stop the two calls that would log; on iOS the system check
  // does.
  EXPECT_EQ(phone.count("logger.info"), 0) << "what didn't happen leaves no trace";
}

TEST_F(Bridge, keepsTheDifferencesOfTheSystems) {
  // Offered on both systems, so Android's margin of 0 comes from the bridge and not from a missing
  // service.
  phone.host.wolf.homeBarHeight = [] { return 34.; };
  for (const auto& [os, margin, floating] : {std::tuple{Os::iOS, 34., true}, {Os::Android, 0., false}}) {
    be(os, 9999);
    EXPECT_EQ(bridge.windowBottomMargin(), margin);
    bridge.setupMediaBusyStatus(true, true);
    EXPECT_EQ(phone.lastCall("wolf.setMediaBusy")["floating"], floating);
  }
  EXPECT_EQ(bridge.setBusinessDataToNative("", "1"), -1);
  // An empty text counts as stored and reads back as "", unlike a key that was never set. An empty
  // key is refused.
  EXPECT_EQ(bridge.setBusinessDataToNative("key", ""), 0);
  EXPECT_EQ(bridge.getBusinessDataFromNative("key"), "");
}

}  // namespace
}  // namespace kx::room
