/*
 * Checks the helpers that the room's components share: short numbers, the list of seats, rule
 * pages, positions of seats, the small window, texts and panel moves. Most tests feed the
 * fixture's store with room information as JSON, or switch the game mode, and then ask the helper
 * again, so the steps within a test build on each other. The short numbers need no room and stand
 * in a plain table.
 */
#include <gmock/gmock.h>

#include "foundation/events/EventBus.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/StoreFixture.h"
#include "game_room/core/state/seatList.h"
#include "game_room/core/state/smallWindow.h"
#include "game_room/core/widgets/PanelMoves.h"
#include "game_room/core/widgets/boardParts.h"
#include "game_room/core/widgets/looks.h"
#include "game_room/core/widgets/micUsers.h"
#include "game_room/core/widgets/shortNumbers.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

class RoomUtil : public StoreFixture {};

TEST(ShortNumbers, printCountsInTheirOwnWays) {
  struct Case {
    Value count;
    std::string_view plain, rank, rankNoAdd, hot, unit;
  };
  for (const Case& c : {
           // The rows lie on both sides of each limit. Digits are cut and not rounded: 999,999
           // gives 99.9 and not 100. `shortNum` drops the decimal from a million on and stops at
           // 999+万 from ten million, where the ranks go on to 9999万. A text such as "12345" counts
           // as a number.
           Case{9999, "9999", "9999", "9999", "9999", ""},
           {10'000, "1.0万", "1.0万", "1.0万", "1.0", "万"},
           {"12345", "1.2万", "1.2万", "1.2万", "1.2", "万"},
           {999'999, "99.9万", "99.9万", "99.9万", "99.9", "万"},
           {1'234'567, "123万", "123.4万", "123.4万", "123.4", "万"},
           {10'000'000, "999+万", "1000万", "1000万", "1000.0", "万"},
           {99'999'999, "999+万", "9999万", "9999万", "9999.9", "万"},
           {100'000'000, "999+万", "9999万+", "9999万", "1.0", "亿"},
           {-20'000, "-20000", "-20000", "-20000", "-20000", ""},
           {"很多", "", "", "", "很多", ""},
           {"nil", "", "", "", "", ""},
           {{}, "", "", "", "", ""},
       }) {
    const ShortNumber hot = ShortHotNum(c.count);
    EXPECT_EQ(shortNum(c.count), c.plain);
    EXPECT_EQ(HBZShortNum(c.count), c.rank);
    EXPECT_EQ(HBZShortNumNoAdd(c.count), c.rankNoAdd);
    // Joined by a bar, number and unit are compared at once, and neither can slip into the other.
    EXPECT_EQ(hot.number + "|" + hot.unit, std::string(c.hot) + "|" + std::string(c.unit));
  }
}

// Both users sit without a role, so the mask alone decides whether the age is shown.
TEST_F(RoomUtil, aMaskAmongThoseWhoSitTellsNoAge) {
  const Person open{.kanuid = "5", .name = "open", .sex = "F", .age = 31};
  const Person masked{.kanuid = "6", .name = "masked", .sex = "M", .age = 32, .maskState = 1};
  chooseMicUser(room, {{open, SeatEntry::Others}, {masked, SeatEntry::Others}}, [](const Person&) {});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("masked"));
  EXPECT_TRUE(phone.shows("31"));
  EXPECT_FALSE(phone.shows("32"));
}

TEST_F(RoomUtil, listsWhoSitsWithTheirRoles) {
  // Writes each user as id and role, in the order of the list: 3 is the host, 1 the owner and 4
  // the own user.
  const auto roles = [this] {
    std::string all;
    const Value seats = getInSeatList(room);
    for (const Value& user : seats.items()) all += user["kanuid"].text() + ":" + user["role"].text() + " ";
    return all;
  };
  store.setRoomInfo(parseJson(R"({"model_type": 15, "owner": "3", "user_info": {"kanuid": "7"},
                                  "host_info": {"kanuid": "2", "name": "b", "sex": "M"}, "guest_info": {"kanuid": 3}})"));
  EXPECT_EQ(roles(), "2:3 3:1 7:4 ") << "the own user closes the list";
  EXPECT_EQ(getInSeatList(room)[2]["age"].num(), 20);
  // The own user is now the host as well. He is listed once, in the host's place, but keeps the
  // role 4.
  store.setHostInfo(parseJson(R"({"kanuid": "7"})"));
  EXPECT_EQ(roles(), "7:4 3:1 ");
  store.setGameMode(GameType::SSXL);
  EXPECT_EQ(roles(), "3:1 ") << "nobody gives himself gifts in this show";
}

TEST_F(RoomUtil, readsNewRulesOnTestPagesAlone) {
  for (const auto& [address, isNew] : {std::pair{"https://scripts/a.vela", false},
                                       {"https://scripts/VelaHotReload/a.vela", false},
                                       {"https://test-scripts/a.vela", true}}) {
    // The script's address belongs to the page, so each round opens one of its own. Only the host
    // name "test-scripts" counts, and the same pages get a debug log.
    const RoomContext other{phone.host.openPage({"KXWolfMain.vela", Value::map({{"url", address}}), ""}), settings};
    gotoRulePage(other, "room_rank", 500);
    EXPECT_EQ(phone.opened.back().find("test-scripts") != std::string::npos, isNew) << address;
    EXPECT_EQ(other.debugLog() != nullptr, isNew) << address;
  }
}

TEST_F(RoomUtil, findsSeatsBesideTheGame) {
  store.setRoomInfo(parseJson(R"({"model_type": 15, "host_info": {"kanuid": "2"}, "guest_info": {"kanuid": "3"}})"));
  // The seats' views normally answer these questions; here the handlers know only user 2. User 3
  // sits too but has no point, so he is missing from the list below.
  room.events().answer<GetHostOrGuestInfoWithPosition>(room.life(), [](const auto& q) -> std::optional<Point> {
    return q.kanuid == "2" ? std::optional(Point{10, 20}) : std::nullopt;
  });
  room.events().answer<GetHostOrGuestPosition>(room.life(), [](const auto& q) {
    return q.kanuid == "2" ? GetHostOrGuestPosition::Answer{1, {10, 20}, 60} : GetHostOrGuestPosition::Answer{};
  });
  ASSERT_EQ(getAllPositionGiftInfo(room).size(), 1u);
  EXPECT_EQ(getAllPositionGiftInfo(room)[0].point, (Point{10, 20}));
  EXPECT_EQ(getGameUserPosition(room, "2")->width, 60);
  EXPECT_FALSE(getGameUserPosition(room, "5"));
  // With the last argument a user without a seat gets a substitute point near the upper right
  // corner, at 276, 58, instead of nothing.
  EXPECT_EQ(getGameUserPosition(room, "5", true)->point, (Point{375 - 99, 24 + 34}));
  store.setGameMode(GameType::FourMediaAudio);
  EXPECT_TRUE(getAllPositionGiftInfo(room).empty());
}

TEST_F(RoomUtil, knowsTheSmallWindowOfThePhone) {
  // The running mode 106 is in the list of the room information, which admits the newer window.
  store.setRoomInfo(parseJson(R"({"model_type": 106, "quit_win_mode": ["15", "106"]})"));
  EXPECT_EQ(canSupportShowFloatWindow(room), SmallWindow::Newer);
  store.setGameMode(GameType::LCNM);
  EXPECT_EQ(canSupportShowFloatWindow(room), SmallWindow::None) << "the older window is not considered";
  // The older window is considered only when the host lacks the newer one, so this has to be
  // cleared before `Older` can come out.
  phone.host.wolf.showFloatV2 = nullptr;
  EXPECT_EQ(canSupportShowFloatWindow(room), SmallWindow::Older);
  for (const GameType game : {GameType::Kill12, GameType::Spy}) {
    store.setGameMode(game);
    EXPECT_EQ(canSupportShowFloatWindow(room), SmallWindow::None) << "these are never played from a window";
  }
  // Back to a game that was given a window above, so that the missing function alone explains the
  // last `None`.
  store.setGameMode(GameType::LCNM);
  phone.host.wolf.showFloat = nullptr;
  EXPECT_EQ(canSupportShowFloatWindow(room), SmallWindow::None);
}

TEST_F(RoomUtil, coversThePageWithEffects) {
  const Rect tall = initAnimationPlayerSize(room);
  EXPECT_EQ(tall.height, 812);
  // The page is 375 wide and the effect 456.5, so 40.8 points are cut off at either side and the
  // middle stays at 187.5.
  EXPECT_NEAR(tall.width, 812 * 375. / 667, 0.01);
  EXPECT_NEAR(tall.center().x, 187.5, 0.01);
}

TEST_F(RoomUtil, speaksOfTheRunningGame) {
  // The list of rank types opens type 1, which mode 17 uses. The game set below has no open rank
  // and falls back to the general text.
  store.setRoomInfo(parseJson(R"({"model_type": 17, "model_rank_type_list": [1]})"));
  EXPECT_EQ(getModeRankEntranceInfo(room), "成为最佳猎人");
  store.setGameMode(GameType::Spy);
  EXPECT_EQ(getModeRankEntranceInfo(room), "魅力之星");
  EXPECT_EQ(convertSecondToDate(room, 1767110400), "2025-12-31");  // midnight in Beijing
  // One second earlier is still the day before, by the user's clock and not by UTC, where both
  // times lie on the 30th.
  EXPECT_EQ(convertSecondToDate(room, 1767110399), "2025-12-30");
}

TEST_F(RoomUtil, movesOnePanelAtATime) {
  HostView& sheet = phone.window().add<HostView>().size(300, 200).bottom(0);
  PanelMoves moves(room.page());
  std::string ends;
  moves.bottomWithUpAnimation(sheet, true, [&](bool in) { ends += in ? "in " : "out "; });
  // While the first move runs, a second one of this kind is refused and its callback is never
  // called.
  moves.bottomWithUpAnimation(sheet, false, [&](bool) { ends += "never "; });
  phone.advance(0.1);
  // Still on its way up; the shift is what is left below the final place.
  EXPECT_GT(sheet.motion().shift.y, 0);
  phone.advance(0.2);
  EXPECT_EQ(sheet.motion().shift.y, 0);
  moves.centerEnterAnimation(sheet, false, [&](bool in) { ends += in ? "in " : "out "; });
  // This slide is accepted although the other move has just begun. It is the shorter one, so
  // "aside" is reported before "out".
  moves.playSlideOutAnimation_RightToLeft(sheet, PanelMoves::Slide::OutToLeft, [&] { ends += "aside "; });
  phone.advance(0.19);
  // Moved aside by its own width of 300.
  EXPECT_EQ(sheet.motion().shift.x, -300);
  phone.advance(0.2);
  EXPECT_EQ(ends, "in aside out ");
}

}  // namespace
}  // namespace kx::room
