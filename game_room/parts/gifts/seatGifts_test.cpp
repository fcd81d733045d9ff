/*
 * Follows gifts that fly to seats, by the simulated clock. In the first half, gifts to several
 * seats come in runs: a run flies once, sets a badge on each seat and then only counts up, while
 * other runs wait. In the second half, gifts fly from one user to another, at most six at once.
 * Views are counted in the FACE_GIFT layer, and badges and numbers are read from the log that the
 * two callbacks fill.
 */
#include <gmock/gmock.h>

#include "game_room/core/widgets/KXWolfRoomCpnNumEffectView.h"
#include "game_room/parts/gifts/GiftFixture.h"
#include "game_room/parts/gifts/KXWolfFaceGiftViewV2.h"
#include "game_room/parts/gifts/KXWolfFaceGiftViewV2Presenter.h"
#include "game_room/parts/gifts/KXWolfRoomAllMicGiftEffectPresenter.h"
#include "game_room/parts/gifts/flyingPicture.h"
#include "platform/simulated/RecordedPictures.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// ---- To several seats

class SeatGifts : public GiftFixture {
 protected:
  // Users 3 and 4 have seats and user 9 has none, so a run shows two pictures for its three
  // receivers.
  void give(const std::string& run, int count = 1) {
    room.events().post(AddMicGiftEffectQueue{run, "rose", {{"3", count}, {"4", count}, {"9", count}}});
  }
  int flying() const {
    int pictures = 0;
    for (const auto& child : layer(LAYER::FACE_GIFT).children()[0]->children())
      pictures += bool(dynamic_cast<HostImageView*>(child.get()));
    return pictures;
  }

  KXWolfRoomAllMicGiftEffectPresenter gifts{
      room,
      layer(LAYER::FACE_GIFT),
      {[this](const UserId& id, const MicGift& gift) {
         mode.log.push_back("badge " + id + " " + std::to_string(gift.giftNumType));
       },
       [this](const UserId& id, const MicGift& gift) { mode.log.push_back(id + " x" + std::to_string(gift.num)); }}};
};

TEST_F(SeatGifts, flyOnceAndCount) {
  for (int count : {1, 2, 3}) give("a", count);
  give("b");
  phone.turn();
  EXPECT_EQ(flying(), 2) << "to those who sit";
  phone.advance(1.1);
  EXPECT_THAT(take(), ElementsAre("badge 3 2", "badge 4 2"));
  EXPECT_EQ(flying(), 0);
  phone.advance(0.8);  // 1.9
  EXPECT_THAT(take(), ElementsAre("3 x0", "4 x0"));
  phone.advance(0.6);
  EXPECT_THAT(take(), ElementsAre("3 x2", "4 x2", "3 x3", "4 x3"));
  // This makes 5.2 seconds since the run began. The last number stays in view for a while, and "b"
  // starts only between 5.2 and 5.5.
  phone.advance(2.7);
  EXPECT_THAT(take(), IsEmpty());
  EXPECT_EQ(flying(), 0);
  phone.advance(0.3);
  EXPECT_EQ(flying(), 2) << "the next run";
}

TEST_F(SeatGifts, goOnWithARunThatIsNotOver) {
  give("a");
  phone.advance(2);
  take();
  give("b");
  phone.advance(1);
  // "b" has waited for a second by now, yet the run that holds the badges may still raise its
  // count.
  give("a", 2);
  phone.advance(0.4);
  EXPECT_THAT(take(), ElementsAre("3 x2", "4 x2")) << "the badges are its own still";
  phone.advance(8);
  take();
  EXPECT_EQ(flying(), 0);
  give("c");
  gifts.clear();
  phone.advance(0.5);
  give("d");
  phone.turn();
  // Two pictures of "c" are still on their way, as clear() doesn't remove them, and two of "d"
  // have started at once.
  EXPECT_EQ(flying(), 4) << "another game begins without the pause of the last";
}

// Each is seen with its own numbers, and none waits for ever.
TEST_F(SeatGifts, takeTurnsWhenTwoGoOn) {
  for (int count = 1; count <= 20; ++count) {
    room.events().post(AddMicGiftEffectQueue{"a", "rose", {{"3", count}}});
    room.events().post(AddMicGiftEffectQueue{"b", "cake", {{"3", 100 + count}}});
    phone.advance(0.7);
  }
  phone.advance(30);
  std::string runs;
  for (const std::string& event : take()) {
    // Counts of "b" run from 101 to 120, so "3 x101" has six characters, while "3 x10" of "a" has
    // the same beginning but only five.
    const bool isCake = event.starts_with("3 x1") && event.size() == 6;
    runs += event.starts_with("badge") ? "|" : isCake ? "b" : "a";
  }
  EXPECT_THAT(runs, testing::MatchesRegex("(\\|a+\\|b+)+\\|?a*")) << runs;
}

TEST_F(SeatGifts, keepTheNewestRuns) {
  for (int i = 0; i < 51; ++i) give(std::to_string(i));
  // A run takes about 5.5 seconds, so even all 51 would be through after some 281. What is missing
  // at 300 was dropped, not late.
  phone.advance(300);
  const auto runs = std::ranges::count(take(), "badge 3 2");
  EXPECT_EQ(runs, 35);
}

TEST_F(SeatGifts, areCountedInLargeLetters) {
  auto& number = layer(LAYER::NORMAL).add<KXWolfRoomCpnNumEffectView>(room);
  for (const auto& [count, shown] : {std::pair{5, "×5"}, {1000, "×999+"}, {0, ""}, {-1, ""}, {1, "×1"}}) {
    // Sets another number first, so that a 0 or -1 that left the old text standing would be
    // noticed.
    number.refreshNum(77);
    number.refreshNum(count);
    phone.advance(0.3);
    EXPECT_EQ(number.shownText(), shown);
  }
}

// ---- From seat to seat

class FaceGifts : public GiftFixture {
 protected:
  void give(const char* to, const char* gift = R"({"moveSvgaUrl": "fly", "endSvgaUrl": "land"})") {
    room.events().post(AddFaceGiftEffectQueue{parseJson(gift), "7", to});
  }
  std::size_t flying() const { return layer(LAYER::FACE_GIFT).children().size(); }

  KXWolfFaceGiftViewV2Presenter gifts{room, layer(LAYER::FACE_GIFT)};
};

TEST_F(FaceGifts, flySixAtATime) {
  for (int i = 0; i < 6; ++i) give("3");
  for (const char* to : {"4", "5", "3"}) give(to);
  give("8");
  EXPECT_EQ(flying(), 6u);
  // Of the four that wait, those to 4 and 8 find no seat. Only the ones to 5 and 3 follow the
  // first six, which makes two.
  mode.seats.erase("4");
  phone.advance(1.9);
  EXPECT_EQ(flying(), 6u) << "a second for the way and one to land";
  phone.advance(0.2);
  EXPECT_EQ(flying(), 2u) << "who has left his seat gets none";
  give("5");
  gifts.clear();
  EXPECT_EQ(flying(), 3u);
  phone.advance(2.1);
  EXPECT_EQ(flying(), 0u);

  phone.host.movies.lengths["lost"] = 0;
  give("3", R"({"moveSvgaUrl": "lost", "endSvgaUrl": "lost", "moveTime": 0.5})");
  phone.advance(0.4);
  EXPECT_EQ(flying(), 1u);
  phone.advance(0.2);
  EXPECT_EQ(flying(), 0u) << "what can't be seen ends too";
}

TEST_F(FaceGifts, lookWhereTheyFly) {
  const Point from{100, 100};
  // The ways lead right, down, up and left, as y grows downwards. The result is the clockwise
  // angle from straight up plus 45: right is 90 + 45 = 135, left 270 + 45 = 315.
  for (const auto& [to, degrees] :
       {std::pair{Point{200, 100}, 135}, {{100, 200}, 225}, {{100, 0}, 45}, {{0, 100}, 315}}) {
    EXPECT_DOUBLE_EQ(flightDegrees(from, to), degrees);
  }
}

TEST_F(FaceGifts, leaveWhenTheyHaveBeenSeen) {
  phone.pictures.missing.insert("http://c/lost.png");
  struct Case {
    const char* address;
    double seconds;  // that it is there
  };
  // The motion ends at 0.6 seconds. At 0.7 a picture still stands at its last place, x 200, and by
  // 1.2 it is gone; one that can't be loaded is gone at 0.7 already.
  for (const auto& [address, seconds] :
       {Case{"http://c/a.png", 1}, {"heart", 1}, {"http://c/lost.png", 0}, {"http://c/a.svga", 1}}) {
    showFlyingPicture(room, address, {.x = {{10, 200}}, .degrees = {{0, 360}}, .seconds = 0.6});
    phone.advance(0.7);
    ASSERT_EQ(flying(), seconds > 0 ? 1u : 0u) << address;
    if (flying()) {
      EXPECT_EQ(layer(LAYER::FACE_GIFT).children()[0]->motion().shift.x, 200) << address;
    }
    phone.advance(0.5);
    EXPECT_EQ(flying(), 0u) << address;
  }
}

}  // namespace
}  // namespace kx::room
