/*
 * Checks the flying comments by posting events, moving the simulated time on and counting the
 * children of the layer, which are the items in flight. The presenter is made within each test, so
 * that the layer can be set up before it and, in the last test, outlive it.
 */
#include "game_room/parts/chat/KXWolfRoomCpnBarragePresenter.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/state/StoreFixture.h"

namespace kx::room {
namespace {

class BarrageTest : public StoreFixture {
 protected:
  BarrageTest() {
    // At a height of 750 there are ten lanes, enough for one start each second.
    layer = phone.window().add<HostView>().size(375, 750);
    phone.turn();
  }
  void say(const std::string& text, const std::string& sender = "") {
    room.events().post(BarrageNormalMessage{.text = text, .from = {{.name = sender}}});
  }
  int flying() const { return int(layer->children().size()); }
  Ref<HostView> layer;
};

TEST_F(BarrageTest, startsOneASecondAndLeavesALaneFree) {
  const KXWolfRoomCpnBarragePresenter barrage(room, *layer);
  for (int i = 0; i < 30; ++i) say(std::to_string(i), "seventh letter");
  phone.advance(3.5);
  EXPECT_EQ(flying(), 3);
  EXPECT_TRUE(phone.shows("sevent..:"));
  phone.advance(5);
  // After 8.5 seconds eight have started, at 1 to 8. The first three have landed, the third just
  // now, which leaves five.
  EXPECT_EQ(flying(), 5) << "each flies for 5.5 seconds";
  for (const auto& item : layer->children()) {
    const double top = item->frame().y;
    // Tops may only be 405, 435 and so on up to 675.
    EXPECT_TRUE(top >= 405 && top <= 675 && int(top - 375) % 30 == 0) << top;
  }
  phone.advance(40);
  EXPECT_EQ(flying(), 0);
}

TEST_F(BarrageTest, staysOnAShortScreen) {
  phone.unfold({320, 568});
  layer = phone.window().add<HostView>().fill();  // as a room does: laid out when its parts have been made
  const KXWolfRoomCpnBarragePresenter barrage(room, *layer);
  for (int i = 0; i < 30; ++i) say(std::to_string(i));
  for (int second = 0; second < 30; ++second) {
    phone.advance(1);
    for (const auto& item : layer->children()) ASSERT_LE(item->frameInWindow().bottom(), phone.window().size().height);
  }
}

TEST_F(BarrageTest, countsItsLanesAnewWhenThePhoneIsFolded) {
  layer = phone.window().add<HostView>().fill();
  const KXWolfRoomCpnBarragePresenter barrage(room, *layer);
  for (int i = 0; i < 60; ++i) say(std::to_string(i));
  phone.advance(4);
  phone.unfold({375, 667});
  // Longer than one flight, since lanes are counted anew only when none is in use.
  phone.advance(6);  // those that flew have landed
  int flown = 0;
  for (int second = 0; second < 30; ++second) {
    phone.advance(1);
    for (const auto& item : layer->children()) {
      ASSERT_LE(item->frameInWindow().bottom(), phone.window().size().height);
      // Counts sightings, so an item is counted again for each second in which it is still flying.
      ++flown;
    }
  }
  EXPECT_GT(flown, 30) << "there is no end to them";
}

TEST_F(BarrageTest, canBeSwitchedOffButForTheClan) {
  const KXWolfRoomCpnBarragePresenter barrage(room, *layer);
  phone.host.preferences.set("global_barrage_switch", "0");
  // The switch is already off when this is posted, so it never enters the queue, unlike the
  // arrival that follows.
  say("dropped");
  room.events().post(BarrageFamilyMessage{{{.kanuid = "3", .name = "Ada"}}});
  phone.advance(3);
  EXPECT_TRUE(phone.shows("Ada来了"));
  EXPECT_EQ(flying(), 1);
}

TEST_F(BarrageTest, endsWithItsItemsInFlight) {
  {
    // The inner block destroys the presenter in mid-flight. The time that passes afterwards would
    // run the end of the animation, which must not reach the presenter any more.
    const KXWolfRoomCpnBarragePresenter barrage(room, *layer);
    say("last");
    phone.advance(2);
  }
  phone.advance(10);
  EXPECT_TRUE(phone.errors.empty());
}

}  // namespace
}  // namespace kx::room
