/*
 * Runs the debug log, the trace lines and the watcher of errors against a simulated phone and
 * reads back what reached it. The log is read through packets() and exchanges(), lines and uploads
 * through the phone's last call of that name, toasts and errors through its lists. Each test
 * builds a phone of its own, so no state passes from one to the next.
 */
#include <gtest/gtest.h>

#include "foundation/logs/DebugLog.h"
#include "foundation/logs/TraceLogger.h"
#include "foundation/logs/watchErrors.h"
#include "platform/services/HostDatabase.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

// ---- What a page sent and received

TEST(DebugLog, keepsTheLatestOfEachIdWithoutSecrets) {
  TestHost phone;
  DebugLog log(phone.host);
  log.addPacket("a", "event", 501, parseJson(R"({"tip":"hi","list":[{"sid":"secret"}]})"));
  phone.advance(1);
  log.addPacket("b", "", {}, Value::map());
  phone.advance(1);
  // The same id as the first packet: the row of "a" is replaced, not added to, so two remain. It
  // is now the newest and comes ahead of "b".
  log.addPacket("a", "msg", 0, Value::map());
  const Value packets = log.packets();
  ASSERT_EQ(packets.size(), 2);
  EXPECT_EQ(packets[0]["type"], "msg");
  EXPECT_EQ(packets[1]["type"], "");
  for (const int event : {502, 503}) log.addPacket("", "event", event, Value::map());
  EXPECT_EQ(log.packets().size(), 4) << "without an id none replaces another";

  // The word "secret" lies under differently spelt keys and at several depths. Of the two fields
  // named "code", the outer 0 is a number and stays readable, while the inner text is hidden.
  log.addExchange("t", "https://game/v2/join?x=1", parseJson(R"({"password":"secret","roomid":"1"})"), 0,
                  parseJson(R"({"code":0,"data":{"server":{"channelkey":"secret"},"code":"secret",
                                "appId":"secret","appKey":"secret","appkey":"secret"}})"));
  const Value exchange = log.exchanges()[0];
  EXPECT_EQ(exchange["host"], "game");
  EXPECT_EQ(exchange["path"], "/v2/join?x=1");
  EXPECT_EQ(exchange["request"], R"({"password":"***","roomid":"1"})");
  EXPECT_EQ(parseJson(exchange["response"].text())["code"], 0) << "how it went";
  EXPECT_EQ(toJson(log.packets()).find("secret"), std::string::npos);
  EXPECT_EQ(toJson(exchange).find("secret"), std::string::npos);

  log.clearPackets();
  EXPECT_EQ(log.packets().size(), 0);
  EXPECT_EQ(log.exchanges().size(), 1);
}

TEST(DebugLog, showsTheNewestThreeHundred) {
  TestHost phone;
  DebugLog log(phone.host);
  // 350 packets with ids 0 to 349, one tick apart. The newest comes first, so the list begins with
  // 349.
  for (int i = 0; i < 350; ++i, phone.advance(1)) log.addPacket(std::to_string(i), "event", i, Value::map());
  ASSERT_EQ(log.packets().size(), 300);
  EXPECT_EQ(log.packets()[0]["msgid"], "349");
}

TEST(DebugLog, isSilentOnPhonesWithoutTables) {
  TestHost phone;
  // Without a way to open tables, adding must do nothing and reading must give an empty list.
  phone.host.openDatabase = nullptr;
  DebugLog log(phone.host);
  log.addPacket("a", "event", 1, Value::map());
  EXPECT_FALSE(log.isOffered());
  EXPECT_EQ(log.packets().size(), 0);
}

// ---- Lines and traces

TEST(TraceLogger, writesTheCommonFieldsWithoutTouchingTheMessage) {
  TestHost phone;
  const TraceLogger trace(phone.host, {.business = "wolf", .common = [] { return parseJson(R"({"roomId":"1"})"); }});
  const Value message = parseJson(R"({"step":"join","password":"secret"})");
  const auto line = [&](const Value& what) {
    trace.logInfo("tag", what);
    return phone.lastCall("logger.info")["line"].text();
  };
  // The common fields go under the next free number: "1" beside the named fields of a map, "2"
  // after a list of one item. A bare text is first put under "msg", and an empty message leaves
  // the common fields alone on the line.
  EXPECT_EQ(line(message), R"({"step":"join","password":"***","1":{"roomId":"1"}})");
  EXPECT_EQ(message.size(), 2);
  EXPECT_EQ(line("hello"), R"({"msg":"hello","1":{"roomId":"1"}})");
  EXPECT_EQ(line(parseJson("[7]")), R"({"1":7,"2":{"roomId":"1"}})");
  EXPECT_EQ(line({}), R"({"roomId":"1"})");
}

// ---- Errors that nobody caught

TEST(WatchErrors, tellsMakersOnTestPagesAndServersOnOthers) {
  // sentVersion is the version that the uploaded record must carry; null stands for a test page,
  // which shows a toast and uploads nothing.
  constexpr struct {
    const char *params, *version, *sentVersion;
  } cases[] = {
      {"{}", "12", "12"}, {"{}", "", "-1"}, {"{}", "0", "hotReload"}, {R"({"url":"https://test/x"})", "12", nullptr}};
  for (const auto& each : cases) {
    TestHost phone;
    watchErrors(phone.host);
    PageHost& page = phone.host.openPage({"room.vela", parseJson(each.params), each.version});
    bool goesOn = false;
    page.post(page.life(), [] { throw std::runtime_error("no seat 9"); });
    // Queued after the failing code, so it shows that later work of the page still runs.
    page.post(page.life(), [&] { goesOn = true; });
    phone.turn();
    EXPECT_TRUE(goesOn);
    EXPECT_EQ(std::exchange(phone.errors, {}), std::vector<std::string>{"no seat 9"});
    EXPECT_EQ(phone.toasts.size(), each.sentVersion ? 0u : 1u);
    const Value sent = phone.lastCall("logger.upload");
    EXPECT_EQ(sent["key"].text(), each.sentVersion ? "release_vela_crash_android" : "");
    if (!each.sentVersion) continue;
    const Value record = parseJson(sent["text"].text());
    EXPECT_EQ(record["version"], each.sentVersion);
    EXPECT_EQ(record["url"], "room.vela");
    EXPECT_EQ(record["traceback"], "no seat 9");
  }
}

// A room goes on below other pages, and may fail there.
TEST(WatchErrors, blamesThePageWhoseCodeHasFailed) {
  TestHost phone;
  watchErrors(phone.host);
  PageHost& room = phone.host.openPage({"room.vela", {}, "12"});
  phone.host.openPage({"hall.vela", {}, "3"});
  const auto blamed = [&phone] { return parseJson(phone.lastCall("logger.upload")["text"].text())["url"].text(); };
  const auto fail = [] { throw std::runtime_error("no seat 9"); };
  runFor(room, fail);
  EXPECT_EQ(blamed(), "room.vela");
  // Outside runFor no page is set as the subject, so the blame falls on the top page, which was
  // opened last.
  phone.host.loop.run(fail);
  EXPECT_EQ(blamed(), "hall.vela") << "nobody knows whose it was";
  phone.errors.clear();
}

}  // namespace
}  // namespace kx
