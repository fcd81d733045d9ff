/*
 * Checks page parameters, screen metrics and goto texts against a simulated phone. Pages are
 * opened with JSON parameters, and gotos are read back with readGoto, so most checks look at
 * single fields instead of the whole text. The phone starts as Android, which the expected bundle
 * and the narrowed column rely on.
 */
#include "foundation/page/Gotos.h"

#include <gtest/gtest.h>

#include "foundation/page/PageParams.h"
#include "foundation/page/ScreenMetrics.h"
#include "platform/services/Goto.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

// The default address carries a query, so tests of rewritten addresses also show that it is
// dropped.
PageHost& open(TestHost& phone, const char* params, const char* url = "https://scripts/room/KXWolfMain.vela?x=1") {
  return phone.host.openPage({url, parseJson(params), ""});
}

TEST(PageParams, lookIntoTheirMapsInOrder) {
  TestHost phone;
  const PageParams params(
      open(phone, R"({"a":1,"no":false,"urlParams":{"a":2,"b":3,"no":5},"params":{"b":4,"c":"6","d":{"x":[1]}}})"));
  // "a" is in the extra map and in "urlParams", and the extra map wins with 1. "b" is missing
  // there, so "urlParams" gives 3 before "params" could give 4.
  EXPECT_EQ(params.num("a"), 1);
  EXPECT_EQ(params.num("b"), 3);
  EXPECT_EQ(params.text("c"), "6");
  EXPECT_EQ(params.text("d"), R"({"x":[1]})");
  EXPECT_EQ(params.text("e", "0"), "0");
  EXPECT_EQ(params.text("no", "x"), "x") << "false ends the search";
  EXPECT_EQ(params.text("", "x"), "x");

  const struct {
    const char* params;
    bool isTest;
  } cases[] = {{"{}", false},
               {R"({"kVelaDebugModeKey":"kVelaDebugModeHotReload"})", true},
               {R"({"url":"http://x/a-HotReload.vela"})", true},
               {R"({"url":"http://x/HotReload"})", false},
               {R"({"urlParams":{"url":"https://test-x"}})", true}};
  for (const auto& each : cases) {
    PageHost& page = open(phone, each.params);
    EXPECT_EQ(PageParams(page).isTestEnvironment(), each.isTest) << each.params;
    EXPECT_EQ(PageParams(page).showsDebugView(), each.isTest) << each.params;
    // With test pages disallowed, no parameter can turn them on.
    EXPECT_FALSE(PageParams(page, false).isTestEnvironment());
  }
  // The one mark that separates the two questions: a test environment without the debug panel.
  const PageParams reloads(open(phone, R"({"url":"http://x/VelaHotReload/a.vela"})"));
  EXPECT_TRUE(reloads.isTestEnvironment());
  EXPECT_FALSE(reloads.showsDebugView());
}

TEST(ScreenMetrics, narrowsUnfoldedPhones) {
  TestHost phone;
  phone.host.system.screen = {1080, 1600};
  // 1080 / 1600 is 0.675, above the limit of 0.625, so the column is 0.6 * 1080 = 648.
  EXPECT_EQ(ScreenMetrics::of(phone.openEmpty({1080, 1600})).column, 648);
  phone.host.system.os = Os::iOS;
  // The screen is still 1080 by 1600, but iOS is never taken for unfolded, so the column keeps the
  // window's 750. Divided by 375 that gives the scale of 2 below.
  EXPECT_EQ(ScreenMetrics::of(phone.openEmpty({750, 1600})).column, 750);
  EXPECT_EQ(ScreenMetrics::of(phone.page()).scale, 2);
}

TEST(Gotos, leadToPagesOfTheOwnPackage) {
  TestHost phone;
  PageHost& page = open(phone, R"({"source":"hall","m_ext":{"roomid":"7"},"urlParams":{"_abid":1000538,"_iver":5}})");
  const VelaPageManager pages(page, {"1000537", "1000538"});
  // The caller's "ext" must survive, while "source" and "m_ext" are filled in from the page.
  const auto found = readGoto(pages.getActionMap("KXWolfMain", Value::map({{"ext", "own"}}), 3));
  ASSERT_TRUE(found);
  EXPECT_EQ(found->action, "goto_universal_velapage");
  // "_iver" comes before "_abid" although the page names them the other way round: the order is
  // that of the builder's list.
  EXPECT_EQ(found->params["url"].text(),
            "https://scripts/room/KXWolfMain.vela?_bid=1000538&_iver=5&_abid=1000538&gotoType=3");
  EXPECT_EQ(toJson(found->params["params"]), R"({"ext":"own","source":"hall","m_ext":{"roomid":"7"}})");
  EXPECT_EQ(pages.getActionMap(""), "");

  PageHost& other = open(phone, R"({"source":"hall","ext":{"from":"feed"}})");
  const auto room = readGoto(VelaPageManager(other, {"1000537", "1000538"}).buildRoomGoto("KXWolfMain", {}, "7", ""));
  ASSERT_TRUE(room);
  // A map is handed on as a map, not as its text.
  EXPECT_EQ(toJson(room->params["ext"]), R"({"from":"feed"})");
}

TEST(Gotos, canBeMarked) {
  // Gives "entry" twice, to show that the caller's "mine" replaces "page".
  const std::string text = gotos::entry("u", "page", Value::map({{"entry", "mine"}, {"source", "a"}}));
  const auto found = readGoto(gotos::marked(text, {.source = "b", .innerSource = "c"}));
  ASSERT_TRUE(found);
  EXPECT_EQ(found->params["entry"].text(), "mine");
  EXPECT_EQ(found->params["source"].text() + found->params["inner_source"].text(), "bc");
  // Marking must leave the other parameters as they were.
  EXPECT_EQ(found->params["fold"]["compat"].num(), 1);
  EXPECT_EQ(gotos::marked("[个人聊天|goto_chat|1]", {.source = "b"}), "[个人聊天|goto_chat|1]");
  EXPECT_EQ(gotos::web("http://x", true), "[|url|http://x]");
}

}  // namespace
}  // namespace kx
