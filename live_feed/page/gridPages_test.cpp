/*
 * Opens the two grid pages on a simulated phone, with answers given as JSON, and checks the texts,
 * pictures and colours that come out. Time moves only by advance(), so each wait in a test decides
 * whether an answer or a video has had time to come.
 */
#include "live_feed/page/gridPages.h"

#include <gmock/gmock.h>

#include "live_feed/core/LiveFixture.h"

namespace kx::live {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct LiveGrids : testing::Test, LiveFixture {
  // Half a second is enough for an answer without delay. A test that sets a longer delay gets the
  // page before its rooms are there.
  std::vector<std::string> textsOf(std::string_view page, std::string_view data) {
    answer(List, data);
    phone.open(page);
    phone.advance(0.5);
    return phone.texts();
  }
};

// The second room has a tag with an emoji but no title, and no text of it is shown. The second
// group has no list and says that nobody is live.
TEST_F(LiveGrids, showRoomsInGroups) {
  EXPECT_THAT(textsOf("dynamicGrid.vela", R"({"containers": [
      {"title": "好友在看", "list": [
        {"first_title": "点歌台", "second_title": "杭州", "cover": "plain", "love_cover": "loved", "tap_goto": "", "action": "[|room|]",
         "tag": {"title": "火热", "emoji": "🔥", "icon_url": "hot"}},
        {"first_title": "猫咪", "tag": {"emoji": "🔥"}}]},
      {"title": "特别关心"}]})"),
              ElementsAre("我关注的主播", "好友在看", "直播", "直播", "🔥火热", "点歌台", "猫咪", "杭州", "特别关心",
                          "暂无开播主播"));
  // The room has both covers, and the "love_cover" is drawn.
  EXPECT_THAT(phone.painting(), HasSubstr("loved"));
  phone.tap("点歌台");
  // With an empty "tap_goto" the tap opens the "action".
  EXPECT_EQ(phone.opened.back(), "[|room|]");
}

TEST_F(LiveGrids, keepLongTagsBesideTheBadge) {
  textsOf("dynamicGrid.vela",
          R"({"containers": [{"list": [{"tag": {"title": "全站人气第一的深夜点歌台正在直播"}}]}]})");
  // Both frames are measured in the window, so the right edge of the tag can be compared with the
  // left edge of the badge.
  const Rect tag = phone.find("全站人气")->frameInWindow(), badge = phone.find("直播")->frameInWindow();
  EXPECT_LT(tag.x + tag.width, badge.x);
}

TEST_F(LiveGrids, leaveCoversStillWhenTheyComeBack) {
  textsOf("dynamicGrid.vela", R"({"containers": [{"list": [{"cover": "still", "cover_video": "moving"}]}]})");
  phone.advance(1);
  EXPECT_FALSE(phone.findPicture("still")) << "the video has taken its place";
  // Coming back does not start the video again, even after a second; loading the page anew by
  // pulling down does.
  leaveAndComeBack();
  phone.advance(1);
  EXPECT_TRUE(phone.findPicture("still"));
  pullDown();
  phone.advance(1);
  EXPECT_FALSE(phone.findPicture("still"));
}

// Nobody has seen them come, so that they move once the page is seen.
TEST_F(LiveGrids, startCoversThatCameBelowAnotherPage) {
  // The answer takes 1 second and textsOf() waits 0.5, so the page is left while it has no rooms
  // yet.
  phone.http.delay = 1;
  textsOf("dynamicGrid.vela", R"({"containers": [{"list": [{"cover": "still", "cover_video": "moving"}]}]})");
  leaveAndComeBack();
  phone.advance(1);
  EXPECT_FALSE(phone.findPicture("still"));
}

TEST_F(LiveGrids, giveTagsTheirOwnColors) {
  constexpr std::string_view Violet = "(255,53,207)", Own = "(1,2,3)";
  // Alpha comes first: #FF010203 is painted as (1,2,3). Start and end are equal so that the
  // gradient has a single colour to look for.
  const std::string own = R"("title": "火热", "startARGB": "#FF010203", "endARGB": "#FF010203")";
  const struct {
    const char* page;
    std::string tag;
    bool isViolet, isOwn;
  } cases[] = {{"dynamicGrid.vela", R"("title": "火热")", false, false},
               {"dynamicGrid.vela", own, false, true},
               {"dynamicThree.vela", R"("title": "火热")", true, false},
               {"dynamicThree.vela", own, false, true}};
  for (const auto& c : cases) {
    const std::string room = R"([{"first_title": "点歌台", "tag": {)" + c.tag + "}}]";
    // One answer serves both pages: the groups are read from "containers", the three columns from
    // "interest".
    textsOf(c.page, R"({"containers": [{"list": )" + room + R"(}], "interest": {"list": )" + room + "}}");
    const std::string painting = phone.painting();
    EXPECT_EQ(painting.find(Violet) != painting.npos, c.isViolet) << c.page << c.tag;
    EXPECT_EQ(painting.find(Own) != painting.npos, c.isOwn) << c.page << c.tag;
  }
  EXPECT_EQ(phone.count("statistics.pageShow"), 0) << "only tables report that they are shown";
}

// A streamer of type 2 counts as live and one of type 3 does not, so the first case counts one of
// two and leaves the other out. Streamers who are all offline and no streamers at all give
// different texts.
TEST_F(LiveGrids, showThreeColumnsBelowTheirTitles) {
  const struct {
    const char *name, *data;
    std::vector<std::string> texts;
  } cases[] = {
      {"live streamers and rooms",
       R"({"lists": [{"first_title": "知夏", "type": 2}, {"first_title": "阿远", "type": 3}], "interest": {"list": [{"first_title": "点歌台"}]}})",
       {"直播动态", "我的关注（1人正在直播）", "关注列表", "知夏", "精选推荐", "点歌台"}},
      {"nobody is live",
       R"({"lists": [{"first_title": "阿远", "type": 3}], "interest": {"list": [{"first_title": "点歌台"}]}})",
       {"直播动态", "精选推荐", "关注列表", "我关注的主播暂无开播", "点歌台"}},
      {"neither",
       R"({"lists": [{"first_title": "阿远", "type": 3}]})",
       {"直播动态", "我关注的主播暂无开播", "关注后可以在这里第一时间看到对方的开播信息哦~", "关注列表"}},
      {"nothing at all",
       "{}",
       {"直播动态", "您还没有关注主播", "关注后可以在这里第一时间看到对方的开播信息哦~", "关注列表"}},
  };
  for (const auto& each : cases) {
    // A phone of its own for each case, so that no page or answer of the case before is left.
    LiveFixture other;
    other.answer(List, each.data);
    other.phone.open("dynamicThree.vela");
    other.phone.advance(0.5);
    EXPECT_EQ(other.phone.texts(), each.texts) << each.name;
    // The way to the list of all followed has to work in each case, also where that list is empty.
    other.answer(Followed, "{}");
    other.phone.tap("关注列表");
    other.phone.advance(1);
    EXPECT_TRUE(other.phone.shows("全部关注主播")) << each.name;
  }
}

}  // namespace
}  // namespace kx::live
