// Widgets that play something, and what a late end may not do.
#include <gtest/gtest.h>

#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/widgets/KXDiceView.h"
#include "game_room/core/widgets/KXWolfCompanyGiftAnimationView.h"
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "game_room/core/widgets/KXWolfRoomCpnVideoEffectCompatView.h"
#include "platform/services/HostFiles.h"
#include "platform/simulated/TestHost.h"
#include "platform/views/SvgaMovies.h"

namespace kx::room {
namespace {

// Gives each test a simulated phone with an open page, and movies of known length: "short" runs
// for half a second, and the two broken ones have no length.
class RoomEffects : public testing::Test {
 protected:
  explicit RoomEffects(Os os = Os::Android) : phone(os) {
    phone.host.movies.lengths["short"] = 0.5;
    phone.host.movies.lengths["broken"] = phone.host.movies.lengths["http://broken"] = 0;
  }

  // The order of these members matters: `room` opens its page on `phone` and takes `settings`, and
  // `window` is asked for once that page is open.
  TestHost phone;
  RoomSettings settings;
  RoomContext room{phone.openEmpty(), settings};
  HostView& window = phone.window();
};

// One view plays several movies in turn. When the end is reported, the view is already off its
// parent and no longer showing, so a callback may show it again.
TEST_F(RoomEffects, animationGoesAtItsEndAndCanBeShownAgain) {
  int ends = 0;
  KXWolfRoomCpnSVGAView once(room, window, {40, 40}, KXWolfRoomCpnSVGAView::Once);
  once.onEnd([&] {
    ++ends;
    EXPECT_FALSE(once.isShowing());
    EXPECT_FALSE(once.playView().parent());
  });
  for (const char* source : {"short", "broken", "short"}) {
    once.show(source);
    // A `show` during a running one is ignored; each round still yields one end, also for the
    // broken movie.
    once.show("other");
    EXPECT_TRUE(once.isShowing());
    phone.advance(1);
  }
  EXPECT_EQ(ends, 3);
  once.show("short");
  once.dismiss();
  phone.advance(1);
  EXPECT_EQ(ends, 3) << "whoever dismisses it knows";

  KXWolfRoomCpnSVGAView endless(room, window, {40, 40}, KXWolfRoomCpnSVGAView::Endless);
  HostView& place = window.add<HostView>();
  // `playView` may be moved to another parent while the object still steers it.
  place.insert(Ref<HostView>(endless.playView()));
  endless.show("short");
  // Ten seconds are 20 rounds of "short", so it has to repeat.
  phone.advance(10);
  EXPECT_TRUE(endless.isShowing());
  // The stop must come before the dismissal, as that is what leaves the view in `place`.
  endless.stopSvgaAnimation();
  endless.dismiss();
  EXPECT_EQ(endless.playView().parent(), &place) << "it was stopped to stay there";
}

// A roll takes 2 seconds from the latest `update`. The first roll would end 0.5 seconds after the
// second begins, and its face must not appear then.
TEST_F(RoomEffects, diceRestsOnTheFaceOfTheLastRoll) {
  KXDiceView dice(room, window, {60, 60});
  dice.update(3);
  phone.advance(1.5);
  dice.update(5);
  phone.advance(1.9);
  EXPECT_FALSE(phone.findPicture("dice_"));
  phone.advance(0.1);
  EXPECT_TRUE(phone.findPicture("dice_5"));
  dice.updateImage("short", "smile", 1);
  // `showDiceImage` overrules what `updateImage` has started: the end of "short", half a second
  // later, must not replace the face.
  dice.showDiceImage(2);
  phone.advance(5);
  EXPECT_TRUE(phone.findPicture("dice_2"));
}

TEST_F(RoomEffects, largeEffectReportsOneEndEach) {
  room.host().files.create("file://there.mp4", room.life());
  phone.turn();
  struct Case {
    const char* name;
    bool hasVideo;
    const char *video, *svga;
    double seconds;
    const char* ends;
  };
  // A film is preferred where the host can play films and an address is given. A film that isn't
  // found ends at once, without falling back to "short", which would need 0.5 seconds. With
  // neither film nor animation the end is a success too; of the failures only the broken file
  // gives "-", not the broken address.
  const Case cases[] = {{"film", true, "file://there.mp4", "", 1, "+"},
                        {"no such film", true, "file://nowhere.mp4", "short", 0, "+"},
                        {"no film at all", true, "", "short", 0.5, "+"},
                        {"animation", false, "file://there.mp4", "short", 0.5, "+"},
                        {"no animation", false, "file://there.mp4", "", 0, "+"},
                        {"broken file", false, "", "broken", 0, "-"},
                        {"broken address", false, "", "http://broken", 0, "+"}};
  // Kept aside because the loop overwrites the host's function, and later cases need it back.
  const auto makeVideo = room.host().makeVideoEffect;
  for (const Case& each : cases) {
    room.host().makeVideoEffect = each.hasVideo ? makeVideo : nullptr;
    KXWolfRoomCpnVideoEffectCompatView effect(room, window, {375, 812});
    std::string ends;
    effect.setEndCallback([&](bool success) { ends += success ? '+' : '-'; });
    effect.show(each.video, each.svga);
    // The second call while the first runs must not add a second end.
    effect.show(each.video, each.svga);
    // The end comes in a later turn even when there is nothing to play, so a caller can finish its
    // own work after `show` first.
    EXPECT_EQ(ends, "") << each.name << ": never from within";
    phone.advance(each.seconds + 0.1);
    EXPECT_EQ(ends, each.ends) << each.name;
    EXPECT_FALSE(effect.isShowing()) << each.name;
    effect.show(each.video, each.svga);
    effect.dismiss();
    phone.advance(3);
    EXPECT_EQ(ends, each.ends) << each.name << ": a late end";
  }
}

// The countdown reports its end once, at 58.9 + 0.1 seconds.
TEST_F(RoomEffects, companyGiftWaitsFor59Seconds) {
  auto& gift = window.add<KXWolfCompanyGiftAnimationView>(room, 30, "rose", "me");
  Lifetime life;
  int ends = 0, turns = 0;
  gift.startCountdown(life, [&] { ++ends; });
  phone.advance(58.9);
  EXPECT_EQ(ends, 0);
  phone.advance(0.1);
  EXPECT_EQ(ends, 1);

  const auto turned = [&] { ++turns; };
  gift.showRotatingAnimation(life, turned);
  // Asked twice, it still turns once: the picture is gone after 1.1 seconds and the callback has
  // run a single time.
  gift.showRotatingAnimation(life, turned);
  phone.advance(0.2);
  EXPECT_TRUE(phone.findPicture("rose"));
  phone.advance(0.9);
  EXPECT_FALSE(phone.findPicture("rose"));
  EXPECT_EQ(turns, 1);
}

// One call of `show(true)` gives a wave that ends by itself between 1.1 and 1.2 seconds.
TEST_F(RoomEffects, rippleLivesAsLongAsTheVoice) {
  KXWolfRoomCpnSeatVoiceEffect ripple(room, window, 60);
  ripple.show(true);
  phone.advance(1.1);
  EXPECT_TRUE(ripple.isShown());
  phone.advance(0.1);
  EXPECT_FALSE(ripple.isShown()) << "one wave";
  ripple.show(true);
  // From here on `show` changes nothing in either direction: `false` doesn't end the wave, and
  // after `hiddenContentView` `true` doesn't bring it back.
  ripple.updateViewAppearStatus(false);
  ripple.show(false);
  EXPECT_TRUE(ripple.isShown()) << "nobody looks";
  ripple.hiddenContentView();
  ripple.show(true);
  EXPECT_FALSE(ripple.isShown());
}

// The system has to be passed to the constructor, because the phone is made with it before a
// test's body runs.
class IosEffects : public RoomEffects {
 protected:
  IosEffects() : RoomEffects(Os::iOS) {}
};

TEST_F(IosEffects, filmBeginsAnewWhenTheWindowIsBack) {
  // `fromCorner` takes the corner off and halves the rest: x goes from (102 - 100) / 2 = 1 to (202
  // - 100) / 2 = 51 within a second.
  constexpr std::array Rise = fromCorner(
      {100, 100}, std::array<KeyFrame, 2>{{{.x = 102, .y = 100}, {.milliseconds = 1000, .x = 202, .y = 100}}});
  SeatAnimation film(room.page(), window, {100, 100}, SeatAnimation::WhileShown);
  HostView& heart = film.contentView().add<HostView>();
  film.add(heart, Rise);
  film.show(true);
  phone.advance(2.5);
  // Two whole rounds and a half: 1 + 50 / 2 = 26.
  EXPECT_NEAR(heart.motion().shift.x, 26, 1);
  phone.window().disappear();
  phone.advance(0.7);
  phone.window().appear();
  // Back at the first key frame. Had the film run on unseen, it would stand at 3.2 seconds, with a
  // shift of 11.
  EXPECT_EQ(heart.motion().shift, (Point{1, 0}));
  phone.advance(0.5);
  EXPECT_NEAR(heart.motion().shift.x, 26, 1);
}

}  // namespace
}  // namespace kx::room
