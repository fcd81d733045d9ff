/*
 * Plays the hut through its presenter on a simulated phone: JSON goes in as sync, push or ping
 * answer, and the tests read what the phone shows. The Hut fixture logs pictures in `videos`, a
 * uid for one put up and the uid with a minus for one taken down, so their order can be checked
 * too. Two plain tests before it cover the heart's level and the clock's text.
 */
#include "foundation/events/EventBus.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/modes/ModeFixture.h"
#include "game_room/modes/love_hut/KXWolfRoomModeLMXWPresenter.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Between empty and full the expected level is one more than the whole eighths reached: 7 of 8
// gives 8, and 99 of 100 is 7.92 eighths and gives 8 as well. Nothing or less is 0; a full heart
// is 9, as is 12 with a threshold of 0.
TEST(LoveHut, fillsTheHeartInEightSteps) {
  for (const auto& [value, threshold, level] :
       {std::tuple{0, 100, 0}, {-5, 100, 0}, {1, 8, 2}, {1, 100, 1}, {7, 8, 8}, {99, 100, 8}, {8, 8, 9}, {12, 0, 9}}) {
    EXPECT_EQ(heartLevel(value, threshold), level) << value << "/" << threshold;
  }
}

// Minutes do not turn into hours: 6000 seconds are 100 minutes.
TEST(LoveHut, countsMinutesWithoutEnd) {
  EXPECT_EQ(stayText({}), "00:00");
  EXPECT_EQ(stayText(3599), "59:59");
  EXPECT_EQ(stayText(6000), "100:00");
}

// The own user 7 sits on the left, 8 on the right.
class Hut : public ModeFixture {
 protected:
  Hut()
      : ModeFixture(
            GameType::FLWR_SMALL_ROOM,
            [](const ModeServices& services) { return std::make_unique<KXWolfRoomModeLMXWPresenter>(services); }),
        hut(static_cast<KXWolfRoomModeLMXWPresenter&>(*mode)) {
    services.showVideoView = [this](std::int64_t uid, HostView&, double) { videos.push_back(std::to_string(uid)); };
    services.hideVideoView = [this](std::int64_t uid) { videos.push_back("-" + std::to_string(uid)); };
    // Swallowed, so that `videos` holds nothing but pictures coming and going.
    services.videoEncodingBitRate = [](int, int, int) {};
  }
  // `other` is spliced into the object of guest 8 alone, so it has to begin with a comma. One
  // kanuid is a number and the other a string, as both forms must be understood.
  void moveIn(std::string_view other = "") {
    sync(R"({"duration_second": 65, "player_info": [
      {"kanuid": 7, "uid": 17, "name": "小满", "sex": "F", "avatar": "a", "intimate_value": 30, "intimate_threshold": 100},
      {"kanuid": "8", "uid": 18, "name": "一只会唱歌的鱼", "sex": "M", "avatar": "b")" +
         std::string(other) + "}]}");
  }
  void push(std::string_view json) {
    hut.receivePushEventIMData(5001, parseJson(json));
    phone.turn();
  }
  void pong(std::string_view json) {
    hut.dealPoModeWithGame(parseJson(json));
    phone.turn();
  }

  KXWolfRoomModeLMXWPresenter& hut;
  std::vector<std::string> videos;
};

TEST_F(Hut, showsTheCoupleItsHeartAndItsTime) {
  EXPECT_TRUE(phone.shows("0/0"));
  moveIn();
  EXPECT_TRUE(phone.shows("一只会唱歌"));
  // The seat cuts the name after five characters.
  EXPECT_FALSE(phone.shows("一只会唱歌的鱼"));
  EXPECT_TRUE(phone.shows("30/100"));
  EXPECT_TRUE(phone.shows("01:05"));
  EXPECT_EQ(hut.player(1) + hut.player(2), "78");
  phone.advance(2);
  EXPECT_TRUE(phone.shows("01:07"));
  pong(R"({"durationSecond": "600"})");
  // The corrected time is not drawn at once but with the next tick, which makes 600 into 601
  // seconds, or 10:01.
  EXPECT_TRUE(phone.shows("01:07"));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("10:01"));
  // An empty list clears both seats, and without a duration the clock goes back to zero.
  hut.setupGameUserData({.roomInfo = parseJson(R"({"player_info": []})")});
  phone.turn();
  EXPECT_FALSE(phone.shows("小满"));
  EXPECT_TRUE(phone.shows("00:00"));
}

TEST_F(Hut, celebratesAFullHeartOnce) {
  moveIn();
  push(R"({"cid": "other", "play": 1, "currentIntimateValue": 50, "thresholdIntimateValue": 100})");
  // The room is right but the threshold is missing, so the value of 60 is not taken either.
  push(R"({"cid": 100, "currentIntimateValue": 60})");
  EXPECT_TRUE(phone.shows("30/100"));
  push(R"({"cid": 100, "play": 1, "currentIntimateValue": "100", "thresholdIntimateValue": 100})");
  EXPECT_TRUE(phone.shows("亲密爱人"));
  EXPECT_EQ(services.beforeGameContainerView->children().size(), 1u);
  // The first celebration still runs: no second effect is added, yet the heart takes the new
  // numbers.
  push(R"({"cid": "100", "play": 1, "currentIntimateValue": 120, "thresholdIntimateValue": 500})");
  EXPECT_EQ(services.beforeGameContainerView->children().size(), 1u);
  EXPECT_TRUE(phone.shows("120/500"));
  phone.advance(20);
  EXPECT_THAT(services.beforeGameContainerView->children(), IsEmpty());
}

TEST_F(Hut, celebratesFromEdgeToEdgeOnAWidePhone) {
  phone.unfold({800, 1000});
  moveIn();
  // Without any values, "play" alone must be enough.
  push(R"({"cid": 100, "play": 1})");
  EXPECT_THAT(phone.painting(), testing::HasSubstr("fill 0,0 800x1000 down (255,43,48"));
}

TEST_F(Hut, waitsForAGuestUntilHeIsHeard) {
  moveIn(R"(, "user_status": 3)");
  EXPECT_TRUE(phone.shows("待入座"));
  // Neither a volume of 0 nor the voice of 99, who has no seat, lets guest 8 in.
  hut.displayVoiceEffect({{18, 0}, {99, 50}});
  EXPECT_TRUE(phone.shows("待入座"));
  hut.displayVoiceEffect({{18, 35}});
  phone.turn();
  EXPECT_FALSE(phone.shows("待入座"));
}

TEST_F(Hut, silencesNobodyWhomAReportDoesNotName) {
  moveIn();
  const auto speaking = [this] {
    phone.turn();
    // Three bars are painted for each voice, so six of them mean two speakers.
    return count("round 1.5") / 3;  // bars of a voice
  };
  hut.displayVoiceEffect({{17, 30}, {18, 30}});
  EXPECT_EQ(speaking(), 2);
  hut.displayVoiceEffect({{17, 30}});
  EXPECT_EQ(speaking(), 2);
  // Here 18 is named with 0 and falls silent, while 17, who is not named, keeps his bars.
  hut.displayVoiceEffect({{18, 0}});
  EXPECT_EQ(speaking(), 1);
}

TEST_F(Hut, countsDownWhenSomebodyHasLeft) {
  moveIn();
  hut.exitRoom(parseJson(R"({"kanuid": 8})"));
  phone.turn();
  EXPECT_TRUE(phone.shows("小屋29s后解散"));
  EXPECT_EQ(count("后解散"), 1) << "the other stays as he is";
  phone.advance(5);
  hut.exitRoom(parseJson(R"({"kanuid": 7})"));
  phone.turn();
  // 29 less the 5 seconds gone by: the second to leave shares the countdown and now shows it too.
  EXPECT_EQ(count("小屋24s后解散"), 2);
  // Guest 8 was marked as gone before, and still the server's 3 seconds replace the 24.
  pong(R"({"status": 4, "remainingTimeSecond": 3, "leaveSeatUsers": ["8"]})");
  EXPECT_EQ(count("小屋3s后解散"), 2);
  hut.enterRoom(parseJson(R"({"kanuid": "7"})"));
  // Longer than the 3 seconds left, to see the count end at 0. Only the seat of 8 shows it, since
  // 7 is back.
  phone.advance(10);
  EXPECT_EQ(count("小屋0s后解散"), 1);
}

TEST_F(Hut, showsTheOthersCameraWhenTheChannelHasIt) {
  moveIn(R"(, "user_status": 3, "video_state": 1)");
  // The server calls the camera open, but the channel has no picture yet, so nothing is put up.
  hut.refreshUserVideoStatus("8", 1, false);
  EXPECT_THAT(videos, IsEmpty());
  hut.onVideoChannelAdded(18);
  hut.onVideoMute(false, 18);
  hut.refreshUserVideoStatus("8", 1, false);
  EXPECT_THAT(videos, ElementsAre("18")) << "whichever news comes first";
  EXPECT_FALSE(phone.shows("待入座"));
  hut.onVideoChannelAdded(18);
  EXPECT_THAT(videos, ElementsAre("18", "18")) << "told anew, it lies anew";
  hut.onVideoMute(true, 18);
  hut.refreshUserVideoStatus("7", 1, false);
  EXPECT_THAT(videos, ElementsAre("18", "18", "-18")) << "the own camera is closed";
}

TEST_F(Hut, showsTheOwnCameraUntilTheServerClosesIt) {
  sync(R"({"player_info": [{"kanuid": 7, "uid": 17, "name": "小满", "user_status": 3}]})");
  EXPECT_TRUE(phone.shows("待入座"));
  // Stays true to the end of the test, so the picture has to go by the server's word alone.
  services.room.store().media.cameraOpen = [] { return true; };
  hut.refreshUserVideoStatus("7", 1, false);
  phone.turn();
  EXPECT_FALSE(phone.shows("待入座")) << "who films is here";
  hut.refreshUserVideoStatus("7", 2, false);
  EXPECT_THAT(videos, ElementsAre("17", "-17")) << "the phone's own camera closes a moment later";
}

TEST_F(Hut, opensTheCardOfWhomOneTaps) {
  moveIn();
  phone.tap(Point{273, 200});
  // In the same second as the tap before, so it opens no card; two seconds later the same tap
  // does.
  phone.tap(Point{100, 200});
  EXPECT_THAT(take(), ElementsAre(testing::StartsWith("card 8")));
  phone.advance(2);
  phone.tap(Point{100, 200});
  EXPECT_THAT(take(), ElementsAre(testing::StartsWith("card 7")));
}

TEST_F(Hut, putsBadgesBesideTheSeats) {
  moveIn();
  const auto targets = hut.getAllPositionGiftInfo();
  ASSERT_EQ(targets.size(), 2u);
  EXPECT_EQ(targets[0].type, 2);
  // The middle of the left seat is at 100.5, and the badge stands 53 to the left of it.
  EXPECT_NEAR(targets[0].point.x, 100.5 - 53, 0.1);
  hut.showSeatAllMicGiftView("8", {.giftNumType = 2, .num = 1, .gift_icon_url = "rose"});
  phone.turn();
  EXPECT_TRUE(phone.findPicture("rose"));
  phone.advance(2.1);
  EXPECT_FALSE(phone.findPicture("rose"));
}

}  // namespace
}  // namespace kx::room
