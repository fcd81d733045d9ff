/*
 * Drives the presenter with pushed events, record values and a phone whose clock, preferences and
 * answers the tests control. The results are read from the store's red dots, and from the bubbles
 * that the fixture collects in the order of their posting.
 */
#include "game_room/parts/settings/KXWolfRoomCpnRedPointPresenter.h"

#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/parts/settings/SettingsFixture.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using enum BubbleShowTextType;

// The listener is added in the constructor's body, when all members exist, and m_life goes first
// at the end, before the list it fills.
class RedPointTest : public SettingsFixture {
 protected:
  RedPointTest() {
    room.events().on<ShowBubbleTip>(m_life, [this](const ShowBubbleTip& tip) { bubbles.push_back(tip.type); });
  }
  void keep(std::string_view key, std::string_view text) { phone.host.preferences.set(key, text); }
  void push(int type, int time, int subType = 0) {
    room.events().post(UpdateRedPointWhenMsgCome{.type = type, .subType = subType, .timestamp = time});
  }

  std::vector<int> bubbles;
  RedDots& dots = store.redDots;
  KXWolfRoomCpnRedPointPresenter presenter{room};
  Lifetime m_life;
};

TEST_F(RedPointTest, marksWhatIsNewerThanWhatWasSeen) {
  const auto dot = [this](int type) {
    switch (type) {
      case 1: return dots.giftSkinRedDot;
      case 5: return dots.carRedDot();
      default: return dots.friendRedPoint();
    }
  };
  constexpr struct {
    int type;
    std::string_view seen;
  } cases[] = {{1, "KX_WOLF_SAVE_GIFTTime_KEY"},
               {5, "KX_WOLF_SAVE_Time_Car_KEY"},
               {2, "KX_WOLF_SAVE_RELATION_KEY"},
               {10, "friendShipApplyListTime"},
               {11, "friendShipMessageListTime"}};
  for (const auto& [type, seen] : cases) {
    keep(seen, "100");
    push(type, 100);
    EXPECT_FALSE(dot(type)) << type;
    push(type, 101);
    EXPECT_TRUE(dot(type)) << type;
    // Skins and cars take the time of the latest push as it is, so an older one would put their
    // dot out.
    if (type == 5 || type == 1) continue;
    push(type, 50);
    EXPECT_TRUE(dot(type)) << "news do not get older";
    // Friends, applications and records share one dot. It has to be out again before the next of
    // them starts, or that one's first check would fail.
    keep(seen, "101");
    presenter.updateFriendRedPonit();
    EXPECT_FALSE(dot(type)) << type;
  }
  keep("KX_WOLF_SAVE_Time_Car_KEY", "-5");
  push(5, 900);
  EXPECT_TRUE(dots.carRedDot()) << "what can't be a time changes nothing";
}

TEST_F(RedPointTest, handsOnWhatOthersShow) {
  room.events().post(UpdateRedPointWhenMsgCome{.type = 6, .isShown = 1});
  EXPECT_TRUE(dots.integralMallRedDot());
  room.events().post(UpdateRedPointWhenMsgCome{.type = 9, .isShown = 1});
  EXPECT_TRUE(dots.familyTaskRedDot());
  push(8, 77);
  EXPECT_EQ(dots.familyTime(), 77);
}

TEST_F(RedPointTest, readsTheRoomsRecordABitLater) {
  presenter.showRoomSkinAndCarPoint(parseJson(R"({"room_skin": {"new_skin": 5}, "car_dot": 7})"));
  EXPECT_FALSE(dots.carRedDot());
  // Passes the delay of half a second. Nothing is kept, so 0 is compared with 7 and with 5.
  phone.advance(0.6);
  EXPECT_TRUE(dots.carRedDot());
  EXPECT_TRUE(dots.giftSkinRedDot);
}

TEST_F(RedPointTest, keepsWhatWasToldWhileTheRecordWasOnItsWay) {
  keep("KX_WOLF_SAVE_Time_Car_KEY", "100");
  keep("friendShipApplyListTime", "100");
  // The record's 90 is below the kept 100: only the pushed 101 can light either dot.
  presenter.showRoomSkinAndCarPoint(parseJson(R"({"car_dot": 90})"));
  push(5, 101);
  push(10, 101);
  phone.advance(0.6);
  presenter.updateFriendRedPonit({.apply = 90});
  EXPECT_TRUE(dots.carRedDot());
  EXPECT_TRUE(dots.friendRedPoint());
}

// The second friend and the first car come 3 seconds after the first bubble and are held back.
// Affinity passes without a pause, and after 6.5 seconds the next car passes too.
TEST_F(RedPointTest, tellsOfFriendsAndCarsInTurn) {
  push(2, 1, 1);
  phone.advance(3);
  push(2, 2, 1);
  push(5, 2);
  push(2, 3, 5);
  phone.advance(3.5);
  push(5, 4);
  EXPECT_THAT(bubbles, ElementsAre(int(Type_NewFriend), int(Type_NewAffinityFriend), int(Type_NewNobleDriving)));
}

TEST_F(RedPointTest, asksForFriendsOnceADayAndOnceEver) {
  constexpr std::string_view Path = "v2/wolf/friend/redDot";
  answer(Path, R"({"flag": 1})");
  presenter.friendShipRedDot();
  phone.turn();
  // Both questions go out on the first call, but only the daily one brings a bubble.
  EXPECT_EQ(phone.http.count(Path), 2);
  EXPECT_THAT(bubbles, ElementsAre(int(Type_CallFriend)));
  EXPECT_TRUE(dots.friendRedPoint()) << "although no friend's time is known";
  presenter.friendShipRedDot();
  phone.host.setUnixTime(phone.host.unixTime() + 86400);
  presenter.friendShipRedDot();
  phone.turn();
  // The same day adds no request; the next day adds the daily one alone, hence type 2.
  EXPECT_EQ(phone.http.count(Path), 3);
  EXPECT_EQ(sent(Path, "type"), "2");
}

}  // namespace
}  // namespace kx::room
