/*
 * Drives feeds on a simulated phone and checks when the wave and the card of a person appear, or
 * hold back. Time moves only as the tests let it, so their waits are chosen around the 12 and 40
 * seconds of addEncounters.cpp: just short of them, or well past. Where the reader is busy, a test
 * first lets the moment pass unseen, then ends the activity and expects the delayed arrival.
 */
#include "app/nimbus/addEncounters.h"

#include <gmock/gmock.h>

#include "app/openings.h"
#include "local_service/attach.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

class EncountersTest : public testing::Test {
 protected:
  // Members are made before this body runs, so the service is already attached when the pages are
  // added.
  EncountersTest() { addAllPages(phone); }
  void open(std::string_view feed, double stay) {
    phone.open(feed);
    phone.advance(stay);
  }
  // Leaves the field for the reason open, so that a test can type at once.
  void voteAndSayWhy() {
    open("NimbusFeedMsgPage.vela", 2);
    while (!phone.shows("1284人参与")) phone.drag({187, 600}, {187, 400}, 1);
    phone.advance(2);
    phone.tap("煮一碗面");
    phone.advance(1);
    phone.tap("说说你投票的理由");
    phone.advance(1);
  }
  TestHost phone;
  // Has to stay below phone, which serve() needs already made.
  std::shared_ptr<service::GameService> service = service::serve(phone);
};

TEST_F(EncountersTest, aWaveDriftsToTheReaderOnceADay) {
  constexpr std::string_view Wave = "收到1条专属电波";
  // 10 seconds fall short of the 12; the next 5 go past them.
  open("NimbusFeedMsgPage.vela", 10);
  EXPECT_FALSE(phone.shows(Wave));
  phone.advance(5);
  ASSERT_TRUE(phone.shows(Wave));
  phone.type("晚安");
  phone.advance(0.3);
  phone.tap("发送");
  phone.advance(1);
  EXPECT_FALSE(phone.shows(Wave));
  EXPECT_EQ(phone.http.last("v4/nimbus/drift/reply").params["source"].text(), "feed");
  // 15 seconds are enough for a wave, so only the earlier one can keep it away.
  open("NimbusFeedMsgPage.vela", 15);
  EXPECT_FALSE(phone.shows(Wave)) << "today's has been here";
}

TEST_F(EncountersTest, theWaveWaitsForWhoeverLooksAtHotTopics) {
  constexpr std::string_view Wave = "收到1条专属电波";
  phone.open("NimbusFeedPage.vela", Value::map({{"source", "feed"}}));
  phone.advance(5);
  // 20 seconds would be enough on a feed. Coming back starts the count anew: nothing after 5
  // seconds, the wave by 15.
  open("NimbusHotListView.vela", 20);
  phone.back();
  phone.advance(5);
  EXPECT_FALSE(phone.shows(Wave)) << "it came out of sight";
  phone.advance(10);
  EXPECT_TRUE(phone.shows(Wave));
}

TEST_F(EncountersTest, theWaveWaitsForWhoeverWrites) {
  constexpr std::string_view Wave = "收到1条专属电波";
  voteAndSayWhy();
  phone.type("胃比心诚实");
  // The 12 seconds run out while the text is unsent; the wave is held back, not lost, and shows
  // after sending.
  phone.advance(20);
  EXPECT_FALSE(phone.shows(Wave));
  phone.tap("发送");
  phone.advance(5);
  EXPECT_EQ(phone.http.last("v4/nimbus/comment/add").params["content"].text().find("诚实") != std::string::npos, true);
  EXPECT_TRUE(phone.shows(Wave));
}

// The phone's app may not wait, and the service takes its time: somebody may have begun to write meanwhile.
TEST_F(EncountersTest, nobodyIsDisturbedByWhatComesLate) {
  const struct {
    const char *news, *shown;
  } cases[] = {{"NIMBUS_SHOW_GRAVITY_NOTI", "收到1条专属电波"}, {"event_pair_notice", "程小舟也爱听人说话"}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.news);
    phone.open("NimbusFeedPage.vela", Value::map({{"source", "feed"}}));
    phone.advance(2);
    // The answer takes 2 seconds and typing starts after 1, so it lands in the middle of the
    // writing.
    phone.http.delay = 2;
    phone.host.events.post(each.news);
    phone.host.events.post("NIMBUS_VOTE_COMMEND_SHOW_KEYBOARD",
                           eventMessage(Value::map({{"feedId", "1002"}, {"commentNum", 3}})));
    phone.advance(1);
    phone.type("胃比");
    phone.advance(5);
    EXPECT_FALSE(phone.shows(each.shown));
    // The sent text must hold both typed parts, which shows that the late answer left the draft
    // alone.
    phone.type("心诚实");
    phone.tap("发送");
    phone.advance(8);
    EXPECT_EQ(phone.http.last("v4/nimbus/comment/add").params["content"].text().find("胃比心诚实") != std::string::npos,
              true);
    EXPECT_TRUE(phone.shows(each.shown));
    // Both cases use the same phone, so the delay must not reach the next one's opening.
    phone.http.delay = 0;
  }
}

TEST_F(EncountersTest, theWaveWaitsForWhoeverScrollsOrListens) {
  constexpr std::string_view Wave = "收到1条专属电波";
  phone.host.makeAudioPlayer = nullptr;  // a voice that doesn't end by itself
  open("NimbusFeedMsgPage.vela", 5);
  // The pauses alone add 10 seconds to the first 5, which passes 12, yet no single rest is longer
  // than half a second.
  for (int i = 0; i < 20; ++i) {  // to and fro
    phone.drag({187, i % 2 ? 400. : 600.}, {187, i % 2 ? 600. : 400.}, 0.3);
    phone.advance(0.5);
    ASSERT_FALSE(phone.shows(Wave)) << i;
  }
  // The bound lets a missing voice fail the test instead of scrolling forever.
  for (int i = 0; i < 40 && !phone.shows("18\""); ++i) phone.drag({187, 600}, {187, 400}, 2);
  phone.advance(0.3);
  phone.tap("18\"");
  ASSERT_EQ(phone.count("nimbus.playAudio"), 1);
  phone.advance(5);
  EXPECT_FALSE(phone.shows(Wave));
  phone.host.nimbus.quitPlay();
  phone.advance(4);
  EXPECT_TRUE(phone.shows(Wave));
}

TEST_F(EncountersTest, theWaveWaitsForWhoeverGivesMeteors) {
  // Starts a second before the wave is due, so that the long press spans that moment.
  open("NimbusFeedMsgPage.vela", 11);
  phone.press(phone.findPicture("nimbus_meteor")->frameInWindow().center(), 3);
  EXPECT_FALSE(phone.shows("收到1条专属电波"));
  phone.advance(4);
  EXPECT_TRUE(phone.shows("收到1条专属电波"));
}

TEST_F(EncountersTest, whoeverClosesTheCardIsNotLedToTheChat) {
  open("NimbusFeedPage.vela", 50);
  ASSERT_TRUE(phone.shows("程小舟也爱听人说话"));
  // Leaves time to close the card after 1 second, before the answer arrives; the page count then
  // shows that no chat was opened.
  phone.http.delay = 2;
  phone.tap("去聊会儿");
  phone.advance(1);
  phone.tapPicture("close");
  const std::size_t pages = phone.host.navigator.pages().size();
  phone.advance(5);
  EXPECT_EQ(phone.host.navigator.pages().size(), pages);
}

TEST_F(EncountersTest, somebodyFloatsByWhoeverStays) {
  open("NimbusFeedPage.vela", 30);
  phone.open("ProfileMeteorTaskPage.vela");
  // 30 and 15 seconds pass the 40, but the feed is no longer on top when they run out, so nothing
  // is fetched.
  phone.advance(15);
  EXPECT_EQ(phone.http.count("v4/nimbus/match/fetch"), 0) << "another page is in sight";
  phone.back();
  phone.advance(50);
  ASSERT_TRUE(phone.shows("程小舟也爱听人说话"));
  phone.tap("去聊会儿");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("程小舟")) << "the chat";
  EXPECT_EQ(phone.http.count("v4/nimbus/match/receive"), 1);
  phone.back();
  // 45 seconds would do for a first card; after one has been shown, a longer pause is needed.
  phone.advance(45);
  EXPECT_FALSE(phone.shows("聊聊")) << "so soon";
  phone.advance(600);
  open("NimbusFeedPage.vela", 45);
  EXPECT_TRUE(phone.shows("你们都给陌生人回过信"));
}

TEST_F(EncountersTest, theFullFeedShowsTheWaveToWhoeverCameForIt) {
  // "other" goes first: a wave comes once a day, so after "feed" its absence would prove nothing
  // about the source.
  for (const auto& [source, shown] : {std::pair{"other", false}, {"feed", true}}) {
    phone.open("NimbusFeedPage.vela", Value::map({{"source", source}}));
    phone.advance(15);
    EXPECT_EQ(phone.shows("收到1条专属电波"), shown) << source;
  }
}

}  // namespace
}  // namespace kx
