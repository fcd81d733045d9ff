/*
 * Drives the live room on a simulated phone whose clock moves only by advance(). Three tests enter
 * it from the feed, with the local service behind it, and follow a stream while it runs, ends or
 * begins; the last one feeds the page odd answers of its own and counts the requests. The waits
 * matter: they are fitted to the delay of the answers and to the times at which the service's
 * streams begin and end.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "app/openings.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

TEST(LiveRoomPage, isWhatACoverPromises) {
  TestHost phone;
  const auto service = service::serve(phone);
  addAllPages(phone);
  phone.http.delay = 2;
  phone.open("dynamic.vela");
  phone.advance(3);
  // Counts the follow buttons in sight, so that the feed can be compared before and after the
  // visit.
  const auto offers = [&phone] { return std::ranges::count(phone.texts(), "关注"); };
  const auto strangers = offers();
  phone.tap("小鱼唱歌，一首接一首");
  phone.advance(3);
  EXPECT_EQ(phone.window().scriptUrl(), "goto_live_room");
  EXPECT_TRUE(phone.shows("小鱼") && phone.shows("小鱼唱歌，一首接一首"));
  phone.tap("关注");
  phone.advance(0.5);
  // The answer takes 2 seconds and this tap comes after half a second, so it meets a request that
  // is still under way.
  phone.tap("关注");
  phone.advance(6);
  EXPECT_EQ(phone.http.count("qp/home/living/follow"), 1) << "an impatient finger follows once";
  EXPECT_FALSE(phone.shows("关注"));
  phone.tap("小鱼");
  EXPECT_THAT(phone.opened.back(), testing::HasSubstr("主播主页"));
  const std::vector<std::string> before = phone.texts();
  phone.advance(600);
  EXPECT_NE(phone.texts(), before) << "there is always something to say";
  EXPECT_GT(phone.http.count("qp/home/living/room"), 1);
  phone.back();
  phone.advance(3);
  EXPECT_EQ(phone.window().scriptUrl(), "dynamic.vela");
  EXPECT_EQ(offers(), strangers - 1) << "the list knows";
}

// Whoever watches sees it, and so does who comes later. The film rests, and nobody writes any more.
TEST(LiveRoomPage, endsWithItsStream) {
  constexpr std::string_view Title = "泡杯茶，聊聊今天", End = "直播已结束";
  TestHost phone;
  const auto service = service::serve(phone);
  addAllPages(phone);
  phone.http.delay = 2;
  phone.open("dynamic.vela");
  phone.advance(3);
  phone.drag({187, 700}, {187, 300});
  phone.advance(2);
  phone.tap(Title);
  phone.advance(3);
  phone.tap("关注");
  phone.advance(100);
  EXPECT_FALSE(phone.shows(End));
  phone.advance(20);
  // The first turn looks at the room that was open when the stream ended, the second at one that
  // was entered afterwards through the feed.
  for (const std::string_view when : {"while one watches", "from the row"}) {
    EXPECT_TRUE(phone.shows(End)) << when;
    EXPECT_TRUE(phone.shows("刚刚下播")) << when;
    const std::vector<std::string> texts = phone.texts();
    EXPECT_TRUE(std::ranges::none_of(texts, [](const std::string& text) { return text.ends_with("人在看"); }));
    phone.advance(30);
    // Thirty seconds hold several new answers, and none of them may add a line or change a word.
    EXPECT_EQ(phone.texts(), texts) << when;
    if (when == "from the row") phone.advance(300);
    EXPECT_EQ(phone.shows("刚刚下播"), when != "from the row") << "that was a while ago";
    phone.back();
    phone.advance(5);
    phone.open("dynamic.vela");
    phone.advance(5);
    ASSERT_TRUE(phone.shows("一壶茶"));
    phone.tap("一壶茶");
    phone.advance(3);
  }
  phone.back();
  phone.advance(10);
  EXPECT_FALSE(phone.shows("刚刚下播")) << "that is a while ago";
  EXPECT_TRUE(phone.shows("分钟前直播过"));
}

// One may wait for somebody.
TEST(LiveRoomPage, beginsWithItsStream) {
  TestHost phone;
  const auto service = service::serve(phone);
  addAllPages(phone);
  phone.open("dynamic.vela");
  phone.advance(1);
  phone.tap("乔木");
  phone.advance(1);
  ASSERT_EQ(phone.window().scriptUrl(), "goto_live_room");
  EXPECT_TRUE(phone.shows("2小时前直播过"));
  // Nobody touches the phone here: the page has to find out by asking again that the stream has
  // begun.
  phone.advance(35);
  EXPECT_FALSE(phone.shows("2小时前直播过")) << "she sings";
  EXPECT_FALSE(phone.shows("直播已结束"));
}

// However little the service lets people say, and however oddly it counts.
TEST(LiveRoomPage, asksWithoutHaste) {
  constexpr std::string_view Room = "qp/home/living/room";
  for (const char* talk : {R"([{"from": "小鱼", "text": "来了", "pause": -1}])", R"("text")", "-1"}) {
    TestHost phone;
    addAllPages(phone);
    phone.http.delay = 0.05;
    // Each answer is the same, with no service behind it: one line with a negative pause, a text
    // in place of the list, or a number.
    phone.http.on(Room, Value::map({{"errcode", 0}, {"data", Value::map({{"isLive", 1}, {"talk", parseJson(talk)}})}}));
    phone.open("goto_live_room");
    phone.advance(60);
    // With the single line a round takes 0.05 seconds for the answer and 1 for the shortest pause,
    // about 57 rounds in 60 seconds.
    EXPECT_THAT(phone.http.count(Room), testing::AllOf(testing::Ge(1), testing::Le(60))) << talk;
  }
}

}  // namespace
}  // namespace kx
