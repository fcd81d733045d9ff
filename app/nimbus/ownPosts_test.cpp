/*
 * Follows what a user writes himself through the feed, worries and answers, his profile and the
 * meteor tasks. The tests change something on one page and then look at another that was open
 * beneath it, which has to be right without being opened anew. Requests made straight to the
 * service set the scene or stand for what happened earlier; the rest goes through taps and typing.
 * The tests of midnight shift the phone's time zone, not its clock.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "app/openings.h"
#include "local_service/attach.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/HostEditText.h"
#include "platform/views/TextTarget.h"

namespace kx {
namespace {

// The phone is declared first, because the service is built on it and the photo's path comes from
// its files. The constructor's body runs after all three.
class OwnPosts : public testing::Test {
 protected:
  OwnPosts() {
    addAllPages(phone);
    service::attachHall(*service, phone.host);
  }
  TestHost phone;
  const std::shared_ptr<service::GameService> service = service::serve(phone);
  const std::string photo = phone.host.files.root() + "/photo.png";  // what the album gives
};

TEST_F(OwnPosts, standInTheFeedWithTheirPhoto) {
  // The feed is opened before the post is written, so it has to take in the new post while it lies
  // beneath the composer.
  phone.open("NimbusFeedMsgPage.vela");
  phone.advance(2);
  phone.open("NimbusPublishWave.vela");
  phone.advance(1);
  phone.type("窗外的云");
  phone.tapPicture("nimbus_photo");
  phone.advance(1);
  phone.tap("发送");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("窗外的云"));
  EXPECT_TRUE(phone.findPicture(photo));
  phone.open("ProfileMeteorTaskPage.vela");
  phone.advance(2);
  EXPECT_TRUE(phone.shows("108")) << "88, and 20 for the first post";
}

// He has given all that he had, and does the task that the card names.
TEST_F(OwnPosts, bringMeteorsThatCanBeGivenAtOnce) {
  const Value all = Value::map({{"feedid", "1002"}, {"star_count", 1000}});
  // Goes past the phone's own requests, so it is not among those counted at the end.
  service->answer("v4/nimbus/star/reward", all);
  phone.open("NimbusFeedMsgPage.vela");
  phone.advance(2);
  const auto give = [this] {
    phone.tapPicture("nimbus_meteor");
    phone.advance(2);
  };
  give();
  ASSERT_TRUE(phone.shows("你的流星不足"));
  phone.back();
  phone.open("NimbusPublishWave.vela");
  phone.advance(1);
  phone.type("窗外的云");
  phone.tap("发送");
  phone.advance(3);
  give();
  EXPECT_FALSE(phone.shows("你的流星不足"));
  // Only the second gift was sent. The first stopped at the phone, which knew that there was
  // nothing left to give.
  EXPECT_EQ(phone.http.count("v4/nimbus/star/reward"), 1);
}

TEST_F(OwnPosts, leaveTheFeedWhenTheyAreHiddenOrDeleted) {
  phone.open("NimbusFeedMsgPage.vela");
  phone.advance(2);
  // Each round writes the post anew, since the round before has taken it away.
  for (const char* const way : {"仅自己可见", "删除"}) {
    phone.open("NimbusPublishWave.vela");
    phone.advance(1);
    phone.type("窗外的云");
    phone.tap("发送");
    phone.advance(3);
    ASSERT_TRUE(phone.shows("窗外的云"));
    phone.tap("窗外的云");
    phone.advance(1);
    phone.tapPicture("more_gray");
    phone.advance(1);
    phone.tap(way);
    phone.advance(1);
    // The post's page may have closed by itself after the wish was carried out. Another step back
    // would then leave the feed, which the test still needs.
    if (phone.host.navigator.pages().size() > 1) phone.back();
    phone.advance(1);
    ASSERT_EQ(phone.host.navigator.pages().size(), 1u);
    EXPECT_FALSE(phone.shows("窗外的云")) << way;
  }
}

TEST_F(OwnPosts, leaveTheWorryThatTheyAnswered) {
  const Value worry = Value::map({{"feedId", "9003"}});
  for (const char* const way : {"仅自己可见", "删除"}) {
    const Value answer = Value::map({{"refFeedId", "9003"}, {"feedid", "9003"}, {"content", "我也睡不着"}});
    // The answer is sent before the worry opens, so that its page begins with one reply.
    service->answer("v4/nimbus/feed/helpSend", answer);
    phone.open("NimbusHelpDetailPage.vela", worry);
    phone.advance(2);
    ASSERT_TRUE(phone.shows("全部回复 (1)") && phone.shows("我也睡不着"));
    phone.tap("我也睡不着");
    phone.advance(1);
    phone.tapPicture("more_gray");
    phone.advance(1);
    phone.tap(way);
    phone.advance(1);
    // Goes back only if the worry isn't on top already, told by its title.
    if (!phone.shows("求助详情")) phone.back();
    phone.advance(1);
    EXPECT_TRUE(phone.shows("全部回复 (0)")) << way;
    EXPECT_FALSE(phone.shows("我也睡不着")) << way;
    // The open page could merely have dropped the row. A second one has to come without the answer
    // as well.
    phone.open("NimbusHelpDetailPage.vela", worry);
    phone.advance(2);
    EXPECT_FALSE(phone.shows("我也睡不着")) << way;
  }
}

TEST_F(OwnPosts, leaveTheirAnswersInSightWhenTheyAreHidden) {
  constexpr std::string_view Worry = "好朋友借了钱一直没提，我该怎么开口？";  // whose answer stands in the feed
  phone.open("NimbusFeedMsgPage.vela");
  phone.advance(2);
  // Scrolls until the worry is in the feed, 15 drags at most; the assertion below tells when that
  // was not enough.
  for (int more = 0; more < 15 && !phone.shows(Worry); ++more) {
    phone.drag({180, 600}, {180, 300}, 0.3);
    phone.advance(1);
  }
  ASSERT_TRUE(phone.shows(Worry));
  phone.open("NimbusHelpDetailPage.vela", Value::map({{"feedId", "731"}}));
  phone.advance(2);
  // The answer is unpinned first and hidden after that, both through the same menu. The feed
  // beneath has to keep the worry through both.
  for (const char* const wish : {"取消置顶", "仅自己可见"}) {
    phone.tapPicture("more_gray");
    phone.advance(1);
    phone.tap(wish);
    phone.advance(2);
  }
  phone.back();
  phone.advance(1);
  ASSERT_EQ(phone.host.navigator.pages().size(), 1u);
  EXPECT_TRUE(phone.shows(Worry));
}

TEST_F(OwnPosts, tellTheirWorryWhoLikesThem) {
  service->answer("v4/nimbus/feed/helpSend", Value::map({{"refFeedId", "9003"}, {"content", "我也睡不着"}}));
  phone.open("NimbusHelpDetailPage.vela", Value::map({{"feedId", "9003"}}));
  phone.advance(2);
  phone.tap("我也睡不着");
  phone.advance(1);
  phone.tapPicture("nimbus_like");
  phone.advance(1);
  // The answer's page has the field for a comment; the keyboard has to be up before type() and the
  // Return key, which sends it.
  phone.find<HostEditText>()->showKeyboard();
  phone.advance(0.5);
  phone.type("我也是");
  phone.window().typing()->press(EditKey::Return);
  phone.advance(2);
  phone.back();
  phone.advance(1);
  // The worry's page was open all the time, so like and comment have to reach its row from the
  // page above.
  EXPECT_TRUE(phone.shows("1赞同 · 1评论"));
}

TEST_F(OwnPosts, lieOnABackgroundThatChangesAtOnce) {
  phone.open("NimbusProfilePage.vela", Value::map({{"userId", phone.host.user.id}}));
  phone.advance(2);
  // Without this, a photo that was there from the start would pass for the new background.
  EXPECT_FALSE(phone.findPicture(photo));
  phone.tapPicture("nimbus_background");
  phone.advance(2);
  EXPECT_TRUE(phone.findPicture(photo));
}

TEST(MeteorTasks, areNewAfterMidnight) {
  TestHost phone;
  // The offset makes the local day 86,340 seconds old. At 10:00 UTC, for example, 36,000 seconds
  // have passed, the offset is 50,340, and the sum is 23:59. Late in the UTC day it turns
  // negative, by 59 seconds at most.
  phone.host.system.secondsEastOfUtc = 86'340 - int(std::int64_t(phone.host.unixTime()) % 86'400);  // it is 23:59
  const auto service = service::serve(phone);
  addAllPages(phone);
  service->answer("v4/nimbus/feed/send", Value::map({{"content", "窗外的云"}}));
  phone.open("ProfileMeteorTaskPage.vela");
  phone.advance(2);
  // Counts the tasks whose reward is still to be had.
  const auto open = [&phone] { return std::ranges::count(phone.texts(), "待获得"); };
  EXPECT_TRUE(phone.shows("108"));
  EXPECT_EQ(open(), 3);
  // Together with the 2 seconds above this passes midnight, which was 60 seconds off. The drag
  // downwards then pulls at the top of the page.
  phone.advance(60);
  phone.drag({187, 200}, {187, 500});
  phone.advance(3);
  EXPECT_TRUE(phone.shows("118")) << "10 for coming on the eighth day in a row";
  EXPECT_EQ(open(), 4);
}

// He has given all that he had, and reads on after midnight.
TEST(MeteorTasks, payForTheNewDayWhatCanBeGivenAtOnce) {
  TestHost phone;
  // Same reckoning as above, with 86,398 for 23:59:58.
  phone.host.system.secondsEastOfUtc = 86'398 - int(std::int64_t(phone.host.unixTime()) % 86'400);  // 2 s before it
  const auto service = service::serve(phone);
  service::attachHall(*service, phone.host);
  addAllPages(phone);
  service->answer("v4/nimbus/star/reward", Value::map({{"feedid", "1002"}, {"star_count", 1000}}));
  phone.open("NimbusFeedMsgPage.vela");
  // Three seconds carry the open feed over midnight, so it has to learn of the new day without
  // being opened again.
  phone.advance(3);
  for (const char* const button : {"nimbus_like", "nimbus_meteor"}) {
    phone.tapPicture(button);
    phone.advance(1);
  }
  EXPECT_FALSE(phone.shows("你的流星不足"));
  // The gift that emptied his purse went straight to the service, so the one counted here is the
  // tap's, which was let through.
  EXPECT_EQ(phone.http.count("v4/nimbus/star/reward"), 1);
}

}  // namespace
}  // namespace kx
