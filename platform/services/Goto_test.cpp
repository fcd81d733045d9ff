/*
 * Tests how a text that names a jump is read and what the navigator does with it. Two tests give
 * readGoto both forms, the bracketed one with bars and the JSON message that actionText builds,
 * and look at the action, title, page and parameters it finds. The others run a TestHost: they add
 * pages or open empty ones, then count pages, look at a window or let time pass to see whether a
 * toast still shows.
 */
#include "platform/services/Goto.h"

#include <gtest/gtest.h>

#include "platform/services/HostNavigator.h"
#include "platform/services/HostPackageManager.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

using namespace kx;

namespace {

// `prm` may be a map or a text that holds JSON itself; the cases use both, so the reader has to
// accept parameters that were encoded twice.
std::string actionText(std::string_view action, std::string_view title, const Value& prm) {
  const Value m = Value::map({{"a", action}, {"t", title}, {"prm", prm}});
  return toJson(Value::map({{"m", m}, {"cb_prm", ""}}));
}

TEST(Goto, namesThePageThatItOpens) {
  // The query ends in another name with ".vela" after a slash: taking the last slash or the last
  // ".vela" of the address would give b.vela instead of DavoRureHall.vela.
  const std::string hall = "https://h.example/v/DavoRureHall.vela?_bid=1&x=a/b.vela";
  struct Case {
    std::string text, action, title, page;
  };
  // With goto_vela_page the title names the page and wins over the address. The page is empty when
  // the parameters hold no url, and also for the action "url", though its parameter is an address.
  for (const Case& c : {
           Case{"[个人聊天|goto_chat|10001]", "goto_chat", "个人聊天", ""},
           {"[|goto_universal_velapage|" + hall + "|]", "goto_universal_velapage", "", "DavoRureHall.vela"},
           {actionText("goto_universal_velapage", "设置页", toJson(Value::map({{"url", hall}}))),
            "goto_universal_velapage", "设置页", "DavoRureHall.vela"},
           {actionText("goto_universal_velapage", "", Value::map({{"url", hall}})), "goto_universal_velapage", "",
            "DavoRureHall.vela"},
           {actionText("goto_vela_page", "NimbusFeedPage.vela", toJson(Value::map({{"url", hall}}))), "goto_vela_page",
            "NimbusFeedPage.vela", "NimbusFeedPage.vela"},
           {actionText("goto_Half_ScrollBase", "", toJson(Value::map({{"url", hall}}))), "goto_Half_ScrollBase", "",
            "DavoRureHall.vela"},
           {actionText("goto_universal_velapage", "", R"({"roomid":"1"})"), "goto_universal_velapage", "", ""},
           {actionText("url", "", hall), "url", "", ""},
       }) {
    const auto to = readGoto(c.text);
    // Stops here when nothing was read, since the lines below look into `to`.
    ASSERT_TRUE(to) << c.text;
    EXPECT_EQ(to->action, c.action) << c.text;
    EXPECT_EQ(to->title, c.title) << c.text;
    EXPECT_EQ(to->page(), c.page) << c.text;
    EXPECT_EQ(to->source, c.text);
  }
  // None of these gives an action: "[a|]" has a title alone, and so has the object with "t".
  for (const std::string text : {"", "[", "[]", "[1,2]", "[a|]", "{}", "{\"m\":1}", "{\"m\":{\"t\":\"x\"}}", "blank"}) {
    EXPECT_FALSE(readGoto(text)) << text;
  }
  EXPECT_EQ(readGoto("[个人聊天|goto_chat|10001]")->params.text(), "10001");
}

// Some pages look beside "urlParams" first, some only there, some under "params" too.
TEST(Goto, pagesFindTheirParametersWhereTheyLook) {
  // "source" comes twice, as "address" in the query and as "hall" under "params", to show which
  // one wins.
  const Value prm = Value::map({{"url", "https://h.example/dynamic.vela?_abid=1000538&ui=%E4%B8%80&source=address#x"},
                                {"entry", "rank"},
                                {"params", Value::map({{"roomid", "7"}, {"source", "hall"}})}});
  const Value params = readGoto(actionText("goto_universal_velapage", "", toJson(prm)))->pageParams();
  EXPECT_EQ(params["entry"].text(), "rank");
  EXPECT_EQ(params["url"].text(), prm["url"].text());
  EXPECT_EQ(params["params"]["source"].text(), "hall");
  // The address wins for "source". Its query is decoded, %E4%B8%80 becoming one character, and
  // "#x" is left out; "url" and "params" themselves don't appear among the results.
  EXPECT_EQ(toJson(params["urlParams"]),
            R"({"roomid":"7","source":"address","entry":"rank","_abid":"1000538","ui":"一"})");
  EXPECT_EQ(readGoto("[|goto_universal_velapage|https://h.example/a.vela?b=1|]")->pageParams()["urlParams"]["b"].text(),
            "1");
}

TEST(HostNavigator, leavesPagesOfOtherPackagesAlone) {
  TestHost phone;
  phone.host.navigator.add("Main.vela", [](PageHost&) { return nullptr; }, {"1", "2"});
  phone.openEmpty();
  // The counts add up from the empty page: the bare name opens a second page and package 2 a
  // third, while package 3 isn't in the list given to `add`, so the count stays at 3.
  for (const auto& [address, pages] :
       {std::pair{"Main.vela", 2u}, {"http://a/Main.vela?_bid=2", 3u}, {"http://a/Main.vela?_bid=3", 3u}}) {
    phone.host.navigator.open(actionText("goto_universal_velapage", "", Value::map({{"url", address}})));
    phone.turn();
    EXPECT_EQ(phone.host.navigator.pages().size(), pages) << address;
  }
}

TEST(HostNavigator, opensPagesInTheVersionThatThePhoneHas) {
  TestHost phone;
  phone.host.packages.version = [](std::string_view) { return "1.4.0"; };
  // An empty version takes the one the phone reports; "0" in the next line is kept as it was
  // given.
  EXPECT_EQ(phone.host.openPage({"Main.vela", {}, ""}).window().packageVersion(), "1.4.0");
  EXPECT_EQ(phone.host.openPage({"Main.vela", {}, "0"}).window().packageVersion(), "0") << "it is being developed";
}

// Also when an address is missing: the action alone leads there.
TEST(HostNavigator, opensScreensOfTheApp) {
  TestHost phone;
  phone.host.navigator.add("goto_chat", [](PageHost&) { return nullptr; });
  phone.host.navigator.open(actionText("goto_chat", "", Value::map({{"remoteId", "7"}})));
  // Nothing was added under this action, so it opens no page and the count below stays at 1.
  phone.host.navigator.open(actionText("goto_elsewhere", "", {}));
  phone.turn();
  ASSERT_EQ(phone.host.navigator.pages().size(), 1u);
  EXPECT_EQ(phone.window().params()["urlParams"]["remoteId"].text(), "7");
}

TEST(HostNavigator, showsAToastWhicheverPageSaysItAndWhateverComesMeanwhile) {
  TestHost phone;
  phone.openEmpty();
  PageHost& covered = phone.openEmpty();
  phone.openEmpty();
  covered.toast("saved", 1);
  const auto isSeen = [&](double after) {
    phone.advance(after);
    return phone.shows("saved");
  };
  // The toast is said for 1 second. It is looked for at 0.2, at 0.4 after another page has opened,
  // and at 0.5, 0.6 and 0.7 after each closing; the last look, at 1.3, must find it gone.
  EXPECT_TRUE(isSeen(0.2));
  phone.openEmpty({375, 400});
  EXPECT_TRUE(isSeen(0.2));
  for (int closed = 0; closed < 3; ++closed) {
    phone.page().close();
    EXPECT_TRUE(isSeen(0.1));
  }
  EXPECT_FALSE(isSeen(0.6));
}

}  // namespace
