/*
 * Follows users through entering, leaving and coming back, and checks which effects may play.
 */
#include "game_room/core/state/EnterRecords.h"

#include <gtest/gtest.h>

namespace kx::room {
namespace {

TEST(EnterRecords, letEachEffectPlayOnceAnEntry) {
  using enum EnterRecords::Flag;
  EnterRecords entered;
  // Asks first and marks afterwards, so a second call for the same effect is refused.
  const auto play = [&](const char* id, int effect) {
    const bool plays = entered.checkEnterRecordStatus(id, effect) == 0;
    if (plays) entered.updateEnterRecordStatus(id, effect);
    return plays;
  };
  EXPECT_FALSE(play("1", Car)) << "who was here before";
  entered.addOneEnterRecord("1");
  EXPECT_TRUE(play("1", Car));
  EXPECT_FALSE(play("1", Car));
  EXPECT_TRUE(play("1", Banner));
  // 1 + 2 + 8 = 11; Welcome is still open.
  EXPECT_EQ(entered.getOneEnterRecord("1"), Entered | Car | Banner);

  entered.removeOneEnterRecord("1");
  EXPECT_FALSE(play("1", Welcome));
  entered.addOneEnterRecord("1");
  EXPECT_TRUE(play("1", Car));
  entered.addOneEnterRecord("");
  EXPECT_FALSE(play("", Car));
  // An effect without a bit counts as shown.
  EXPECT_FALSE(play("1", 0));
}

}  // namespace
}  // namespace kx::room
