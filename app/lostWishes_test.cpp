/*
 * Checks that a page finds its way back to the truth when the service has carried out a request
 * but its answer got lost. Each test switches losesAnswers on, taps, switches it off and gives the
 * page eight seconds without a touch. What it shows then is compared with an expected text or
 * picture, or with a second phone that is opened later on the same service and so knows only what
 * the service holds.
 */
#include <gtest/gtest.h>

#include <cstdio>
#include <string>
#include <string_view>

#include "app/TwoPhones.h"
#include "app/takeSteps.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

constexpr const char *Hall = "DavoRureHall.vela", *Room = "KXWolfMain.vela", *OwnRoom = R"({"roomid": "1002"})";
constexpr Size Unfolded{800, 1000};  // all tools of the panel are in sight

// ---- Somebody taps a switch, and hears nothing for two seconds. Later it stands as on a phone that comes then.

struct Switch {
  const char *name, *script, *params;
  Steps road;
  std::string_view row;  // the words beside it
  // The button that confirms the change; left empty where the switch asks nothing.
  std::string_view yes = {};
};
// The two boards must stay in front, because a test below takes them as Switches[0] and
// Switches[1]. The names become names of tests, so they may hold only letters, digits and
// underscores.
const Switch Switches[] = {
    {"the_board_of_wealth", Hall, R"({"entry": "rank_page_setting_page"})", {}, "参与富豪榜排名", "确定"},
    {"the_board_of_charm", Hall, R"({"entry": "rank_page_setting_page"})", {}, "参与魅力榜排名", "确定"},
    {"labels", Hall, R"({"entry": "person_flush_setting"})", {}, "魅力等级标签"},
    {"friends", Hall, R"({"entry": "friendship_setting"})", {}, "你进房展示密友特效", "确定"},
    {"himself", Hall, R"({"entry": "person_set"})", {}, "财富值展示"},
    {"words_that_fly_by", Room, OwnRoom, {"@set", "房间设置"}, "弹幕开关"},
};

// How the switch of that row is painted.
std::string switchOf(TestHost& phone, std::string_view row) {
  const Rect all = phone.find(row)->parent()->frameInWindow();
  std::string seen;
  phone.painting([&](const std::string& line) {
    double x = 0, y = 0;
    const bool isFill = std::sscanf(line.c_str(), "fill %lf,%lf", &x, &y) == 2;
    // Keeps the fills that begin within the row's height and in its last 70 units: for a row that
    // ends at 800, those with x between 730 and 800. The whole line is kept, so a switch that has
    // moved or changed its colour gives another string.
    if (isFill && y > all.y && y < all.bottom() && x > all.right() - 70 && x < all.right()) seen += line + '\n';
    return std::string();
  });
  return seen;
}

void flip(Phone& phone, const Switch& tapped) {
  const Rect row = phone.host.find(tapped.row)->parent()->frameInWindow();
  // The middle of the strip in which switchOf() looks for the switch.
  phone.host.tap(Point{row.right() - 35, row.center().y});
  phone.host.advance(0.7);
  if (!tapped.yes.empty()) phone.tap(tapped.yes);
  // Together with the 0.7 above this makes the two seconds in which no answer arrives, with the
  // confirming tap among them.
  phone.host.advance(1.3);
}

class LostWish : public testing::TestWithParam<Switch> {
 protected:
  // Both phones go through this same road, so that a difference between them can only come from
  // the state of the switch.
  static void open(TestHost& phone) {
    phone.unfold(Unfolded);
    phone.open(GetParam().script, parseJson(GetParam().params).copy());
    phone.advance(3);
    takeSteps(phone, GetParam().road);
  }
};

TEST_P(LostWish, leavesNoSwitchAsItWas) {
  const Switch& tapped = GetParam();
  Phone phone;
  open(phone.host);
  const std::string before = switchOf(phone.host, tapped.row);
  // An empty string means that no switch was found, and the comparisons below would say nothing
  // about one.
  ASSERT_NE(before, "");
  phone.line.losesAnswers = true;
  flip(phone, tapped);
  phone.line.losesAnswers = false;
  phone.host.advance(8);
  // The first check says that the switch has moved, the second that it stands where the service
  // has it.
  EXPECT_NE(switchOf(phone.host, tapped.row), before);
  Phone other(phone.service);
  open(other.host);
  EXPECT_EQ(switchOf(phone.host, tapped.row), switchOf(other.host, tapped.row));
}

INSTANTIATE_TEST_SUITE_P(, LostWish, testing::ValuesIn(Switches), [](const auto& test) { return test.param.name; });

// The service does what somebody asks for, but he hears nothing for two seconds. Some seconds later the page shows it.
TEST(LostWishes, areSeenToBeGranted) {
  const struct {
    const char *script, *params;
    Steps road;
    const char *wish, *shown;  // a text or a picture
    // Steps back to the page on which the result is to be seen, taken only after the line works
    // again.
    Steps leave = {};
  } cases[] = {
      {Room, R"({"roomid": "1012"})", {"108"}, "加关注", "已关注"},
      {Room, R"({"roomid": "1001"})", {"连麦"}, "上麦时通知我的粉丝", "check_round"},
      {Room, OwnRoom, {"@set", "房间设置", "无", "周末局"}, "保存", "周末局", {"back"}},
      {Room, OwnRoom, {"@set", "房间设置", "闲聊场", "vavu"}, "保存", "vavu", {"back"}},
      {Hall, R"({"entry": "scoreMallPage"})", {"积分任务"}, "领取", "明日再来"},
  };
  for (const auto& [script, params, road, wish, shown, leave] : cases) {
    SCOPED_TRACE(wish + std::string(" ") + shown);
    Phone phone;
    phone.host.unfold(Unfolded);
    phone.host.open(script, parseJson(params).copy());
    phone.host.advance(3);
    takeSteps(phone.host, road);
    phone.line.losesAnswers = true;
    phone.tap(wish);
    phone.host.advance(2);
    phone.line.losesAnswers = false;
    phone.host.advance(8);
    takeSteps(phone.host, leave);
    // The painting names texts as well as pictures, so one search serves both kinds of `shown`.
    EXPECT_NE(phone.host.painting().find(shown), std::string::npos);
  }
}

// Somebody leaves two boards, and hears of neither.
TEST(LostWishes, areHeardOfByAllThatTheyConcern) {
  const auto open = [](Phone& phone) {
    phone.host.open(Hall, Value::map({{"entry", "rank_page"}}));
    phone.host.advance(3);
  };
  // Gathers the words of both boards into one string, since each of the two has to change.
  const auto look = [](Phone& phone) {
    std::string seen;
    for (const char* board : {"魅力榜", "富豪榜"}) {
      takeSteps(phone.host, {board, "~1"});
      for (const std::string& text : phone.host.texts()) seen += text + ' ';
    }
    return seen;
  };
  Phone phone;
  open(phone);
  const std::string before = look(phone);
  takeSteps(phone.host, {"@set", "~1"});
  phone.line.losesAnswers = true;
  // Both answers are lost one after the other, so the page has two wishes to make good and not
  // just the last.
  for (const Switch& board : {Switches[0], Switches[1]}) flip(phone, board);
  phone.line.losesAnswers = false;
  phone.host.advance(8);
  // Closes the settings and returns to the boards opened at the start, which must have learned of
  // the change without being opened anew.
  phone.host.host.navigator.close();
  phone.host.advance(1);
  Phone other(phone.service);
  open(other);
  const std::string now = look(phone);
  EXPECT_NE(now, before);
  EXPECT_EQ(now, look(other));
}

}  // namespace
}  // namespace kx
