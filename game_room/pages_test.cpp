/*
 * Opens the package's page on a simulated phone, as a server's link would, and checks what the
 * user sees and what the host is told. Each test gets a fresh phone with the page registered. Time
 * moves only by turn() and advance(), so the tests can look just before and just after a delay
 * ends.
 */
#include "game_room/pages.h"

#include <gtest/gtest.h>

#include "platform/services/HostNavigator.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

class RoomPages : public testing::Test {
 protected:
  RoomPages() { addGameRoomPages(phone.host); }
  TestHost phone;
};

TEST_F(RoomPages, refuseWhatOnlyNewerPackagesKnow) {
  phone.open("KXWolfMain.vela", parseJson(R"({"entry":"tomorrow"})"));
  phone.turn();
  EXPECT_EQ(phone.toasts, std::vector<std::string>{"功能已更新，请退出星沙夜局再进入"});
  // The page closes 0.4 seconds after the toast: at 0.3 it is still on top, at 0.5 it has gone.
  phone.advance(0.3);
  EXPECT_NE(phone.host.navigator.top(), nullptr);
  phone.advance(0.2);
  EXPECT_EQ(phone.host.navigator.top(), nullptr);
  // Even a page that never had content reports its exit.
  EXPECT_EQ(phone.lastCall("wolf.exitBusiness")["page"], "KXWolfMain.vela");
}

TEST_F(RoomPages, showViewsThatFollowTheirData) {
  phone.open("KXWolfMain.vela", parseJson(R"({"entry":"test"})"));
  phone.turn();
  EXPECT_EQ(phone.count("logger.info"), 0) << "nothing is told before a change";
  for (int tap = 1; tap <= 2; ++tap) {
    phone.tap("点击");
    phone.turn();
    const std::vector<std::string> texts = phone.texts();
    EXPECT_EQ(std::vector(texts.begin(), texts.begin() + 3),
              (std::vector<std::string>{"new: false old: lll", "new: false old: lll", "3"}));
    // The count is still 1 after the second tap, which sets the same name again and so changes
    // nothing.
    EXPECT_EQ(phone.count("logger.info"), 1) << "the computed value follows the name";
  }
  phone.advance(3);
  EXPECT_FALSE(phone.shows("version:")) << "only pages under development say what they are";
}

TEST_F(RoomPages, askWhichReportsAreWanted) {
  for (const std::string_view entry : {"wolfMainRoom", "loveSmallRoom", "userProfile", "test"}) {
    // Forgets the requests of the entry before, so that the count belongs to this one alone.
    phone.http.requests.clear();
    phone.open("KXWolfMain.vela", Value::map({{"entry", entry}, {"roomid", "1"}, {"kanuid", "2"}}));
    phone.turn();
    EXPECT_EQ(phone.http.count("common/dynamic/getConfig"), 1) << entry;
  }
}

TEST_F(RoomPages, hideTheStatusBarWhereTheyCannotLieBelowIt) {
  phone.host.system.os = Os::Android;
  // Only the level below 21 hides the bar. It comes second, so that the check after the loop sees
  // the bar return once that page is closed.
  for (const int level : {21, 20}) {
    phone.host.system.apiLevel = level;
    phone.open("KXWolfMain.vela", parseJson(R"({"entry":"test"})"));
    phone.turn();
    EXPECT_EQ(phone.host.system.hidesStatusBar, level == 20);
    phone.back();
  }
  EXPECT_FALSE(phone.host.system.hidesStatusBar);
}

TEST_F(RoomPages, underDevelopmentShowTheirRequests) {
  phone.host.preferences.set("kx_auth_id", "old");
  phone.open("KXWolfMain.vela", parseJson(R"({"entry":"test","kVelaDebugModeKey":"kVelaDebugModeHotReload"})"));
  // The label comes about two seconds after opening: not yet at 1.9, but there at 2.1.
  phone.advance(1.9);
  EXPECT_FALSE(phone.shows("version:"));
  phone.advance(0.2);
  phone.tap("version:");
  phone.advance(1);
  phone.tap("点击清理本地标记");
  EXPECT_EQ(phone.host.preferences.get("kx_auth_id", "unset"), "");
  phone.tap("查看网络请求缓存表");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("https://monitor."));
}

}  // namespace
}  // namespace kx::room
