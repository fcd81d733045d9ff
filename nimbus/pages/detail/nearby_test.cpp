/*
 * Drives a post's detail page through a pretend phone: answers are laid down on phone.http, the
 * page is opened, texts and pictures are tapped, time is moved on by hand, and then the opened
 * links, posted news and click records are checked. The answer has to be laid down before the page
 * opens or the button is tapped that asks for it. The first test uses the fixture's ordinary page;
 * the others use the nearby view and run once for Android and once for iOS.
 */
#include "nimbus/pages/detail/DetailFixture.h"
#include "platform/services/HostNavigator.h"

namespace kx::nimbus {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr std::string_view Profile = "v4/nimbus/feed/profile", Lists = "v4/nimbus/comment/lists",
                           Status = "NIMBUS_BUSINESS_FEED_STATUS", Deleted = "event_feed_delete_finish",
                           Close = "NIMBUS_BUSINESS_FEED_NEARBY_CLOSE_NOTI";

TEST_F(DetailTest, leadsOnFromNearby) {
  phone.http.on(Profile,
                detail(R"({"showMoreGoto": "more!", "nimbusGoto": "home!", "loginNimbusUser": true, "likeNum": 4})"));
  phone.http.on(Lists, page({comment("a", R"({"user": {"userId": "3", "name": "by a", "action": "author!"}})")}));
  open(R"({"from": "nearby", "source": "s"})");
  EXPECT_EQ(phone.http.count(Profile), 1);
  tap("进入小云穹查看更多");
  phone.tapPicture("more_gray");
  phone.advance(0.3);
  EXPECT_THAT(phone.opened, ElementsAre("home!", "more!"));
  EXPECT_EQ(countPosted(Close), 1);
  EXPECT_EQ(phone.lastCall("statistics.click")["args"]["area"].num(), 3);

  // Leaving the page posts its counts, and coming back asks for the post again, which makes the
  // second request for Profile.
  phone.window().disappear();
  EXPECT_EQ(lastPosted("KEY_NIM_FEED_SYNC")["likeCount"].num(), 4);
  EXPECT_EQ(lastPosted("KEY_NIM_FEED_SYNC")["commentCount"].num(), 5);
  phone.window().appear();
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Profile), 2);
  tap("says a");
  // The id sits in JSON that is itself a text within JSON, so its quotes carry backslashes, which
  // the raw literal takes as they are.
  EXPECT_THAT(phone.opened.back(), HasSubstr(R"(\"firstCommentId\":\"a\")"));
}

class NearbyTest : public DetailTest, public testing::WithParamInterface<Os> {
 protected:
  static constexpr std::string_view Nearby = "v4/nimbus/feed/recommend/profile";
  NearbyTest() : DetailTest(GetParam()) {}
  // Hides the fixture's open, so that every test below that calls open gets the nearby view.
  void open(std::string_view params = "{}") { DetailTest::open(params, "FeedNearbyDetailView.vela"); }
  int area() const { return int(phone.lastCall("statistics.click")["args"]["area"].num()); }
};
INSTANTIATE_TEST_SUITE_P(Systems, NearbyTest, testing::Values(Os::Android, Os::iOS));

TEST_P(NearbyTest, showsAPostAndLeadsOn) {
  Record post =
      detail(R"({"commentNum": 3, "interactionGoto": "post!", "commentGoto": "comments!", "userAction": "author!",
                          "nimbusGoto": "home!", "showMoreGoto": "more!", "loginNimbusUser": true})");
  const Value known = comment("b", R"({"user": {"userId": "4", "name": "Bob", "remark": "Brother"}})");
  post.part("data").set("commentList", Value::list({comment("a", R"({"childCount": 3})"), known}));
  phone.http.on(Nearby, post);
  open(R"({"showMore": 1, "showTime": "just for you"})");
  EXPECT_EQ(phone.lastCall("statistics.pageEnter")["args"]["status"].num(), 1);
  EXPECT_TRUE(phone.shows("just for you") && phone.shows("Bob"));
  const struct {
    const char* text;
    const char* opens;
    int area;  // 0: no record
  } cases[] = {{"post 1", "post!", 0},
               {"Ada", "author!", 1},
               {"says a", "comments!", 2},
               {"全部回复 3", "comments!", 2},
               {"进入小云穹查看更多", "home!", 5},
               {"查看更多评论", "post!", 0}};
  // Counters run on through the whole table, so each case compares with the numbers from just
  // before its own tap. Close must be posted once by each tap, while the click records grow by 1
  // where an area is given and by 0 where it is 0.
  for (const auto& each : cases) {
    SCOPED_TRACE(each.text);
    const int closes = countPosted(Close), clicks = phone.count("statistics.click");
    tap(each.text);
    EXPECT_EQ(phone.opened.back(), each.opens);
    EXPECT_EQ(countPosted(Close), closes + 1);
    EXPECT_EQ(phone.count("statistics.click") - clicks, each.area > 0);
    if (each.area) {
      EXPECT_EQ(area(), each.area);
    }
  }
  phone.tap({260, phone.find("Ada")->frameInWindow().bottom()});  // anywhere beside the author
  EXPECT_EQ(phone.opened.back(), "more!");
  phone.tapPicture("back");
  phone.advance(0.5);
  EXPECT_TRUE(phone.host.navigator.pages().empty());
}

// The post counts 4 comments: a with its replies b and c, and d. Deleting a takes its replies
// along, so count is -3 and total 4 - 3 = 1; deleting d then leaves 0.
TEST_P(NearbyTest, deletesCommentsOfTheOwnPost) {
  Record post = detail(R"({"commentNum": 4, "userId": "7"})");
  post.part("data").set("commentList",
                        Value::list({comment("a", R"({"owner": "7"})").set("childs", replies({"b", "c"})),
                                     comment("d", R"({"owner": "7"})")}));
  phone.http.on(Nearby, post);
  open();
  const HostView* const first = phone.find("says a");
  const auto remove = [this](const Rect& words) {
    // Finds the spot from the comment's own words, 75 from their left edge and 12 below them, so
    // that it is the first comment that goes and not another one.
    phone.tap({words.x + 75, words.bottom() + 12});
    phone.advance(0.3);
  };
  remove(first->frameInWindow());
  EXPECT_EQ(lastPosted(Status)["total"].num(), 1);
  EXPECT_EQ(lastPosted(Status)["count"].num(), -3);
  EXPECT_THAT(says(), ElementsAre("d"));
  tap("删除");
  EXPECT_EQ(lastPosted(Status)["total"].num(), 0);
  // With the last comment gone the placeholder appears, but the heading above the comments stays.
  EXPECT_TRUE(phone.shows("暂无评论"));
  EXPECT_TRUE(phone.shows("精选评论"));
}

// The 12.3 seconds of the post are shown rounded up, as 13. Once the voice plays, the label
// follows the player and not the post: half a second into a voice of one second it reads 0.
TEST_P(NearbyTest, playsTheVoice) {
  phone.http.on(Nearby, detail(R"({"feedTypeEnum": "AUDIO", "audioFeedVo": {"guid": "voice", "duration": 12.3}})"));
  open(R"({"playAudio": 1})");
  EXPECT_TRUE(phone.shows("13\""));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("0\"")) << "the phone's voices last a second";
  tap("0\"");
  EXPECT_EQ(area(), 4);
  // Three seconds would be enough for the voice to end and the label to return to 13, so its
  // absence proves the pause.
  phone.advance(3);
  EXPECT_FALSE(phone.shows("13\"")) << "paused";
  news(Close);
  EXPECT_TRUE(phone.shows("13\""));
  // The comparison with a bool asks for exactly one call on iOS and none on Android.
  EXPECT_EQ(phone.count("nimbus.claimAudio"), GetParam() == Os::iOS);
}

TEST_P(NearbyTest, isTheOnlyVoice) {
  phone.http.on(Nearby, detail(R"({"feedTypeEnum": "AUDIO", "audioFeedVo": {"guid": "voice", "duration": 12.3}})"));
  open(R"({"playAudio": 1})");
  phone.advance(0.5);
  ASSERT_TRUE(phone.shows("0\""));
  const auto isOtherHeard = [this] { return phone.host.nimbus.currentAudio()["isPlaying"].flag(); };
  // Another post's voice silences the page, which shows its full length again; tapping that label
  // then silences the other voice in turn.
  phone.host.nimbus.playAudio(Value::map({{"audioUrl", "other.mp3"}, {"feedId", "2"}}));
  phone.turn();
  EXPECT_TRUE(phone.shows("13\"")) << "silent";
  ASSERT_TRUE(isOtherHeard());
  phone.tap("13\"");
  phone.turn();
  EXPECT_FALSE(isOtherHeard());
}

TEST_P(NearbyTest, playsOnForAHastyFinger) {
  phone.http.on(Nearby, detail(R"({"feedTypeEnum": "AUDIO", "audioFeedVo": {"guid": "voice", "duration": 12.3}})"));
  // Opened on the phone itself, so that the tap comes just 0.2 seconds after the page. A tap that
  // paused the voice would keep 13 from coming back, as in playsTheVoice.
  phone.open("FeedNearbyDetailView.vela", Value::map({{"feedid", "1"}, {"playAudio", 1}}));
  phone.advance(0.2);
  phone.tap("13\"");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("13\"")) << "the phone's voices last a second, unless they are paused";
}

// A refusal with 500 keeps the page and its button for another try. One with 501 means that the
// post is gone: the page posts the deletion with the post's id and closes itself.
TEST_P(NearbyTest, triesAgainUnlessThePostIsGone) {
  phone.http.on(Nearby, refusal(500));
  open();
  tap("重新加载");
  EXPECT_EQ(phone.http.count(Nearby), 2);
  phone.http.on(Nearby, refusal(501));
  tap("重新加载");
  EXPECT_EQ(lastPosted(Deleted)["feedid"].text(), "1");
  phone.advance(0.5);
  EXPECT_TRUE(phone.host.navigator.pages().empty());
}

}  // namespace
}  // namespace kx::nimbus
