/*
 * Plays whole visits to a room against the local service, with the game room's pages registered on
 * a simulated phone. Each test opens a room by its id, lets virtual time pass and acts on the
 * texts and pictures that are visible. The service decides when things happen, so the tests wait
 * in loops with an upper bound and check afterwards that the awaited thing is there.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "game_room/pages.h"
#include "local_service/attach.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

// Everything that the page brings to the activities, and takes them to.
TEST(ActivityVisit, aRoomFullOfActivities) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = true});
  addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1007"}}));
  phone.advance(3);
  const auto tap = [&phone](const char* text) {
    phone.tap(text);
    phone.advance(1);
  };
  EXPECT_TRUE(phone.shows("恭喜你完成任务"));
  tap("知道了");
  tap("立即打卡领取");
  tap("知道了");
  for (const char* picture : {"activity_lantern", "red_packet_wait", "trophy"})
    EXPECT_TRUE(phone.findPicture(picture)) << picture;
  EXPECT_TRUE(phone.shows("天") && phone.shows("投票中"));

  phone.tapPicture("set");
  phone.advance(1);
  tap("流量卡");
  tap("使用(2)");
  tap("确定");
  EXPECT_TRUE(phone.shows("本次引流总量"));
  phone.tapPicture("back_dark");
  // The invitation comes in its own time; if 100 seconds don't bring it, the check below fails.
  for (int i = 0; i < 100 && !phone.shows("邀请你与她成为CP"); ++i) phone.advance(1);
  EXPECT_TRUE(phone.shows("小满邀请你与她成为CP"));
  tap("接受");
  EXPECT_TRUE(phone.shows("即将开始你们的CP之旅"));
  EXPECT_THAT(phone.errors, testing::IsEmpty());
}

TEST(ActivityVisit, sellsOneGiftOfTheDay) {
  constexpr double Day = 86'400;
  TestHost phone;
  const auto service = service::serve(phone);
  addGameRoomPages(phone.host);
  // Opens the room anew and looks for a load of the welfare page. The calls are cleared first, or
  // those of an earlier visit would count too.
  const auto isOffered = [&phone] {
    phone.calls.clear();
    phone.open("KXWolfMain.vela", Value::map({{"roomid", "1007"}}));
    phone.advance(3);
    return std::ranges::any_of(phone.calls, [](const TestHost::Call& call) {
      return call.name == "web.load" && call.arguments["url"].text().find("welfare") != std::string::npos;
    });
  };
  EXPECT_TRUE(isOffered());
  for (int second = 0; second < 200 && !phone.shows("今日福利"); ++second) {
    // The offer is due after 120 seconds and waits while the room is covered, so whatever lies
    // above it is closed.
    if (phone.window().isCovered()) phone.back();
    phone.advance(1);
  }
  phone.tap("9缇缇币");
  phone.advance(1);
  EXPECT_FALSE(isOffered());
  // The purchase holds for the day, so the clock moves on by 86,400 seconds to the next date.
  phone.host.setUnixTime(phone.host.unixTime() + Day);
  EXPECT_TRUE(isOffered());
}

// On a slow line people write before the room has told all. Then one card follows the other.
TEST(ActivityVisit, cardsWaitForWhoeverWrites) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = true});
  addGameRoomPages(phone.host);
  // Late answers leave time to open the keyboard before the cards are due.
  phone.http.delay = 2;
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1016"}}));
  for (int i = 0; i < 50 && !phone.window().typing(); ++i) {
    if (phone.shows("说点什么...")) phone.tap("说点什么...");
    phone.advance(0.3);
  }
  phone.advance(8);
  EXPECT_TRUE(phone.window().typing());
  EXPECT_FALSE(phone.shows("恭喜"));
  phone.back();
  std::vector<std::string> cards;
  for (int second = 0; second < 12; ++second) {
    phone.advance(1);
    for (const char* card : {"恭喜你获得礼物", "如何找到星沙夜局", "恭喜获得"}) {
      if (!phone.shows(card)) continue;
      cards.push_back(card);
      // Closing the card makes way for the next one; one that came back would raise the count
      // above three.
      phone.back();
    }
  }
  EXPECT_EQ(cards.size(), 3u) << testing::PrintToString(cards);
}

TEST(ActivityVisit, aContestOfTwoUsers) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = true});
  addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1008"}}));
  // Waits up to 70 seconds for each stage. They must be given in the order of their appearance,
  // since the search never goes back.
  const auto pass = [&phone](std::initializer_list<const char*> stages) {
    for (const char* stage : stages) {
      for (int i = 0; i < 70 && !phone.shows(stage); ++i) phone.advance(1);
      EXPECT_TRUE(phone.shows(stage)) << stage;
    }
  };
  // First a contest of others is watched from one invitation to the next, then the user starts his
  // own.
  pass({"发起PK", "即将开始", "观战中…", "加成", "发起PK"});
  phone.advance(1);
  phone.tap("发起PK");
  pass({"匹配中...", "即将开始", "胜利", "本场MVP", "继续发起("});
  EXPECT_THAT(phone.errors, testing::IsEmpty());
}

}  // namespace
}  // namespace kx::room
