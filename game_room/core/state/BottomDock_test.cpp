/*
 * Drives the dock through the store of the fixture: the gift's red packets, the countdown of the
 * hand game on a clock that the test moves, and the requests to the mode.
 */
#include "game_room/core/state/BottomDock.h"

#include "game_room/core/state/StoreFixture.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

using Dock = StoreFixture;

TEST_F(Dock, countsRedPacketsOfItsGift) {
  struct Case {
    const char* info;
    std::string count;
    bool opens;
  };
  // A count of 0 gives an empty text, not "0". The button opens at type 3 whether or not a count
  // is there.
  for (const auto& [info, count, opens] :
       {Case{"{}", "", false}, Case{R"({"bottom_gift": {"num": "3", "type": 3}})", "3", true},
        Case{R"({"new_bottom_gift": {"num": 0, "type": "1"}})", "", false},
        Case{R"({"new_bottom_gift": {"num": 2}})", "2", false}}) {
    store.setRoomInfo(parseJson(info));
    EXPECT_EQ(store.dock.getShowSendRedNumber(), count) << info;
    EXPECT_EQ(store.dock.getShowSendRedEnter(), opens) << info;
  }
}

TEST_F(Dock, startsTheHandGamesCountdownOnceForEachRoom) {
  const auto ends = [&] { return std::stoll(phone.host.preferences.get("handle_game_time", "0")) - 1'000'000; };
  // The half second is cut off before the 60 are added, so the end is a whole number.
  phone.host.setUnixTime(1'000'000.5);
  store.dock.setHandleGameEntrance("", "nothing to open");
  EXPECT_EQ(store.dock.handleGameInfo().handleDesc, "");
  store.dock.setHandleGameEntrance("goto", "play");
  EXPECT_EQ(ends(), 60);
  phone.advance(10);
  store.dock.setHandleGameEntrance("goto", "play on");
  EXPECT_EQ(ends(), 60);
  EXPECT_EQ(store.dock.handleGameInfo().handleDesc, "play on");
  store.setRoomId("101");
  store.dock.setHandleGameEntrance("goto", "play");
  // Ten seconds have passed, so the new room's countdown ends at 10 + 60.
  EXPECT_EQ(ends(), 70);
}

TEST_F(Dock, asksTheModeAtEachTap) {
  Binder binder;
  int asked = 0;
  binder.watch([&] { return store.dock.sudGameSwitcher(); }, [&] { ++asked; });
  store.dock.showSudGameSwitcher(Value::map({{"show", true}}));
  store.dock.showSudGameSwitcher(Value::map({{"show", true}}));
  // Without a record a new empty map is sent, which still counts as a request.
  store.dock.showSudGameSwitcher({});
  EXPECT_EQ(asked, 3);
}

}  // namespace
}  // namespace kx::room
