#include "app/nimbus/addFeedHome.h"

#include <gtest/gtest.h>

#include "app/openings.h"
#include "local_service/attach.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

TEST(FeedHome, isWhereATaskLeads) {
  TestHost phone;
  const auto service = service::serve(phone);
  addAllPages(phone);
  const auto takeTask = [&phone] {
    phone.open("ProfileMeteorTaskPage.vela");
    phone.advance(2);
    phone.tap({320, phone.find("发一条电波")->frameInWindow().bottom()});
    phone.advance(1);
    return phone.window().scriptUrl();
  };
  EXPECT_EQ(takeTask(), "NimbusFeedMsgPage.vela") << "a new one";
  EXPECT_EQ(phone.host.navigator.pages().size(), 2u);
  phone.open("NimbusProfilePage.vela");
  EXPECT_EQ(takeTask(), "NimbusFeedMsgPage.vela") << "the one that was open";
  EXPECT_EQ(phone.host.navigator.pages().size(), 2u);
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
  phone.host.wolf.mediaBusy = [](bool) { return true; };
  EXPECT_TRUE(isTaken()) << "during a call";
}

}  // namespace
}  // namespace kx
