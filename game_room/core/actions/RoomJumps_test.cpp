/*
 * Checks where jumps lead and how the room is left on the way. The first test asks classifyJump
 * alone; the others send jumps through jumptoOtherRoom from a simulated room "100" that starts
 * below an empty page. Time passes only by phone.advance, so the waits in RoomJumps.cpp can be
 * checked to a hundredth of a second. The fixture gathers in `left` how the room was left, and
 * phone.opened shows which gotos were followed.
 */
#include "game_room/core/actions/RoomJumps.h"

#include <gmock/gmock.h>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

// Names the package but no room, so only Jump::roomId can make it lead here. The inner quotes are
// escaped because "prm" is itself a string of JSON.
constexpr std::string_view ToRoom =
    R"({"m":{"a":"goto_universal_velapage","prm":"{\"url\":\"http://a/Other.vela?_abid=1000538\"}"}})";
// Carries the other package parameter, `_ibid`, so that both ways of naming the package are tried.
constexpr std::string_view ToSmallRoom =
    R"({"m":{"a":"goto_universal_velapage","prm":"{\"url\":\"http://a/Other.vela?_ibid=1000537&entry=loveSmallRoom\"}"}})";
// The room is a number here, and is compared as text with "100".
constexpr std::string_view ToThisRoom =
    R"({"m":{"a":"goto_universal_velapage","prm":"{\"url\":\"http://a/Other.vela?_abid=1000538\",\"roomid\":100}"}})";
constexpr std::string_view ToFeed = R"({"m":{"a":"goto_feed","prm":"{}"}})";
// The id alone isn't enough: leadsIntoPackage also wants "goto_universal_velapage" in the text.
constexpr std::string_view ToWeb = "http://a/Other.vela?_abid=1000538";  // whatever it is called

TEST(RoomJumps, knowsWhereAGotoLeads) {
  using enum JumpRoad;
  using enum JumpKind;
  const auto of = [](std::string_view text, std::string id = "", JumpKind kind = Over) {
    return classifyJump({.gotoText = std::string(text), .roomId = std::move(id), .kind = kind}, "100");
  };
  EXPECT_EQ(of(""), Nowhere);
  EXPECT_EQ(of("blank"), Blank);
  EXPECT_EQ(of(ToRoom), BigRoom);
  EXPECT_EQ(of(ToRoom, "101"), BigRoom);
  // The room is compared before the kind matters: within the package, even Instead doesn't leave a
  // room for itself.
  EXPECT_EQ(of(ToRoom, "100", Instead), SameRoom);
  EXPECT_EQ(of(ToThisRoom), SameRoom) << "a board's row leads to whoever is here, too";
  // A room named by the caller goes before the one in the goto: 101 counts, not 100.
  EXPECT_EQ(of(ToThisRoom, "101"), BigRoom);
  // After a farewell the goto's own room isn't read, so the same text now leads away and back in.
  EXPECT_EQ(classifyJump({.gotoText = std::string(ToThisRoom), .isFarewell = true}, "100"), BigRoom);
  // The small room is recognised before the ids are compared, so "100" changes nothing.
  EXPECT_EQ(of(ToSmallRoom, "100"), SmallRoom);
  EXPECT_EQ(of(ToFeed), Above);
  EXPECT_EQ(of(ToFeed, "", OverLater), Above);
  EXPECT_EQ(of(ToFeed, "", Instead), Away);
  EXPECT_EQ(of(ToWeb, "", Instead), Away);
}

class JumpTest : public testing::Test {
 protected:
  // A room page that says how it is left.
  struct RoomPage : Page {
    RoomPage(PageHost& page, JumpTest& test) : room(page, test.settings) {
      // Points to the newest room page, so a test that opens the page again goes on with the new
      // room.
      test.room = &room;
      room.store().setRoomInfo(parseJson(R"({"roomid": "100", "model_type": 15})"));
      room.store().roomStatus = KX_WOLF_ROOM_STATUS::Init;
      room.events().on<LeaveRoom>(room.life(), [this, &test](const LeaveRoom& how) {
        // The status tells the two ways apart: leaveForRoom sets Destroy before it posts
        // LeaveRoom, which gives "silent", while leave() posts first, which gives "reports".
        test.left += room.store().roomStatus == KX_WOLF_ROOM_STATUS::Init ? "reports" : "silent";
        // Reads `favorite` whenever there is a leaveReason, so a test must set both or neither.
        // The way into a small room passes on neither, hence a bare "reports".
        if (how.leaveReason) test.left += " " + std::to_string(*how.favorite) + " " + std::to_string(*how.leaveReason);
      });
    }
    RoomContext room;
  };

  JumpTest() {
    phone.host.user.id = "7";
    phone.host.navigator.add("KXWolfMain.vela",
                             [this](PageHost& page) { return std::make_unique<RoomPage>(page, *this); });
    phone.open("KXWolfMain.vela");
    phone.openEmpty();  // a page above the room
  }
  void jump(std::string_view to, JumpKind kind) {
    jumptoOtherRoom(*room, {.gotoText = std::string(to), .kind = kind, .favorite = 1, .leaveReason = 9});
  }
  std::size_t pages() const { return phone.host.navigator.pages().size(); }

  RoomSettings settings;
  RoomContext* room = nullptr;
  std::string left;
  // Stands last so that it is destroyed first: its pages refer to the settings and to `left`.
  TestHost phone;
};

TEST_F(JumpTest, leavesAsTheRoadAsks) {
  struct Case {
    std::string_view to;
    JumpKind kind;
    // Settling alone takes 0.5 seconds; OverLater adds PageClosing, 0.8 + 0.5 = 1.3.
    double seconds;  // until the next page opens
    std::string_view leaves;
  };
  for (const Case& c : {Case{ToRoom, JumpKind::Over, 0.5, "silent"},
                        {ToRoom, JumpKind::OverLater, 1.3, "silent"},
                        {ToSmallRoom, JumpKind::OverLater, 1.3, "reports"},
                        {ToFeed, JumpKind::Instead, 0.5, "reports 1 9"},
                        {ToWeb, JumpKind::Instead, 0.5, "reports 1 9"}}) {
    left.clear(), phone.opened.clear();
    jump(c.to, c.kind);
    jump(c.to, c.kind);  // changes nothing but what is said
    // Looks 0.01 seconds before the time and 0.01 after it, so a wait that is too short fails as
    // well as one that is too long.
    phone.advance(c.seconds - 0.01);
    EXPECT_THAT(phone.opened, testing::IsEmpty()) << c.to;
    phone.advance(0.02);
    EXPECT_THAT(phone.opened, testing::ElementsAre(c.to));
    // Compares only the beginning: where leave() is used, the second jump posts LeaveRoom once
    // more, by then with Destroy, which adds "silent".
    EXPECT_TRUE(left.starts_with(c.leaves)) << left;
    EXPECT_EQ(pages(), 0u) << "the next page takes the room's place";
    phone.open("KXWolfMain.vela");
  }
}

// Between the tap and the jump somebody may open something else.
TEST_F(JumpTest, closesNothingButTheRoom) {
  const struct {
    std::string_view to;
    std::size_t opened;
    const char* left;
  } cases[] = {{ToRoom, 0, ""}, {ToSmallRoom, 1, "reports"}};
  for (const auto& each : cases) {
    jump(each.to, JumpKind::Over);
    // Falls within the 0.5 seconds of Settling: the room has been uncovered, but the jump hasn't
    // led on yet.
    phone.advance(0.3);
    const PageHost& his = phone.openEmpty();
    phone.advance(1);
    EXPECT_EQ(phone.opened.size(), each.opened) << each.to;
    EXPECT_EQ(left.substr(0, 7), each.left);
    EXPECT_EQ(phone.host.navigator.top(), &his);
    // The way to a large room is given up, so the room and his page remain, 2 - 0. The way to a
    // small room has already left, so only the room's page closes, 2 - 1.
    EXPECT_EQ(pages(), 2 - each.opened) << "whoever has left is in no room";
  }
}

// A hut opens by itself for two who have found each other, also when one of them has just tapped on another room.
TEST_F(JumpTest, leadsSomewhereWhoeverHasLeft) {
  const struct {
    const char* name;
    bool sits;
    // The first jump decides at 0.5 seconds. At 0.1 the farewell comes before that, and the first
    // jump then finds the room left and stops; at 0.8 the question is already standing.
    double later;
  } cases[] = {{"without a seat", false, 0.1}, {"before the question", true, 0.1}, {"after the question", true, 0.8}};
  for (const auto& [name, sits, later] : cases) {
    phone.opened.clear();
    // The same id as the phone's own user, "7", which gives him the host's seat.
    if (sits) room->store().setHostInfo(parseJson(R"({"kanuid": 7})"));
    jump(ToRoom, JumpKind::Over);
    phone.advance(later);
    jumptoOtherRoom(*room, {.gotoText = std::string(ToSmallRoom), .isFarewell = true});
    phone.advance(2);
    EXPECT_THAT(phone.opened, testing::ElementsAre(ToSmallRoom)) << name;
    phone.open("KXWolfMain.vela");
  }
}

TEST_F(JumpTest, opensOtherPagesAboveTheRoom) {
  // A page above the room needs nothing uncovered, so it opens at once in spite of OverLater.
  jump(ToFeed, JumpKind::OverLater);
  phone.turn();
  EXPECT_THAT(phone.opened, testing::ElementsAre(ToFeed));
  jump("blank", JumpKind::Instead);
  phone.turn();
  // As the jump names the room, stayHere only posts the toast, and the empty page stays on top.
  jumptoOtherRoom(*room, {.gotoText = std::string(ToRoom), .roomId = "100"});
  phone.advance(2);
  EXPECT_THAT(phone.toasts, testing::ElementsAre("您已在当前房间", "您已在当前房间")) << "each tap has its answer";
  EXPECT_EQ(phone.opened.size(), 1u);
  EXPECT_EQ(left, "");
  EXPECT_EQ(pages(), 2u);
}

TEST_F(JumpTest, staysDuringACall) {
  bool isCalling = true;
  // Captured by reference, so the call can end in the middle of the test.
  phone.host.wolf.mediaBusy = [&isCalling](bool) { return isCalling; };
  for (const std::string_view to : {ToRoom, ToSmallRoom}) {
    jump(to, JumpKind::Instead);
    phone.advance(2);
    EXPECT_THAT(phone.opened, testing::IsEmpty());
    EXPECT_EQ(left, "");
  }
  isCalling = false;
  // Goes through at once, as a jump that the call stopped returns before begin() and leaves no
  // Rest to wait for.
  jump(ToRoom, JumpKind::Instead);
  phone.advance(2);
  EXPECT_THAT(phone.opened, testing::ElementsAre(ToRoom));
}

TEST_F(JumpTest, asksWhoHasASeat) {
  room->store().setHostInfo(parseJson(R"({"kanuid": 7})"));
  jump(ToRoom, JumpKind::Over);
  phone.advance(0.8);
  EXPECT_TRUE(phone.shows("您正在麦上，是否跳转前往？"));
  phone.tap("取消");
  // Brings the time since the first jump to 1.8 seconds, past the Rest of 1; a jump before that
  // would be ignored.
  phone.advance(1);
  EXPECT_EQ(left, "");
  for (int time = 0; time < 2; ++time) {  // the second comes from outside, and there is one question still
    jump(ToRoom, JumpKind::Over);
    phone.advance(2);
  }
  // askOnSeat drops the older question before it asks, so two jumps leave one dialog.
  EXPECT_EQ(phone.window().above(PageWindow::Above::Dialog).children().size(), 1u);
  phone.tap("前往");
  EXPECT_EQ(left, "silent");
  EXPECT_THAT(phone.opened, testing::ElementsAre(ToRoom));
}

// The question belongs to the way into another large room alone.
TEST_F(JumpTest, asksNobodyElse) {
  // Both take leaveAndOpen, which doesn't look at seats: the first for its small room, the second
  // because Instead leads Away.
  for (const std::string_view to : {ToSmallRoom, ToFeed}) {
    left.clear(), phone.opened.clear();
    // Set in each round, as the page opened at its end brings a new room without a host.
    room->store().setHostInfo(parseJson(R"({"kanuid": 7})"));
    jump(to, JumpKind::Instead);
    phone.advance(2);
    EXPECT_TRUE(left.starts_with("reports")) << left;
    EXPECT_THAT(phone.opened, testing::ElementsAre(to));
    phone.open("KXWolfMain.vela");
  }
}

// The page that opens finds him first: he may have gone.
TEST_F(JumpTest, leavesForAFriendOnlyWhenHeIsFound) {
  constexpr std::string_view ToFriend =
      R"({"m":{"a":"goto_universal_velapage","prm":"{\"url\":\"http://a/Other.vela?_abid=1000538\",\"enter_type\":2}"}})";
  jump(ToFriend, JumpKind::OverLater);
  phone.advance(2);
  EXPECT_THAT(phone.opened, testing::ElementsAre(ToFriend));
  // With enter_type 2, leaveForRoom opens the page above and returns before it sets Destroy or
  // posts LeaveRoom.
  EXPECT_EQ(left, "");
  EXPECT_EQ(pages(), 1u) << "the room itself";
}

}  // namespace
}  // namespace kx::room
