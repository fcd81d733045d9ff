/*
 * Drives the search page on a simulated phone: answers for the list and for the search are set up,
 * the page is opened, text is typed and tapped, and time is moved by hand. The checks read what
 * came out, such as requests sent, pages opened, toasts and visible texts. A reply delay or a held
 * request lets a test act while an answer is still under way.
 */
#include <vector>

#include "game_hall/core/HallFixture.h"
#include "game_hall/pages/search/SearchHistory.h"

namespace kx::hall {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;

constexpr std::string_view List = "v2/wolf/center/toSearch", Search = "v2/wolf/center/doSearch";

TEST(SearchHistory, keepsTheLastSix) {
  TextStore preferences;
  const SearchHistory history(preferences, "7");
  for (const std::string_view broken : {"", "nil", "{\"a\":1}", "[1"}) {
    preferences.set("savesearchlistKey7", broken);
    EXPECT_THAT(history.read(), IsEmpty()) << broken;
  }
  // The second "2" moves to the end instead of being listed twice. The next four numbers make
  // seven in all, so "1", the oldest, drops out.
  for (const std::string_view number : {"1", "2", "3", "2"}) history.add(number);
  EXPECT_THAT(history.read(), ElementsAre("1", "3", "2"));
  for (const std::string_view number : {"4", "5", "6", "7"}) history.add(number);
  EXPECT_THAT(history.read(), ElementsAre("3", "2", "4", "5", "6", "7"));
  history.add("4");
  EXPECT_THAT(history.read(), ElementsAre("3", "2", "5", "6", "7", "4")) << "nobody falls out";
}

class SearchTest : public HallFixture {
 protected:
  void search(std::string_view number) {
    phone.advance(0.2);
    phone.type(number);
    phone.tap("搜索");
    phone.advance(0.3);
  }
  // The parameters are JSON text inside the opened JSON, so two parses are needed to reach
  // inner_source.
  std::string innerSource() const {
    return parseJson(parseJson(phone.opened.back())["m"]["prm"].text())["inner_source"].text();
  }
};

TEST_F(SearchTest, findsARoomByItsNumber) {
  answer(List, "{}");
  answer(Search, R"({"goto":"{\"m\":{\"a\":\"x\",\"prm\":\"{}\"}}"})");
  open("search_page");
  search("");
  EXPECT_TRUE(phone.shows("房间号不能为空"));
  EXPECT_EQ(phone.http.count(Search), 0);
  // The letter is dropped and the twelve digits that remain are cut to ten.
  search("12a3456789012");
  EXPECT_EQ(phone.http.last(Search).params["roomid"], "1234567890");
  EXPECT_EQ(innerSource(), "searchroom");
  EXPECT_TRUE(phone.shows("搜索历史"));
  phone.tap("清除");
  EXPECT_FALSE(phone.shows("搜索历史"));
}

TEST_F(SearchTest, fitsAPhoneThatWasFolded) {
  answer(List, R"({"recent": [{"roomName": "A"}, {"roomName": "B"}, {"roomName": "C"}]})");
  answer(Search, R"({"goto":"[a|b|c]"})");
  phone.unfold({800, 1000});
  open("search_page");
  for (const std::string_view number : {"111", "222", "333"}) {
    search(number);
    EXPECT_EQ(phone.http.last(Search).params["roomid"], number) << "the cross has emptied the field";
    phone.tapPicture("close_gray");
  }
  // At a width of 800 the third pill would end at 785. After folding to 375 the pills must have
  // been laid out anew to end inside the window.
  phone.unfold({375, 812});
  phone.advance(0.5);
  for (const std::string_view number : {"111", "222", "333"}) {
    ASSERT_TRUE(phone.shows(number)) << number;
    EXPECT_LT(phone.find(number)->frameInWindow().right(), 375) << number;
  }
}

TEST_F(SearchTest, entersOneRoomHoweverOftenItIsAskedFor) {
  answer(List, "{}");
  phone.http.on(Search, [](const auto& request) {
    const std::string room = "[a|b|" + request.params["roomid"].text() + ']';
    return Value::map({{"ec", 0}, {"data", Value::map({{"goto", room}})}});
  });
  open("search_page");
  phone.http.delay = 2;
  search("12");
  phone.advance(0.5);
  // The answer takes 2 seconds, so this second tap falls while the first request is under way and
  // must not send another.
  phone.tap("搜索");
  phone.advance(3);
  EXPECT_EQ(phone.http.count(Search), 1);
  EXPECT_EQ(phone.opened.size(), 1u);

  phone.tap("搜索");
  phone.advance(0.5);
  phone.openEmpty();  // he has gone on to another room
  phone.advance(3);
  // Still the one from before: an answer that comes when another page is on top opens nothing.
  EXPECT_EQ(phone.opened.size(), 1u);
}

TEST_F(SearchTest, tellsOnlyWhoStaysThatNoAnswerCame) {
  for (const bool stays : {true, false}) {
    open();
    open("search_page");
    phone.http.fail(Search);
    phone.http.delay = 2;
    search("12");
    // Closed while the request is pending: search() moves the clock by 0.3 after the tap, and the
    // answer takes 2.
    if (!stays) phone.page().close();
    phone.advance(2);
    EXPECT_EQ(phone.shows("网络请求失败，请稍后重试"), stays);
    // The failure is written on the page itself, so no toast may come in either run.
    EXPECT_THAT(phone.toasts, IsEmpty());
  }
}

TEST_F(SearchTest, saysWhyItOffersNoRooms) {
  phone.http.fail(List);
  open("search_page");
  EXPECT_THAT(phone.toasts, ElementsAre("网络出错"));
  // The server's em is shown if there is one; with an empty em the general words come, not errmsg.
  for (const auto& [em, toast] : {std::pair{"请稍后再搜", "请稍后再搜"}, {"", "网络出错"}}) {
    const std::size_t before = phone.toasts.size();
    phone.http.on(List, Value::map({{"errcode", 9}, {"errmsg", "code 9"}, {"em", em}}));
    phone.advance(9);
    EXPECT_EQ(phone.toasts.size(), before) << "nothing more when the line is back";
    open("search_page");
    EXPECT_EQ(phone.toasts.back(), toast);
  }
}

TEST_F(SearchTest, saysNothingAboutItsOffersOverTheRoomThatHeHasFound) {
  answer(Search, R"({"goto":"[a|b|c]"})");
  // The list request stays open, so its failure would come while the found room covers the page.
  phone.http.hold(List);
  open("search_page");
  search("12");
  ASSERT_EQ(phone.opened.size(), 1u);
  phone.openEmpty();  // the room
  phone.advance(60);  // no answer comes
  EXPECT_THAT(phone.toasts, IsEmpty());
}

TEST_F(SearchTest, looksAgainForWhatWasFoundBefore) {
  phone.host.preferences.set("savesearchlistKey" + phone.host.user.id, R"(["1","22"])");
  phone.http.on(List, parseJson(R"({"errcode":9})"));
  open("search_page");
  EXPECT_THAT(phone.toasts, ElementsAre("网络出错")) << "in place of the last word of the room that he has left";
  EXPECT_FALSE(phone.findPicture("close_gray"));
  // em wins over the page's own words; code 201 without em becomes "房间不存在".
  for (const auto& [reply, toast] : {std::pair{R"({"ec":201})", "房间不存在"},
                                     {R"({"ec":201,"em":"已解散"})", "已解散"},
                                     {R"({"ec":5,"em":"忙"})", "忙"}}) {
    phone.http.on(Search, parseJson(reply));
    phone.tap("22");
    phone.advance(0.1);
    EXPECT_EQ(phone.toasts.back(), toast);
  }
  EXPECT_TRUE(phone.findPicture("close_gray")) << "the input shows the number";
  EXPECT_EQ(phone.host.preferences.get("savesearchlistKey" + phone.host.user.id, ""), R"(["1","22"])");
}

TEST_F(SearchTest, keepsWhatIsWrittenBeforeAnOlderNumberIsKnown) {
  phone.host.preferences.set("savesearchlistKey" + phone.host.user.id, R"(["22"])");
  answer(List, "{}");
  phone.http.on(Search, parseJson(R"({"ec":201})"));
  open("search_page");
  phone.http.delay = 2;
  phone.tap("22");
  // The answer to "22" is still under way. When it comes it must not overwrite "345", which the
  // next search then sends.
  phone.advance(0.5);
  phone.type("345");
  phone.advance(2);
  EXPECT_EQ(phone.toasts.back(), "房间不存在");
  phone.tap("搜索");
  phone.advance(0.1);
  EXPECT_EQ(phone.http.last(Search).params["roomid"], "345");
}

// Seven of the eight characters in the room's name are shown. 乙 has is_svip but not is_vip, so
// VIP9 must stay away, and as she has no goto, a tap on her opens nothing.
TEST_F(SearchTest, recommendsRoomsAndPeople) {
  answer(
      List,
      R"({"recent":[{"name":"一二三四五六七八","gameinfo":{"desc":"闲聊"},"count":3,"goto":"{\"m\":{\"prm\":\"{}\"}}"}],
      "like":[{"name":"甲","sex":"M","is_vip":"1","is_svip":"0","vip":{"year":"0","active_level":5},"goto":"{\"m\":{\"prm\":\"{}\"}}"},
              {"name":"乙","sex":"F","age":20,"is_vip":"0","is_svip":"1","vip":{"year":"1","active_level":9}}]})");
  open("search_page");
  EXPECT_THAT(phone.texts(), IsSupersetOf({"最近去过", "一二三四五六七", "闲聊·3", "优质房间", "VIP5"}));
  EXPECT_FALSE(phone.shows("VIP9"));
  EXPECT_TRUE(phone.findPicture("sex_m")) << "also without an age";
  phone.tap("进入");
  EXPECT_EQ(innerSource(), "lastqug");
  phone.tap("甲");
  EXPECT_EQ(innerSource(), "guesslike");
  phone.tap("乙");
  EXPECT_EQ(phone.opened.size(), 2u);

  // An empty list takes the heading away too.
  answer(List, R"({"like":[]})");
  open("search_page");
  EXPECT_FALSE(phone.shows("优质房间"));
}

}  // namespace
}  // namespace kx::hall
