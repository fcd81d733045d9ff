/*
 * Runs whole pages on a simulated phone against the local service, to see where a task's button
 * leads, what the back key uncovers and when posts keep silent. Every test serves the phone and
 * adds all pages before it opens one, and lets time pass by advance() so that pages can load and
 * settle. The results are read from the window on top, the number of pages and the state of the
 * Nimbus bridge.
 */
#include "app/nimbus/addFeedHome.h"

#include <gtest/gtest.h>

#include "app/openings.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

// Opens the task page above whatever is there, and returns the script of the window that is on top
// once the button has been tapped.
std::string takeTask(TestHost& phone) {
  phone.open("ProfileMeteorTaskPage.vela");
  phone.advance(2);
  // The tap goes by place, level with the lower edge of the task's title, so a new layout of the
  // row can make it miss.
  phone.tap({320, phone.find("发一条电波")->frameInWindow().bottom()});
  phone.advance(1);
  return phone.window().scriptUrl();
}

// The first time the task page and a new feed make two pages. Then the profile and the task page
// come on top of these, and the way home takes both away again, which leaves two.
TEST(FeedHome, isWhereATaskLeads) {
  TestHost phone;
  const auto service = service::serve(phone);
  addAllPages(phone);
  EXPECT_EQ(takeTask(phone), "NimbusFeedMsgPage.vela") << "a new one";
  EXPECT_EQ(phone.host.navigator.pages().size(), 2u);
  phone.open("NimbusProfilePage.vela");
  EXPECT_EQ(takeTask(phone), "NimbusFeedMsgPage.vela") << "the one that was open";
  EXPECT_EQ(phone.host.navigator.pages().size(), 2u);
}

// The feed already lies below the room or show when the task is taken. What goes on has to survive
// the way to the feed and lie right beneath it; what does not is gone, and the back key uncovers
// "home".
TEST(FeedHome, liesAboveWhatGoesOn) {
  constexpr std::string_view Room = "KXWolfMain.vela";
  const struct {
    std::string_view what, script, params;
    bool goesOn;
  } cases[] = {
      {"the show that he hosts", "goto_nimbus_create_room", "", true},
      {"a show that he hears", "goto_nimbus_radio_room", R"({"roomId": "fm1001"})", false},
      {"his room", Room, R"({"roomid": "1001"})", true},
      {"a hut", Room, R"({"entry": "loveSmallRoom", "roomid": "1013", "parentRoomId": "1012"})", true},
      {"a room that asks for its password", Room, R"({"roomid": "1003"})", false},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.what);
    TestHost phone;
    const auto service = service::serve(phone);
    addAllPages(phone);
    phone.open("home");
    phone.open("NimbusFeedMsgPage.vela");
    Value params = parseJson(each.params);
    // Empty params mark the show that he hosts: it has to exist at the service first, and the page
    // gets the answer's data as dataJson.
    if (each.params.empty()) {
      const Value show = service->answer("v4/nimbus/radio/room/create", Value::map({{"title", "Late"}}));
      params = Value::map({{"dataJson", show["data"]}});
    }
    phone.open(each.script, params);
    phone.advance(3);
    EXPECT_EQ(takeTask(phone), "NimbusFeedMsgPage.vela");
    phone.back();
    phone.advance(1);
    EXPECT_EQ(phone.window().scriptUrl(), each.goesOn ? each.script : "home") << "the back key leads there";
  }
}

TEST(FeedHome, tellsOnceThatWorriesCanBeTold) {
  TestHost phone;
  const auto service = service::serve(phone);
  addAllPages(phone);
  for (const bool isFirst : {true, false}) {
    phone.open("NimbusFeedMsgPage.vela");
    phone.advance(1);
    EXPECT_EQ(phone.shows("有烦恼就向陌生人求助吧"), isFirst);
    phone.advance(3);
  }
}

// The voice has to play before the page opens, or the silence afterwards would prove nothing. The
// second round starts it anew, above the room of the first.
TEST(FeedHome, isSilentInRoomsAndLiveStreams) {
  TestHost phone;
  const auto service = service::serve(phone);
  addAllPages(phone);
  for (const auto& [page, params] : {std::pair{"KXWolfMain.vela", Value::map({{"roomid", "1001"}})},
                                     {"goto_live_room", Value::map({{"kanuid", "3000"}})}}) {
    phone.host.nimbus.playAudio(Value::map({{"audioUrl", "voice.mp3"}, {"feedId", "1"}}));
    ASSERT_TRUE(phone.host.nimbus.currentAudio()["isPlaying"].flag());
    phone.open(page, params);
    phone.advance(3);
    EXPECT_FALSE(phone.host.nimbus.currentAudio()["isPlaying"].flag()) << page;
  }
}

TEST(FeedHome, letsNoPostBeginByItselfOverARoom) {
  TestHost phone;
  const auto service = service::serve(phone);
  addAllPages(phone);
  const auto isTaken = [&phone] { return phone.host.nimbus.businessConflict(); };
  EXPECT_FALSE(isTaken());
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}, {"enter_type", 3}}));
  phone.advance(3);
  EXPECT_TRUE(isTaken());
  phone.back();
  phone.advance(3);
  ASSERT_TRUE(phone.host.wolf.hasFloat());
  EXPECT_TRUE(isTaken()) << "in the small window";
  phone.host.wolf.hideFloat();
  EXPECT_FALSE(isTaken());
  // The room and its small window are gone by now, so of the three things that businessConflict
  // asks, this one alone can make it true.
  phone.host.wolf.mediaBusy = [](bool) { return true; };
  EXPECT_TRUE(isTaken()) << "during a call";
}

}  // namespace
}  // namespace kx
