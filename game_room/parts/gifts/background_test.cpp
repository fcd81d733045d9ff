/*
 * Tests the room's background, which may be a picture, a film or an animation, and the host's
 * sound board. Events are posted to a simulated phone, its time is moved on by hand, and the views
 * and requests that result are checked.
 */
#include <gmock/gmock.h>

#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/parts/gifts/GiftFixture.h"
#include "game_room/parts/gifts/KXWolfRoomBackgroundPresenter.h"
#include "game_room/parts/gifts/KXWolfRoomCpnSoundEffect.h"
#include "platform/services/HostVideoPlayer.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

class Background : public GiftFixture {
 protected:
  Background() {
    // These are used when the address is empty: the first of a plain list, "own", or the picture
    // of a stage, "couples", once the mode is LCNM.
    store.setRoomInfo(parseJson(R"({"room_background": {"15": ["own", "other"], "14": {"stage_one": ["couples"]}}})"));
  }
  void change(const std::string& address) {
    // The phone gets a turn after the event, so that the checks see its result.
    room.events().post(RefreshRoomBackground{address});
    phone.turn();
  }
  // Null until an address first asks for a film.
  HostVideoPlayer* film() const { return phone.find<HostVideoPlayer>(); }

  KXWolfRoomBackgroundPresenter background{room, layer(LAYER::ROOM_BACKGROUND)};
};

TEST_F(Background, isChosenByItsAddress) {
  change("");
  EXPECT_TRUE(phone.findPicture("own"));
  store.setGameMode(GameType::LCNM);
  change("");
  EXPECT_TRUE(phone.findPicture("couples"));
  EXPECT_FALSE(film()) << "nobody needs one yet";

  change("http://c/a.mp4");
  EXPECT_FALSE(phone.findPicture("couples"));
  int starts = 0;
  // Listens before time moves on, so the first start is counted as well.
  film()->player().onStatus(room.life(), [&](MediaPlayer::Status status) { starts += status == MediaPlayer::Started; });
  phone.advance(0.2);
  // A picture hides the film without removing it, which is why the same address later shows it
  // again with no second start, while b.mp4 brings the count to 2.
  change("night");
  EXPECT_TRUE(film()->isHidden());
  change("http://c/a.mp4");
  phone.advance(0.2);
  EXPECT_FALSE(film()->isHidden());
  EXPECT_EQ(starts, 1) << "it had played on";
  change("http://c/b.mp4");
  phone.advance(0.2);
  EXPECT_EQ(starts, 2);

  change("http://c/a.svga");
  EXPECT_TRUE(film()->isHidden());
  EXPECT_TRUE(phone.find<HostSvgaPlayer>()->playing());
  change("night");
  EXPECT_FALSE(phone.find<HostSvgaPlayer>()->playing());
}

TEST_F(Background, playsAFilmAgainWhenThePageIsBack) {
  change("http://c/a.mp4");
  phone.advance(0.2);
  std::string heard;
  // Writes each status as a digit. Listening begins after the film has started, so only the pause
  // and the resumption are written.
  film()->player().onStatus(room.life(), [&](MediaPlayer::Status status) { heard += std::to_string(int(status)); });
  phone.window().disappear();
  phone.window().appear();
  phone.turn();
  EXPECT_EQ(heard, "32") << "paused, resumed";
  // With a picture in front, leaving the page and coming back must not touch the hidden film, so
  // the text stays as it was.
  change("night");
  phone.window().disappear();
  phone.window().appear();
  phone.turn();
  EXPECT_EQ(heard, "32");
}

TEST_F(Background, letsAModePlayOnceOverIt) {
  change("night");
  background.setBackGroundImageWithSvgaAnim("file://stage.svga");
  // Finds the view by its place, the second child of the presenter's own view, so the order in
  // which the presenter adds its views matters here.
  const HostView& once = *layer(LAYER::ROOM_BACKGROUND).children()[0]->children()[1];
  EXPECT_FALSE(once.isHidden());
  phone.advance(1.1);
  EXPECT_TRUE(once.isHidden());
}

// ---- Sounds

TEST_F(GiftFixture, hostPlaysASoundForEverybody) {
  const KXWolfRoomCpnSoundEffect board(room, layer(LAYER::MIDDLE_LEVEL));
  const auto open = [this] {
    room.events().post(ShowSoundEffectBoard{});
    phone.turn();
  };
  constexpr std::string_view Play = "v2/wolf/room/setSound";
  open();
  EXPECT_TRUE(phone.shows("气氛音效"));
  // A point outside the tiles: the board closes and no sound is requested.
  phone.tap({187, 300});
  EXPECT_FALSE(phone.shows("气氛音效"));
  EXPECT_EQ(phone.http.count(Play), 0);
  open();
  // Holds the answer back, to show that the board closes without it.
  phone.http.hold(Play);
  phone.tap("掌声");
  // The sixth name in the list, and numbers count from 1.
  EXPECT_EQ(phone.http.last(Play).params["soundid"].num(), 6);
  EXPECT_FALSE(phone.shows("气氛音效")) << "before any answer";
}

}  // namespace
}  // namespace kx::room
