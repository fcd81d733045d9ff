/*
 * Runs the week-star page on a simulated phone against one reply made by the fixture. Tests change
 * the user's own record, hold answers back or replace the reply, then open the page and check its
 * texts, requests and opened addresses. The rows lie below a tall head, so they have to be
 * scrolled into sight before they are read or tapped.
 */
#include <string>
#include <vector>

#include "game_hall/core/HallContext.h"
#include "game_hall/core/HallFixture.h"
#include "platform/services/HostShare.h"

namespace kx::hall {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;

constexpr std::string_view Path = "v2/wolf/rank/weekStars";

class WeekStarsTest : public HallFixture {
 protected:
  WeekStarsTest() {
    // The reply is put together at each request from lists and self as they are then, so a test
    // can change them before it opens the page. It echoes the board and gift asked for, with g1
    // when none was named.
    phone.http.on(Path, [this](const auto& request) {
      const std::string board = request.params["rank_type"].text(), gift = request.params["gift_id"].text();
      asked.push_back(board + gift);
      return Value::map({{"ec", 0},
                         {"data", Value::map({{"rank_type", board}, {"gift_id", gift.empty() ? "g1" : gift}})
                                      .merge(parseJson(R"({"activity_id":5,"gift":[{"gift_id":"g1","gift_name":"甲"},
            {"gift_id":"g2","gift_name":"乙"},{"gift_id":"g3"},{"gift_id":"g4"}],"last":[{"kanuid":"","gift_name":"甲"},{"kanuid":8,"name":"上周赢家"},{},{}]})"))
                                      .set("lists", lists)
                                      .set("self", self)}});
    });
  }
  void tap(std::string_view text) {
    phone.tap(text);
    phone.advance(0.6);
  }
  void showRows() {
    phone.drag({180, 600}, {180, 100});
    phone.advance(1);
  }
  std::vector<std::string> take() { return std::exchange(asked, {}); }

  // The values lie around the limits of the short form, and three entries fill the podium so that
  // the fourth is a row. That row has the same kanuid as self.
  Value lists = parseJson(
      R"([{"name":"一","value":12345678,"kanuid":1},{"name":"二","value":9999999},{"name":"三","value":123456789},
      {"name":"四号","value":4,"status":1,"goto":"[a|b|c]","kanuid":10001}])");
  Value self = parseJson(R"({"rank":4,"value":4,"diff":6,"name":"我","kanuid":10001})");
  std::vector<std::string> asked;
};

TEST_F(WeekStarsTest, showTheFirstThreeApart) {
  open("week_star_list_page");
  // The first of last week's winners has an empty kanuid and so appears as nobody, with the gift's
  // name still there.
  EXPECT_THAT(phone.texts(), IsSupersetOf({"上周周星", "暂无数据", "上周赢家", "甲", "乙"}));
  showRows();
  // 12345678 becomes 1234万, cut and not rounded; 9999999 is below ten million and stays whole;
  // 123456789 becomes 1亿.
  EXPECT_THAT(phone.texts(), IsSupersetOf({"收到1234万个", "收到9999999个", "收到1亿个", "4", "四号", "收到4个"}));
}

TEST_F(WeekStarsTest, sayHowFarTheUserIs) {
  // The hint depends on the rank: the first hears of his lead, 2 to 20 how to pass the one before,
  // and those without a place or beyond 20 how to get on the board. A missing diff counts as 0, a
  // missing value as no gifts, and 100 is written as 99+.
  const struct {
    std::string_view own, rank, amount, hint;
  } cases[] = {{R"({"rank":-1,"diff":7})", "未上榜", "未收到礼物", "再收7个可进入榜单"},
               {R"({"rank":1,"diff":7,"value":3})", "1", "收到3个", "领先第2名7个"},
               {R"({"rank":20,"value":3})", "20", "收到3个", "再收0个可超过前一名"},
               {R"({"rank":21,"diff":7})", "21", "未收到礼物", "再收7个可进入榜单"},
               {R"({"rank":100,"diff":7})", "99+", "未收到礼物", "再收7个可进入榜单"}};
  for (const auto& c : cases) {
    self = parseJson(c.own);
    open("week_star_list_page");
    EXPECT_THAT(phone.texts(), IsSupersetOf({std::string(c.rank), std::string(c.amount), std::string(c.hint)}))
        << c.own;
  }
}

// The strip that gestures need is the page's own affair on iOS alone.
TEST_F(WeekStarsTest, keepTheOwnPlaceAtTheFoot) {
  phone.host.system.homeBarHeight = 24;
  // The hint's middle is 35 above the lower edge on Android. On iOS the strip of 24 is added,
  // which gives 59.
  for (const auto& [os, below] : {std::pair{Os::Android, 35}, {Os::iOS, 59}}) {
    phone.host.system.os = os;
    open("week_star_list_page");
    EXPECT_NEAR(phone.find("再收6个可超过前一名")->frameInWindow().center().y, phone.window().size().height - below,
                0.6);
  }
}

TEST_F(WeekStarsTest, askForEachRankingOnce) {
  // While the first answer is held, a tap on the other board gets a toast and sends nothing; the
  // count of 2 further down confirms it.
  phone.http.hold(Path);
  open("week_star_list_page");
  tap("贡献榜");
  EXPECT_EQ(phone.toasts.back(), "一大波数据正在赶来～");
  phone.http.answer(
      Path, parseJson(R"({"ec":0,"data":{"gift":[{"gift_id":"g1"},{"gift_id":"g2"},{"gift_id":"g3"},{"gift_id":"g4"}],
      "lists":[{"name":"头名","value":1}],"self":{"rank":0}}})"));
  phone.advance(0.1);
  tap("贡献榜");
  // The other board starts with the first of the gifts that the answer has just named.
  EXPECT_EQ(phone.http.last(Path).params["gift_id"], "g1");
  tap("周星榜");
  EXPECT_EQ(phone.http.count(Path), 2) << "it is there";
  // The answer for the second board comes after the reader has gone back. It must not replace the
  // rows of the board he is looking at.
  phone.http.answer(Path, parseJson(R"({"ec":0,"data":{"lists":[{"name":"太迟","value":1}],"self":{"rank":1}}})"));
  phone.advance(0.1);
  showRows();
  EXPECT_TRUE(phone.shows("头名"));
  EXPECT_FALSE(phone.shows("太迟"));
}

TEST_F(WeekStarsTest, leadToWhereSomebodyIs) {
  for (const std::string_view type : {"hall", "room"}) {
    std::vector<std::string> left;
    const Lifetime life;
    phone.host.events.on("close_wolfgame_room", life,
                         [&left](const Value& message) { left.push_back(payloadOf(message)["msg"].text()); });
    open("week_star_list_page", Value::map({{"m_ext", Value::map({{"type", type}})}}));
    showRows();
    phone.opened.clear();
    tap("四号");
    // From the hall the goto is opened directly. Above a room nothing is opened; the room is told
    // to close by a message instead.
    EXPECT_EQ(phone.opened.size(), type == "hall" ? 1u : 0u);
    EXPECT_EQ(left.size(), type == "hall" ? 0u : 1u);
    phone.opened.clear();
    // The first has no status, so the tap leads to his card, whose type tells where the page was
    // opened from.
    phone.tap("一");
    EXPECT_THAT(phone.opened, ElementsAre(HasSubstr("userProfile"))) << "the name belongs to the place";
    const Value card = parseJson(parseJson(phone.opened.back())["m"]["prm"].text());
    EXPECT_EQ(card["type"].whole(), type == "hall" ? HallContext::FromHall : HallContext::AboveRoom);
    phone.opened.clear();
    phone.drag({180, 200}, {180, 700});
    phone.advance(1);
    tap("乙");
    tap("甲");
    showRows();
    tap("四号");
    EXPECT_THAT(phone.opened, ElementsAre(HasSubstr("userProfile"))) << "it is the user himself";
  }
}

TEST_F(WeekStarsTest, endWithTheServersWord) {
  // Here em is the only text of the error. It is shown as a toast, and the page closes itself,
  // leaving nothing on top.
  phone.http.on(Path, parseJson(R"({"errcode":1,"em":"活动已结束"})"));
  open("week_star_list_page");
  phone.advance(0.5);
  EXPECT_EQ(phone.toasts.back(), "活动已结束");
  EXPECT_EQ(phone.host.navigator.top(), nullptr);
}

TEST_F(WeekStarsTest, explainAndShareTheActivity) {
  open("week_star_list_page");
  tap("规则");
  EXPECT_TRUE(phone.shows("礼物王奖励"));
  phone.tapPicture("share_dark");
  phone.turn();
  EXPECT_EQ(phone.http.last("v2/wolf/data/appLog").params["buttonid"], "zhouxingbang2") << "also beside the rules";
  // The point lies in the strip above the sheet, where a tap closes it.
  phone.tap({180, 200});
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("礼物王奖励"));
}

}  // namespace
}  // namespace kx::hall
