/*
 * Runs the feed table on a simulated phone with canned answers and checks the words, pictures,
 * requests and log records that result. Each test opens the page with a list, then moves the clock
 * or taps. Poll answers name rows by their index in the opened list, so changing the order or
 * number of rows in Answer breaks the tests that poll. An answer for the poll must be set before
 * the clock reaches the next round.
 */
#include "live_feed/page/DynamicDefaultView.h"

#include <gmock/gmock.h>

#include "live_feed/core/LiveFixture.h"
#include "platform/services/HostStatistics.h"

namespace kx::live {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

constexpr std::string_view Poll = "qp/home/living/getListReplace";

// 0: 知夏, who is live; 1: the strip; 2: the fold row; 3, 4: who is not live; 5: the end.
constexpr std::string_view Answer = R"({
  "lists": [{"kanuid": "3", "type": 3, "first_title": "阿远", "living_text": "昨天", "action": "[|yuan|]"},
            {"kanuid": "2", "type": 2, "first_title": "知夏"},
            {"kanuid": "4", "type": 3, "first_title": "小满", "living_text": "周一", "action": "[|man|]"}],
  "interest": {"list": [{"kanuid": "7", "roomid": "70", "src": "strip", "nick": "小鱼", "text": "3人在看"}]}})";

// A poll comes every 30 seconds unless a test sets another pace before it opens the page, so
// advancing by 30 brings one round.
struct LiveTable : testing::Test, LiveFixture {
  LiveTable() {
    phone.host.config.livePollSeconds = [] { return 30.; };
  }
  void open(std::string_view data = Answer) {
    answer(List, data);
    phone.open("dynamicTable.vela");
    phone.advance(0.5);
  }
};

// The first tap takes away everything below the fold row, the end row included, and the second
// must bring back exactly the same words in the same order.
TEST_F(LiveTable, foldsAwayWhoIsNotLive) {
  open();
  const std::vector<std::string> all = phone.texts();
  EXPECT_THAT(all, ElementsAre("直播动态", "知夏", "直播", "为你推荐", "小鱼", "3人在看", "关注", "暂无开播主播",
                               "阿远", "昨天", "小满", "周一", "已展示全部"));
  phone.tap("暂无开播主播");
  phone.advance(1);
  EXPECT_THAT(phone.texts(),
              ElementsAre("直播动态", "知夏", "直播", "为你推荐", "小鱼", "3人在看", "关注", "暂无开播主播"));
  phone.tap("暂无开播主播");
  phone.advance(1);
  EXPECT_EQ(phone.texts(), all);
  EXPECT_FALSE(phone.http.last(List).params.has("recLimit"));
}

// The strip and the fold row appear even though no streamer stands above them.
TEST_F(LiveTable, recommendsWhenNobodyIsLive) {
  open(R"({"lists": [{"kanuid": "3", "type": 3, "first_title": "阿远"}],
           "interest": {"list": [{"kanuid": "7", "roomid": "70", "nick": "小鱼"}]}})");
  EXPECT_THAT(phone.texts(), ElementsAre("直播动态", "为你推荐", "小鱼", "关注", "暂无开播主播", "阿远", "已展示全部"));
}

TEST_F(LiveTable, followsFromTheStrip) {
  open();
  // A refusal shows the service's own message and leaves the button as it was, so that the same
  // words can be tapped again below.
  answer(Follow, R"({"status": false, "msg": "今天已经关注太多人了"})");
  phone.tap("关注");
  phone.advance(0.5);
  EXPECT_THAT(phone.toasts, ElementsAre("今天已经关注太多人了"));
  answer(Follow, R"({"status": true})");
  phone.tap("关注");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("已关注"));
  EXPECT_EQ(phone.http.last(Follow).params["remoteid"].text(), "7");
  EXPECT_EQ(phone.http.last(Follow).params["src"].text(), "strip");
  // Whoever is followed already causes no further request when the button is tapped.
  const int asked = phone.http.count(Follow);
  phone.tap("已关注");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Follow), asked);
}

// The list was asked for before the tap, and its answer knows nothing of it.
TEST_F(LiveTable, keepsWhoWasFollowedDuringARefresh) {
  open();
  // The delay holds for the refresh only: it is set back once that request is out, so the follow
  // is answered within half a second and the list well after it.
  phone.http.delay = 4;
  pullDown();
  phone.http.delay = 0;
  answer(Follow, R"({"status": true})");
  answer(List, R"({"interest": {"list": [{"kanuid": "7", "roomid": "70", "nick": "小鱼", "follow": 1}]}})");
  phone.tap("关注");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("已关注"));
  phone.advance(5);
  EXPECT_TRUE(phone.shows("已关注"));
}

TEST_F(LiveTable, announcesWhoHasGoneLiveOneAfterAnother) {
  open();
  // Only two of the four changes make a tip: the second names id 9 where row 4 has id 4, and the
  // third has is_tip 0 but still changes its row.
  answer(Poll, R"({"lists": [
    {"index": 3, "kanuid": "3", "type": 2, "is_tip": 1, "tip_text": "阿远开播啦"},
    {"index": 4, "kanuid": "9", "type": 2, "is_tip": 1, "tip_text": "别人开播啦"},
    {"index": 0, "kanuid": "2", "type": 4, "is_tip": 0, "tip_text": "没有消息"},
    {"index": 4, "kanuid": "4", "type": 6, "is_tip": 1, "tip_text": "小满开播啦"}]})");
  phone.advance(30);
  EXPECT_TRUE(phone.shows("阿远开播啦"));
  EXPECT_TRUE(phone.shows("电台")) << "the row tells what 知夏 does now";
  phone.tap("阿远开播啦");
  EXPECT_EQ(phone.opened.back(), "[|yuan|]");
  // A tip stays four seconds and fades for 0.3, so it is gone at 4.5; the next is due at 5, and
  // 4.5 + 0.6 is just past that.
  phone.advance(4.5);
  EXPECT_FALSE(phone.shows("阿远开播啦"));
  phone.advance(0.6);
  EXPECT_TRUE(phone.shows("小满开播啦")) << "the next comes after five seconds";
  phone.advance(4.5);
  EXPECT_FALSE(phone.shows("小满开播啦"));
  EXPECT_THAT(phone.texts(), Not(Contains("没有消息")));
}

// Polling every three seconds brings the second answer while row 4 still waits for its turn. That
// answer has no tip_text, so the waiting tip is skipped, and after five seconds the first one has
// gone too.
TEST_F(LiveTable, showsNoTipThatHasLostItsWords) {
  phone.host.config.livePollSeconds = [] { return 3.; };
  open();
  answer(Poll, R"({"lists": [{"index": 3, "kanuid": "3", "type": 2, "is_tip": 1, "tip_text": "阿远开播啦"},
                              {"index": 4, "kanuid": "4", "type": 2, "is_tip": 1, "tip_text": "小满开播啦"}]})");
  phone.advance(3);
  EXPECT_TRUE(phone.findPicture("live_now_white"));
  answer(Poll, R"({"lists": [{"index": 4, "kanuid": "4", "type": 3}]})");
  phone.advance(5);
  EXPECT_FALSE(phone.findPicture("live_now_white"));
}

// The row and the tip part ways here: the row shows the channel's record and opens its action,
// while the tip keeps the streamer's.
TEST_F(LiveTable, putsNewsOfAChannelInTheStreamersPlace) {
  open();
  answer(Poll,
         R"({"lists": [{"index": 3, "kanuid": "3", "type": 1, "is_channel": 1, "is_tip": 1, "tip_text": "频道开播啦",
                              "channel_news": {"kanuid": "30", "type": 3, "first_title": "音乐频道",
                                               "living_text": "今晚八点", "action": "[|channel|]"}}]})");
  phone.advance(30);
  EXPECT_TRUE(phone.shows("音乐频道"));
  EXPECT_TRUE(phone.shows("今晚八点")) << "what the channel says of itself";
  EXPECT_FALSE(phone.shows("阿远"));
  phone.tap("频道开播啦");
  EXPECT_EQ(phone.opened.back(), "[|yuan|]");
  phone.tap("音乐频道");
  EXPECT_EQ(phone.opened.back(), "[|channel|]");
}

TEST_F(LiveTable, countsWhatPeopleSeeOnce) {
  std::vector<std::string> seen;
  phone.host.statistics.log = [&seen](const Value& record) { seen.push_back(record["logInfo"].text()); };
  open(R"({"lists": [{"kanuid": "2", "type": 2, "first_title": "知夏", "living_text": "", "action": "zhi"}],
           "interest": {"list": [{"action": "a"}, {"action": "b"}, {"action": "c"}, {"action": "d"}]}})");
  EXPECT_THAT(seen, testing::UnorderedElementsAre("zhi", "a", "b", "c")) << "the fourth room is beside the screen";
  seen.clear();
  // Ninety seconds hold three rounds of the poll. The same state must not reload the row, since a
  // reloaded row is logged again.
  answer(Poll, R"({"lists": [{"index": 0, "kanuid": "2", "type": 2, "is_tip": 0}]})");
  phone.advance(90);
  EXPECT_THAT(seen, ElementsAre()) << "nothing has changed";
  // The first of these three rounds changes the type and so logs the row once; the other two find
  // it as it is.
  answer(Poll, R"({"lists": [{"index": 0, "kanuid": "2", "type": 4}]})");
  phone.advance(90);
  EXPECT_THAT(seen, ElementsAre("zhi"));
  EXPECT_TRUE(phone.shows("电台"));
}

// Tips that wait are dropped, whatever the page does next.
TEST_F(LiveTable, keepsQuietWhileNobodyLooks) {
  open();
  answer(Poll, R"({"lists": [{"index": 3, "kanuid": "3", "type": 2, "is_tip": 1, "tip_text": "阿远开播啦"},
                              {"index": 4, "kanuid": "4", "type": 2, "is_tip": 1, "tip_text": "小满开播啦"}]})");
  // One tip shows now and the other waits. The poll is emptied before leaving, so that a tip seen
  // later could only come from the old queue.
  phone.advance(30);
  answer(Poll, "{}");
  leaveAndComeBack();
  phone.advance(6);
  EXPECT_FALSE(phone.shows("小满开播啦"));
}

TEST_F(LiveTable, forgetsTipsThatComeBelowAnotherPage) {
  open();
  answer(Poll, R"({"lists": [{"index": 3, "kanuid": "3", "type": 2, "is_tip": 1, "tip_text": "阿远开播啦"}]})");
  // The delay keeps the answer on its way while the page is left: the request goes out at about 30
  // seconds, and its answer finds the page out of sight.
  phone.http.delay = 0.4;
  phone.advance(29.6);
  leaveAndComeBack();
  EXPECT_EQ(phone.http.count(Poll), 2) << "it asks again for whoever is back";
  EXPECT_FALSE(phone.shows("阿远开播啦"));
}

// An empty answer still gives a page with a notice rather than a blank list.
TEST_F(LiveTable, saysSoWhenThereIsNobody) {
  open("{}");
  EXPECT_THAT(phone.texts(), Contains("您还没有关注主播"));
}

}  // namespace
}  // namespace kx::live
