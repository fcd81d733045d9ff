/*
 * Checks the page of followed streamers on a simulated phone: first what its rows say, then the
 * previews for users who follow nobody. The preview tests depend on time and scrolling, and they
 * tell a playing room by its cover, which disappears once the video runs. The last test uses the
 * same previews in the feed instead.
 */
#include "live_feed/page/FollowListView.h"

#include <gmock/gmock.h>

#include "live_feed/core/LiveFixture.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::live {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct FollowList : testing::Test, LiveFixture {};

TEST_F(FollowList, showsTheTopListFirst) {
  // The row from top_list stands above the one from lists and shows its living_text, while the
  // other shows that it can be entered.
  openFollowed(
      R"({"list_style": 12, "top_list": [{"first_title": "小鱼", "type": 2, "living_text": "新星"}], "lists": [{"first_title": "知夏", "type": 2}]})");
  EXPECT_THAT(phone.texts(), ElementsAre("全部关注主播", "小鱼", "新星", "知夏", "进入", "直播", "已展示全部"));
  EXPECT_FALSE(phone.http.last(Followed).params.has("is_grid"));
  EXPECT_EQ(phone.count("statistics.pageShow"), 1);
}

TEST_F(FollowList, saysSoWhenNobodyIsFollowed) {
  openFollowed("{}");
  EXPECT_THAT(phone.texts(), ElementsAre("全部关注主播", "您还没有关注主播", HasSubstr("第一时间")));
}

// What a row says of each state, by how its list looks and whether it shows friends.
TEST_F(FollowList, tellsWhatStreamersDo) {
  // Type alone doesn't decide: type 6 in style 11 gives two words, but none once the row shows a
  // friend.
  const struct {
    int type, style;
    const char* friends;
    std::vector<std::string> texts;
  } cases[] = {
      {2, 0, "[]", {"直播"}},
      {7, 0, "[]", {"表演"}},
      {3, 0, "[]", {"昨天"}},
      {9, 0, "[]", {}},
      {6, 11, "[]", {"进入", "聊天"}},
      {3, 11, "[]", {"昨天"}},
      {5, 11, R"(["x"])", {"进入", "连麦"}},
      {6, 11, R"(["x"])", {}},
      {1, 0, R"(["x"])", {"官方"}},
  };
  for (const auto& each : cases) {
    // A fixture of its own for each case, so that no page or answer of the case before is left.
    LiveFixture other;
    other.openFollowed(R"({"list_style": )" + std::to_string(each.style) +
                       R"(, "lists": [{"first_title": "甲", "living_text": "昨天", "type": )" +
                       std::to_string(each.type) + R"(, "friendImgs": )" + each.friends + "}]}");
    std::vector<std::string> texts = other.phone.texts();
    // Takes out the title, the name and the end row, which are no part of the state; what remains
    // must match in order.
    std::erase_if(
        texts, [](const std::string& text) { return text == "全部关注主播" || text == "甲" || text == "已展示全部"; });
    EXPECT_EQ(texts, each.texts) << each.type << " in style " << each.style << " with friends " << each.friends;
  }
}

TEST_F(FollowList, describesStreamers) {
  // In the second row pictures take the place of words: neither the second title nor the label's
  // text may appear, although both are sent.
  openFollowed(R"({"lists": [
    {"second_title": "唱歌", "second_gradient_start": "ff0000", "label": {"label_desc": "杭州"}, "prediction": ["周三", "周五"]},
    {"second_title": "看不见", "second_title_img": "words", "label": {"label_img": "badge", "label_desc": "也看不见"}}]})");
  EXPECT_THAT(phone.texts(), ElementsAre("全部关注主播", "唱歌", "杭州", "周三   周五   ", "已展示全部"));
  EXPECT_THAT(phone.painting(), HasSubstr("\"唱歌\" 13 (255,0,0)"));
  EXPECT_TRUE(phone.findPicture("words"));
  EXPECT_TRUE(phone.findPicture("badge"));
}

TEST_F(FollowList, showsFriendsOneAfterAnother) {
  openFollowed(R"({"lists": [{"friendImgs": ["one", "two", "three"]}]})");
  std::string seen;
  // Looks first and then waits three seconds, five times over; with three friends the fourth look
  // must be back at the first.
  for (int i = 0; i < 5; ++i) {
    for (const std::string_view each : {"one", "two", "three"}) {
      if (phone.findPicture(each)) seen.append(each).append(" ");
    }
    phone.advance(3);
  }
  EXPECT_EQ(seen, "one two three one two ");
}

// ---- For users who follow nobody

constexpr std::string_view Previews = R"({"list_style": 3, "lists": [
  {"kanuid": "1", "first_title": "甲", "type": 2, "tap_goto": "stream1", "cover": "cover1"}, {"kanuid": "2", "first_title": "乙", "type": 2, "tap_goto": "stream2", "cover": "cover2"},
  {"kanuid": "3", "first_title": "丙", "type": 4, "tap_goto": "stream3", "cover": "cover3"}, {"kanuid": "4", "first_title": "丁", "type": 2, "tap_goto": "[|room|]", "cover": "cover4"},
  {"kanuid": "5", "first_title": "戊", "type": 2, "cover": "cover5"}]})";

TEST_F(FollowList, playsTheRoomInTheMiddle) {
  openFollowed(Previews);
  EXPECT_TRUE(phone.shows("正在直播 (5)"));
  phone.advance(3);
  // Three seconds are enough for a video to start, as the steps below show, so a cover that is
  // still there means that nothing was chosen.
  EXPECT_TRUE(phone.findPicture("cover1")) << "at the start only the notice comes into question";
  // Scrolling by 300 brings the first room into the place that plays; the second is in view but
  // keeps its cover.
  phone.find<HostCollectionView>()->scrollTo(300, true);
  phone.advance(3);
  EXPECT_FALSE(phone.findPicture("cover1"));
  EXPECT_TRUE(phone.findPicture("cover2"));
  // Coming back starts over: the cover is there at once and goes when the video runs again.
  leaveAndComeBack();
  EXPECT_TRUE(phone.findPicture("cover1")) << "it stops with its page";
  phone.advance(3);
  EXPECT_FALSE(phone.findPicture("cover1"));
}

TEST_F(FollowList, playsNothingBelowAnotherPage) {
  openFollowed(Previews);
  phone.advance(3);
  phone.find<HostCollectionView>()->scrollTo(300, true);
  // Half a second is long enough to choose a room but too short for its video to start, so the
  // other page opens in between.
  phone.advance(0.5);
  phone.host.openPage({"another", {}, ""});
  phone.advance(5);
  phone.host.navigator.close();
  // Looks right after the return, before a video could start anew; a missing cover would mean that
  // it had played below the other page.
  phone.turn();
  EXPECT_TRUE(phone.findPicture("cover1")) << "the room was chosen before the page was left";
}

TEST_F(FollowList, showsOnceHowToGoOn) {
  openFollowed(Previews);
  phone.advance(5);
  EXPECT_TRUE(phone.find<HostSvgaPlayer>());
  // A touch on the list takes the guide away.
  phone.tap(Point{187, 300});
  EXPECT_FALSE(phone.find<HostSvgaPlayer>());
  // Fresh rows don't bring the guide back, even after longer than it took to appear the first
  // time.
  pullDown();
  phone.advance(6);
  EXPECT_FALSE(phone.find<HostSvgaPlayer>());

  // A second phone with preferences of its own, where nothing has been shown yet.
  LiveFixture other;
  other.openFollowed(Previews);
  other.scrollDown();
  other.phone.advance(6);
  EXPECT_FALSE(other.phone.find<HostSvgaPlayer>()) << "who has scrolled knows";
  // The guide was not shown, so it is not marked as shown either; "0" is also what an unset
  // preference gives here.
  EXPECT_EQ(other.phone.host.preferences.get("LIVE_DYNAMIC_SLIDE_GUIDE", "0"), "0");
}

TEST_F(FollowList, offersOtherRoomsInTheFeed) {
  openFeed(Previews);
  const int asked = phone.http.count(List);
  // The answer takes two seconds and the taps come at 0 and 0.9, so the second falls while the
  // first request is under way and must not send another.
  phone.http.delay = 2;
  for (int tap = 0; tap < 2; ++tap) {
    phone.tap("换一批");
    phone.advance(0.9);
  }
  EXPECT_EQ(phone.http.count(List), asked + 1);
  const Value params = phone.http.last(List).params;
  EXPECT_TRUE(params["is_change"].num() == 1 && !params.has("recLimit"));
}

}  // namespace
}  // namespace kx::live
