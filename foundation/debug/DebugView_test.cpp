/*
 * Runs the version check, the debug panel and the log lists against a simulated phone whose server
 * answers are set by the test. The panel tests tap rows by a part of their text, let the phone's
 * time run so that answers arrive, and then look at what is shown, stored or requested.
 */
#include "foundation/debug/DebugView.h"

#include <gtest/gtest.h>

#include "foundation/debug/DebugLogList.h"
#include "foundation/debug/versionCheck.h"
#include "foundation/logs/DebugLog.h"
#include "platform/services/HostConfig.h"
#include "platform/services/HostFiles.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

TEST(VersionCheck, countsAsTheServiceDoes) {
  // The first number has no fixed width, so "7" stays "7", and a fourth is added without zeros:
  // 100020003 and then 4. Five numbers, or none as in "nil", give nothing.
  constexpr std::pair<const char*, const char*> cases[] = {
      {"1.456.0", "104560000"},  {"1.5.12", "100050012"}, {"10.2.3", "100020003"}, {"1.5", "10005"}, {"7", "7"},
      {"1.2.3.4", "1000200034"}, {"1.2.3.4.5", "none"},   {"0", "none"},           {"", "none"},     {"nil", "none"}};
  for (const auto& [version, counted] : cases) EXPECT_EQ(longVersion(version).value_or("none"), counted) << version;
}

TEST(VersionCheck, readsAddresses) {
  // The empty parameter and the bare z are dropped, y keeps what stands before its second equals
  // sign, and a second question mark opens further parameters.
  EXPECT_EQ(toJson(parseUrl("https://a/b.vela?x=1&&y=2=3&z?w=4")),
            R"({"url":"https://a/b.vela","x":"1","y":"2","w":"4"})");
  TestHost phone;
  const PageHost& page = phone.host.openPage({"https://a/{aproj}/{aver}/{aver}/b.vela?_aproj=room&_aver=12", {}, ""});
  // Each mark is filled in once, so the second {aver} stays.
  EXPECT_EQ(scriptAddress(page), "https://a/room/12/{aver}/b.vela?_aproj=room&_aver=12");
}

class DebugPanel : public testing::Test {
 protected:
  void answer(const char* version, const char* newest) {
    phone.http.on("v1/qp/version/checkupdate",
                  Value::map({{"ec", 0}, {"data", Value::map({{"version", version}, {"newest_version", newest}})}}));
  }
  TestHost phone;
  // Opened from the phone above, so it must be declared after it.
  PageHost& page = phone.host.openPage({"room.vela", {}, "1.2.3"});
  DebugView::Options options{.packageId = "1000538", .version = "20261222", .appService = "https://app/"};
};

TEST_F(DebugPanel, marksItsLabelWhenThereIsANewerVersion) {
  answer("100020003", "100020003");
  // Set before the view is shown, because the label reads the builder's name while its text is
  // made.
  phone.host.config.text = [](std::string_view, std::string_view key) { return key == "BUILD_USER" ? "ada" : ""; };
  DebugView view(page, options);
  view.showEntrance();
  phone.turn();
  EXPECT_TRUE(phone.shows("version: 20261222"));
  EXPECT_TRUE(phone.shows("user：ada"));
  EXPECT_FALSE(phone.shows("20261222 *"));
  EXPECT_EQ(phone.http.requests[0].params["bid"], "1000538");

  phone.tap("version: 20261222");
  phone.turn();
  EXPECT_TRUE(phone.shows("恭喜你，当前 vela 代码已经是最新版了~"));
  // The panel has to close first: while it is shown, a further tap would neither rebuild it nor
  // ask again.
  phone.back();
  answer("100020003", "100020004");
  phone.advance(1);
  phone.tap("version: 20261222");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("最新版本号是：100020004"));
  // The star on the corner label comes from the panel's own question, as one answer serves both
  // labels.
  EXPECT_TRUE(phone.shows("version: 20261222 *"));
}

TEST_F(DebugPanel, saysWhenItsPageHasNoVersion) {
  DebugView view(page, {});
  view.showEntrance();
  phone.turn();
  // The page does have the package version 1.2.3; the label reads its version from the options
  // alone, which are empty here.
  EXPECT_TRUE(phone.shows("version: unknown"));
}

TEST_F(DebugPanel, knowsOnlyWhatItsPageTells) {
  DebugView bare(page, options);
  bare.showDebugView();
  bare.showDebugView();
  phone.turn();
  // Spaces stand here where the panel's text has line breaks.
  EXPECT_TRUE(phone.shows("uid:未知 roomid:未知 运营商:未知 媒体类型:老媒体"));
  phone.back();
  EXPECT_EQ(phone.http.requests.size(), 1u) << "a second panel would have asked again";

  int cleared = 0;
  // Changed before hall is made, since each view keeps its own copy of the options; bare still has
  // the earlier ones.
  options.roomId = [] { return "100"; };
  options.clearMarks = [&] { ++cleared; };
  options.older = true;
  DebugView hall(page, options);
  phone.advance(1);
  hall.showDebugView();
  phone.turn();
  EXPECT_TRUE(phone.shows("roomid:100"));
  EXPECT_FALSE(phone.shows("媒体类型"));
  EXPECT_FALSE(phone.shows("覆盖率"));
  phone.tap("点击清理本地标记");
  EXPECT_EQ(cleared, 1);
}

TEST_F(DebugPanel, changesWhatThePhoneKeeps) {
  // Lies in the default Android folder, so that the row has something to delete.
  phone.host.files.create("file://op/room/a.vela", page.life());
  phone.turn();
  DebugView view(page, options);
  view.showDebugView();
  phone.advance(1);
  for (const char* kept : {"1", "0"}) {
    // This word is in both wordings of the row, so the same tap finds it before and after the
    // change.
    phone.tap("覆盖率");
    EXPECT_EQ(phone.host.preferences.get("isForceCloseRunner", ""), kept);
  }
  for (int i = 0; i < 2; ++i) phone.tap("点击删除本地 vela 离线包");
  EXPECT_FALSE(phone.host.files.exists("file://op"));
  EXPECT_EQ(phone.toasts, std::vector<std::string>{"删除成功，请重启缇缇后再试~"})
      << "once: then there is nothing to delete";
}

TEST_F(DebugPanel, listsPacketsAndRequests) {
  // Declared before the lists, which keep a pointer to it.
  DebugLog log(phone.host);
  log.addPacket("1", "event", 501, parseJson(R"({"tip":"欢迎"})"));
  log.addExchange("2", "https://game/join", parseJson(R"({"roomid":"7"})"), 436, parseJson(R"({"em":"密码错误"})"));
  DebugLogList lists(page, &log);
  lists.addButtons(page.window());
  phone.tap("查看im数据缓存表");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("event-501"));
  phone.back();
  phone.advance(1);
  phone.tap("查看网络请求缓存表");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("code: 436 ❌"));
  EXPECT_FALSE(phone.shows("密码错误"));
  phone.tap("code: 436");
  phone.turn();
  EXPECT_TRUE(phone.shows("response: {\"em\":\"密码错误\"}"));
  // A second tap on the same row folds it again.
  phone.tap("code: 436");
  phone.turn();
  EXPECT_FALSE(phone.shows("密码错误"));
  phone.back();
  phone.advance(1);
  phone.tap("清空im数据缓存表");
  EXPECT_EQ(log.packets().size(), 0);
  EXPECT_EQ(log.exchanges().size(), 1);
}

}  // namespace
}  // namespace kx
