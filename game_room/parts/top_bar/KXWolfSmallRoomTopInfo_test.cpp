/*
 * Checks the small room's bar by what the phone shows: its texts at the start, after updates,
 * after absent values and at the limits of the count, and that a tap on the back picture runs the
 * close callback once.
 */
#include "game_room/parts/top_bar/KXWolfSmallRoomTopInfo.h"

#include "game_room/core/state/StoreFixture.h"

namespace kx::room {
namespace {

TEST(SmallRoomTopInfo, saysWhatItIsTold) {
  TestHost phone;
  int closed = 0;
  phone.openEmpty();
  HostView& bar = phone.window().add<HostView>().size(375, 50);
  KXWolfSmallRoomTopInfo info(bar, [&] { ++closed; });
  const auto says = [&](const char* expected) {
    phone.turn();
    std::string all;
    // Each text gets a space after it, so the expected strings end with one.
    for (const std::string& text : phone.texts()) all += text + " ";
    EXPECT_EQ(all, expected);
  };
  says("zire 0 0 ");
  info.refreshRoomId(1013);
  info.refreshHot("123456");
  info.refreshOnlineNum(100);
  says("zire 99+ 1013 12.3万 ");
  info.refreshRoomId({});
  info.refreshHot({});
  info.refreshOnlineNum({});
  says("zire 99+ 1013 0 ");
  for (const auto& [count, shown] : {std::pair{Value(99), "99"}, {Value(-3), "0"}, {Value("many"), "0"}}) {
    info.refreshOnlineNum(count);
    phone.turn();
    EXPECT_TRUE(phone.find(shown)) << shown;
  }
  phone.tapPicture("back");
  EXPECT_EQ(closed, 1);
}

}  // namespace
}  // namespace kx::room
