/*
 * Drives the room's effect queues by posting events and checks what they let start, and when.
 * Large effects, claws and flights between seats last until the test calls the finish function
 * they handed over, so the test decides when the next may begin. Effects that follow a gift wait
 * for GiftPlayed and then end by the simulated clock. Results are read from the fixture's log with
 * take(), or as the number of views in the gift layer.
 */
#include <gmock/gmock.h>

#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/parts/gifts/GiftFixture.h"
#include "game_room/parts/gifts/KXWolfGiftPlayerEffectPresenter.h"
#include "game_room/parts/gifts/KXWolfRoomCommonQueuePresenter.h"
#include "game_room/parts/gifts/KXWolfRoomEffectQueuePresenter.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// ---- By importance

class LargeEffects : public GiftFixture {
 protected:
  enum Kind { OfMode, Entry, Clan };
  // Start logs the name and keeps the finish function in `end`, which therefore belongs to the
  // effect started last. An OfMode effect goes when the queue is cleared, an Entry waits for the
  // film of a gift, and a Clan does neither.
  void add(const std::string& name, EffectLevel level, Kind kind = OfMode) {
    room.events().post(
        AddRoomEffect{.owner = room.life(),
                      .start = [this, name](auto finish) { mode.log.push_back(name), end = std::move(finish); },
                      .stop = [this, name] { mode.log.push_back("stop " + name); },
                      .level = level,
                      .ofMode = kind == OfMode,
                      .waitsForFilm = kind == Entry});
  }
  void film(bool plays) { room.events().post(GiftFilmPlays{plays}); }

  std::unique_ptr<KXWolfRoomEffectQueuePresenter> queue = std::make_unique<KXWolfRoomEffectQueuePresenter>(room);
  std::function<void()> end;
};

TEST_F(LargeEffects, takeTurns) {
  using enum EffectLevel;
  add("first", HighLevel);
  add("low", LowLevel);
  add("middle 1", MiddleLevel);
  add("high", HighLevel);
  add("middle 2", MiddleLevel);
  // Starting "high" overwrites `end`, so calling the first one's end twice needs a copy.
  const auto endOfFirst = end;
  endOfFirst();
  endOfFirst();  // a second end of the same effect ends no other
  EXPECT_THAT(take(), ElementsAre("first", "high"));
  // Three ends start middle 1, middle 2 and low, by level and then by arrival; the fourth is low's
  // own. Destroying the queue still calls low's stop.
  for (int i = 0; i < 4; ++i) end();
  EXPECT_THAT(take(), ElementsAre("middle 1", "middle 2", "low"));
  queue.reset();
  EXPECT_THAT(take(), ElementsAre("stop low"));
}

TEST_F(LargeEffects, letEntriesWaitForTheFilmOfAGift) {
  film(true);
  add("car", EffectLevel::MiddleLevel, Entry);
  // It needn't wait for the film, but its lower level keeps it behind the car, which must.
  add("couple", EffectLevel::LowLevel);
  EXPECT_THAT(take(), IsEmpty());
  add("clan", EffectLevel::HighLevel, Clan);
  EXPECT_THAT(take(), ElementsAre("clan"));
  film(false);
  EXPECT_THAT(take(), IsEmpty()) << "one still plays";
  // Drops the couple, which is marked ofMode; the clan plays on and the car keeps its place.
  queue->clear();
  end();
  end();
  EXPECT_THAT(take(), ElementsAre("car")) << "another mode has dropped the couple";
}

// ---- What the server pushes

class PushedEffects : public GiftFixture {
 protected:
  // Instead of drawing a flight, the callback logs the x of both seats and keeps the finish
  // function, so that a flight lasts until end() is called.
  KXWolfRoomCommonQueuePresenter queues{
      room, [this](const SeatPlace& from, const SeatPlace& to, auto finish) {
        mode.log.push_back(Value(from.point.x).text() + " to " + Value(to.point.x).text());
        end = std::move(finish);
      }};
  std::function<void()> end;
};

TEST_F(PushedEffects, playClawsOneAfterAnother) {
  std::vector<std::function<void(const std::string&)>> ends;
  const auto fly = [this] { room.events().post(AddHostClawEffect{}); };
  fly();  // there is no host yet, and nobody plays it
  room.events().on<ShowHostClawEffect>(room.life(), [&](const ShowHostClawEffect& shown) {
    ends.push_back(shown.done);
    // Tells the queue that somebody plays the claw. The first claw met no handler to set this, and
    // so it didn't hold up the later ones.
    shown.played = true;
  });
  for (int i = 0; i < 3; ++i) fly();
  EXPECT_EQ(ends.size(), 1u);
  ends[0]("");
  EXPECT_EQ(ends.size(), 2u);
  room.events().post(ClearHostClawEffectQueue{});
  ends[1]("");
  EXPECT_EQ(ends.size(), 2u);
  // The first of these starts at once and the second waits for it. The old end must not release
  // it, hence three starts and not four.
  fly();
  fly();
  ends[1]("");
  EXPECT_EQ(ends.size(), 3u) << "an end from before the queue was cleared ends nothing new";
}

TEST_F(PushedEffects, joinThoseWhoBelongTogether) {
  const auto sit = [this](std::string_view pair) { room.events().post(SpecialRelationUpSeat{parseJson(pair)}); };
  room.events().answer<GetHostOrGuestPosition>(room.life(), [](const GetHostOrGuestPosition& asked) {
    return GetHostOrGuestPosition::Answer{asked.kanuid == "2", {30, 90}, 50};
  });
  sit(R"({"kanuid": "3", "relationKanuid": "3", "mode": 15})");
  sit(R"({"kanuid": "3", "relationKanuid": "4", "mode": 3})");
  sit(R"({"kanuid": "8", "relationKanuid": "4", "mode": 15})");
  EXPECT_THAT(take(), IsEmpty()) << "the same user, another game, no seat";
  // A mode that comes as text counts too. This pair flies at once, and the next waits for its end.
  sit(R"({"kanuid": "3", "relationKanuid": "4", "mode": "15"})");
  sit(R"({"kanuid": "2", "relationKanuid": "5", "mode": 15, "flag": 1})");
  EXPECT_THAT(take(), ElementsAre("60 to 160"));
  end();
  EXPECT_THAT(take(), ElementsAre("30 to 260"));
  end();
  sit(R"({"kanuid": "3", "relationKanuid": "4", "mode": 15, "flag": 2})");
  EXPECT_THAT(take(), ElementsAre("60 to 160")) << "the game seats its guest of honour itself";
}

// ---- After a gift

class SweetGifts : public GiftFixture {
 protected:
  void give(const char* run, std::string_view levels) {
    Record gift = parseJson(R"({"sender": {"kanuid": "7", "avatar": "a7"}, "receiver": {"kanuid": "3", "avatar": "a3"},
      "gift_info": {"extra": {"level_2": {"svgaUrl": "two"}, "level_3": {"svgaUrl": "three"}, "level_4": {"svgaUrl": "four"},
                              "level_5": {"svgaUrl": "film", "mp4Url": "http://c/a.mp4", "isShowAvatar": true}}}})");
    gift.set("vgift_info", Value::map({{"repeatId", run}})).set("extra_info", parseJson(levels));
    room.events().post(ShowGiftEffect{gift});
  }
  void giftEnds() { room.events().post(GiftPlayed{}); }
  std::size_t playing() const { return layer(LAYER::GIFT_EFFECT).children().size(); }

  KXWolfGiftPlayerEffectPresenter effects{room, layer(LAYER::GIFT_EFFECT)};
};

TEST_F(SweetGifts, waitForTheEndOfAGift) {
  for (int i = 0; i < 5; ++i) {
    give("a run", R"({"sweet_level": 2})");
    give("b", R"({"sweet_level": 5})");
    give("another's run", R"({"sweet_level": 2})");
  }
  phone.advance(3);
  EXPECT_EQ(playing(), 0u);
  giftEnds();
  EXPECT_EQ(playing(), 1u);
  // Fifteen gifts leave two effects, one for each run of level 2. They play in turn, each in less
  // than 1.1 seconds: the second is there at 1.1 and gone at 2.2.
  phone.advance(1.1);
  EXPECT_EQ(playing(), 1u);
  phone.advance(1.1);
  EXPECT_EQ(playing(), 0u) << "a run has one effect, and a level above 3 none";

  give("c", R"({"sweet_level": 3, "goddess_level": 2})");
  giftEnds();
  EXPECT_EQ(playing(), 2u) << "side by side";
  phone.advance(1.1);
  EXPECT_EQ(playing(), 1u) << "the fourth follows the third";
  phone.advance(1.1);
  EXPECT_EQ(playing(), 0u);
}

TEST_F(SweetGifts, endWhenAllOfThemHasPlayed) {
  // The movie lasts 3 seconds and the video beside it less than 2. At 2 seconds the goddess effect
  // still has its movie, while the couple's has ended with the video.
  phone.host.movies.lengths["film"] = 3;
  for (const bool ofCouple : {false, true}) {
    if (ofCouple) {
      const Value couple = parseJson(R"({"svgaUrl": "film", "mp4Url": "http://c/a.mp4"})");
      room.events().post(CoupleEffect{couple});
    } else {
      give("a", R"({"goddess_level": 5})");
    }
    giftEnds();
    phone.advance(2);
    EXPECT_EQ(playing(), ofCouple ? 0u : 1u) << "a couple's goes with the first";
    phone.advance(2);
    EXPECT_EQ(playing(), 0u);
  }
  phone.http.fail("lost.mp4");
  // The first names nothing to play and the second a video that fails to load. Both must give up
  // their turn within half a second for the third to be seen.
  for (const char* effect : {"{\"a\": 1}", R"({"mp4Url": "http://c/lost.mp4"})", R"({"svgaUrl": "two"})"}) {
    room.events().post(CoupleEffect{parseJson(effect)});
  }
  giftEnds();
  phone.advance(0.5);
  EXPECT_EQ(playing(), 1u) << "what shows nothing holds nobody up";
  phone.advance(1);
  EXPECT_EQ(playing(), 0u);
}

}  // namespace
}  // namespace kx::room
