/*
 * Drives the countdown, the media buttons and the instruction sheet on a simulated phone whose
 * time is moved on by hand, and checks what listeners are told and what is drawn. Fingers are
 * placed by point or by picture, so the touch tests also depend on the layout, which turn() or
 * advance() brings up to date beforehand.
 */
#include <gmock/gmock.h>

#include "foundation/widgets/Countdown.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/state/StoreFixture.h"
#include "game_room/core/widgets/KXWolfRoomCircleProgressView.h"
#include "game_room/modes/KXRoomInstructionView.h"
#include "game_room/modes/mediaButtons.h"

namespace kx::room {
namespace {

using testing::ElementsAre;

constexpr MediaButtonImages Images{"frame", "sound_open", "sound_closed", "video_open", "video_closed"};

TEST(Countdown, tellsEachSecondThatIsLeft) {
  TestHost phone;
  PageHost& page = phone.openEmpty();
  KXWolfRoomCircleProgressView& ring = page.window().add<KXWolfRoomCircleProgressView>(56);
  std::vector<int> told;
  Countdown turn(page);
  const auto show = [&](int left) {
    told.push_back(left);
    ring.setProgress(left / 4.);
  };
  turn.start(9, show);
  // The second start replaces the first: 9 is told at once, and then only 3, 2, 1 and 0, although
  // six seconds pass.
  turn.start(3, show);
  phone.advance(1);
  // The ring stands at 2 / 4 here and paints this colour; at 0 the colour must be gone.
  EXPECT_NE(phone.painting().find("(119,255,250)"), std::string::npos);
  phone.advance(5);
  EXPECT_THAT(told, ElementsAre(9, 3, 2, 1, 0));
  EXPECT_FALSE(turn.isRunning());
  EXPECT_EQ(phone.painting().find("(119,255,250)"), std::string::npos);
  // Starting at 0 tells 0 once and nothing more, which makes six numbers in all.
  turn.start(0, show);
  phone.advance(2);
  EXPECT_EQ(told.size(), 6u);
  told.clear();
  turn.start(9, show);
  const auto sleep = [&phone](double seconds) { phone.host.setUnixTime(phone.host.unixTime() + seconds); };
  // After 6 seconds asleep and 1 awake, 9 has become 2, and the numbers between are not made up
  // for. An hour later the count stops at 0, told once, and does not go below.
  sleep(6);
  phone.advance(1);
  sleep(3600);
  phone.advance(2);
  EXPECT_THAT(told, ElementsAre(9, 2, 0)) << "a phone may sleep meanwhile";
}

class ModeViews : public StoreFixture {};

TEST_F(ModeViews, talkWhileHeld) {
  std::vector<bool> heard;
  HostView& row = phone.window().add<HostView>().fill();
  ModelCommonBaseMediaTouchButton& button = row.add<ModelCommonBaseMediaTouchButton>(Images);
  button.listenerSoundClick([&](bool pressed) {
    heard.push_back(pressed);
    // Lets the new picture take effect before it is looked for, still inside the listener.
    phone.turn();
    EXPECT_TRUE(phone.findPicture(pressed ? "sound_closed" : "sound_open"));
  });
  phone.turn();
  phone.press({187, 25}, 1);
  // The finger ends far below the button, yet this adds just one true and one false. The next tap
  // lands left of the button, which starts at 125.5, and adds nothing.
  phone.drag({187, 25}, {187, 300});
  phone.tap({20, 25});
  EXPECT_THAT(heard, ElementsAre(true, false, true, false));
  button.setSoundButtonShow(false);
  phone.tap({187, 25});
  EXPECT_EQ(heard.size(), 4u);
}

TEST_F(ModeViews, switchSoundAndVideo) {
  std::string heard;
  ModelCommonSoundVideoButtons& buttons = phone.window().add<ModelCommonSoundVideoButtons>(room.page(), 667, Images);
  buttons.listenerSoundClick([&] { heard += "s"; }).listenerVideoClick([&] { heard += "v"; });
  const auto centerOf = [this](std::string_view icon) { return phone.findPicture(icon)->frameInWindow().center(); };
  phone.turn();
  // Two buttons of 60 with a gap of 15 take 135 and start at 120, so the first has its middle at
  // 150.
  EXPECT_EQ(centerOf("sound_open"), (Point{150, 505}));
  phone.tapPicture("sound_open");
  phone.tapPicture("sound_open");
  phone.tapPicture("video_closed");
  phone.advance(0.3);
  phone.tapPicture("sound_open");
  EXPECT_EQ(heard, "svs") << "a second tap within a moment is lost";
  buttons.setVideoButtonShow(false);
  buttons.setSoundImage(false);
  phone.turn();
  EXPECT_EQ(centerOf("sound_closed").x, 187.5);
}

TEST_F(ModeViews, explainTheRules) {
  room.layers().initContainer();
  showInstruction(room, "rules", 4.69);
  phone.advance(0.1);
  phone.tap({180, 60});
  phone.advance(1);
  EXPECT_TRUE(phone.findPicture("rules")) << "a sheet that still comes can't be sent away";
  phone.tapPicture("rules");
  phone.drag({180, 700}, {180, 300});
  phone.advance(1);
  // Must stop the test on failure, as the next line uses the picture without asking.
  ASSERT_TRUE(phone.findPicture("rules"));
  EXPECT_LT(phone.findPicture("rules")->frameInWindow().y, 200);
  // The same point as in the first tap, which shows that the sheet stayed then because of the
  // moment and not the place.
  phone.tap({180, 60});
  phone.advance(1);
  EXPECT_FALSE(phone.findPicture("rules"));
}

}  // namespace
}  // namespace kx::room
