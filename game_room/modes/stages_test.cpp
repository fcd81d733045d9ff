/*
 * Tests two pieces of the stage screens on a simulated phone: the step button with an offer beside
 * it, and the result card that closes by itself. Both tests draw into the front-level layer, move
 * the phone's clock with turn and advance, and then compare what is shown with how often the
 * callbacks ran. The counters live in the test body and the callbacks hold references to them.
 */
#include <gmock/gmock.h>

#include "game_room/core/LayerManager.h"
#include "game_room/core/state/StoreFixture.h"
#include "game_room/modes/ResultCard.h"
#include "game_room/modes/StepButton.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

class Stages : public StoreFixture {
 protected:
  Stages() { room.layers().initContainer(); }
  HostView& layer() const { return room.layers().getLayerView(LAYER::FRONT_LEVEL); }
};

TEST_F(Stages, offerSomethingBesideTheHostsButton) {
  int steps = 0, offers = 0;
  // The comma counts the step first and then returns 2, the seconds for which the button rests
  // after a tap.
  StepButton button(room, layer(), [&steps] { return ++steps, 2.; });
  button.setTop(100);
  button.show("下一阶段", 1);
  button.offer("好人卡", [&offers] { ++offers; });
  phone.turn();
  EXPECT_FALSE(phone.shows("下一阶段")) << "only the host leads";
  EXPECT_NEAR(phone.find("好人卡")->frameInWindow().center().x, 187.5, 0.1);
  store.setRoomInfo(parseJson(R"({"host_info": {"kanuid": "7"}})"));
  button.show("下一阶段", 1);
  phone.turn();
  EXPECT_NEAR(phone.find("下一阶段")->frameInWindow().x, 195, 0.1);

  phone.tap(phone.find("好人卡")->frameInWindow().center());
  EXPECT_EQ(offers, 0) << "what has just come up may not be meant";
  phone.advance(1);
  // The taps fall at 0, 0.5 and 1.2 seconds. The offer rests for 1 second, so it takes the first
  // and the third; the step rests for 2 and takes just the first.
  for (const double wait : {0.5, 0.7, 1.}) {
    phone.tap("好人卡");
    phone.tap("下一阶段");
    phone.advance(wait);
  }
  EXPECT_EQ(offers, 2) << "it rests for a second";
  EXPECT_EQ(steps, 1) << "and this one as long as it was told";
  phone.advance(1);
  button.withdrawOffer();
  button.offer("好人卡", [&offers] { ++offers; });
  phone.tap(phone.find("好人卡")->frameInWindow().center());
  EXPECT_EQ(offers, 2) << "it is that of another stage now";
  button.withdrawOffer();
  phone.turn();
  EXPECT_FALSE(phone.shows("好人卡"));
}

TEST_F(Stages, endWithACardThatCloses) {
  int over = 0;
  const auto show = [&](int users) {
    ResultCard result{.title = "结缘成功!", .seconds = 5, .firstAbove = users > 2};
    for (int i = 0; i < users; ++i)
      result.users.push_back(
          {{.name = "user" + std::to_string(i), .avatar = "face", .age = 20 + i, .maskState = i == 1 ? 1 : 0}});
    showResultCard(room, layer(), result, [&over] { ++over; });
    phone.advance(0.5);
  };
  // The ages are 20 and 21, and only user1 has a maskState, so 21 must not appear.
  show(2);
  EXPECT_TRUE(phone.shows("user1"));
  EXPECT_TRUE(phone.shows("20"));
  EXPECT_FALSE(phone.shows("21")) << "masked";
  phone.tap("结缘成功!");
  EXPECT_TRUE(phone.shows("user1"));
  // With the 0.5 seconds inside show this makes 5.1, just past the card's 5.
  phone.advance(4.6);
  EXPECT_FALSE(phone.shows("user1"));
  EXPECT_EQ(over, 1);
  show(4);
  EXPECT_LT(phone.find("user0")->frameInWindow().y, phone.find("user1")->frameInWindow().y);
  phone.tap({187, 20});
  EXPECT_TRUE(phone.shows("user0"));
  phone.advance(6);
  EXPECT_EQ(over, 2) << "one end each";
}

}  // namespace
}  // namespace kx::room
