/*
 * Drives the room's entrances on a simulated phone: the cube, the activity, the vote and the red
 * packet. A test prepares the service's answers or failures, hands data to an entrance or posts
 * events, and then moves the phone's clock or lets it take a turn. What came of it is read from
 * the views' places, the pages opened and the recorded calls. Time passes only when a test says
 * so, which makes countdowns and retries exact.
 */
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/ChannelEvents.h"
#include "game_room/parts/activities/ActivityFixture.h"
#include "game_room/parts/activities/entrances/KXWolfComponentCube.h"
#include "game_room/parts/activities/entrances/KXWolfRoomComponentRedPacketPresenter.h"
#include "game_room/parts/activities/entrances/TopRightEntrance.h"
#include "platform/services/HostWebView.h"

namespace kx::room {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

constexpr const char* Box = "v1/vgift/giftbox/index";

class Entrances : public ActivityFixture {
 protected:
  // In this mode the cube stands at the right (isleft=0) and the activity below the top bar may
  // show. Tests that need another layout change the mode themselves.
  Entrances() { room.store().setGameMode(GameType::XL); }
};

// ---- The magic cube

TEST_F(Entrances, cubeShowsWhatTheGiftBoxSays) {
  // The first question asks for the fly-in (getCartoon 1). The address has a query already, so
  // isleft is joined with "&"; a bare "box" gets "?" in the later tests.
  KXWolfComponentCube cube(room);
  answer(Box, R"({"showWebview": 1, "status": 1, "url": "box?a=1", "cartoon": {"bigIcon": "cube"}})");
  cube.loadMagicCubeInfoBefore({});
  phone.advance(0.1);
  EXPECT_EQ(sent(Box, "getCartoon"), "1");
  EXPECT_TRUE(cube.isEntranceShowing());
  EXPECT_EQ(phone.lastCall("web.load")["url"], "box?a=1&isleft=0");
  EXPECT_TRUE(phone.find<HostWebView>()->isHidden()) << "it flies in first";
  // The web view is hidden while the cube flies in, and three seconds are enough for that to end.
  phone.advance(3);
  EXPECT_FALSE(phone.find<HostWebView>()->isHidden());

  // Empties the record, so that the next check sees only what the event caused.
  take();
  // The room's id arrives as text here and as a number further down, and both have to match room
  // 100. The page gets info as JSON text inside the message, not as an object.
  room.events().post(UpdateCube{parseJson(R"({"roomid": "100", "showWebview": 1, "status": 1, "info": {"a": 1}})")});
  EXPECT_THAT(take(), Contains(R"(web wheel_data_change {"info":"{\"a\":1}","category":"2001"})"));
  room.events().post(UpdateCube{parseJson(R"({"roomid": "9", "showWebview": 1, "status": 0})")});
  EXPECT_TRUE(cube.isEntranceShowing()) << "another room's";
  room.events().post(UpdateCube{parseJson(R"({"roomid": 100, "showWebview": 1, "status": 0})")});
  EXPECT_FALSE(cube.isEntranceShowing());
  EXPECT_THAT(take(), Contains(R"(scripts NTF_KX_ROOM_YYL_ENTRANCE_CHANGED {"status":"0"})"));
  // Opening again asks the service once more, now with getCartoon 0. As nothing flies in, the web
  // view has to be visible after 0.1 seconds already.
  room.events().post(UpdateCube{parseJson(R"({"roomid": 100, "showWebview": 1, "status": 1})")});
  phone.advance(0.1);
  EXPECT_EQ(sent(Box, "getCartoon"), "0");
  EXPECT_TRUE(cube.isEntranceShowing() && !phone.find<HostWebView>()->isHidden());
}

TEST_F(Entrances, cubeThatWasClosedMeanwhileStaysSo) {
  KXWolfComponentCube cube(room);
  // The answer is held back so that the closing event falls between question and answer. The
  // answer still says status 1, but it is older than the event and must not open the cube.
  phone.http.hold(Box);
  cube.loadMagicCubeInfoBefore({});
  room.events().post(UpdateCube{parseJson(R"({"roomid": 100, "showWebview": 1, "status": 0})")});
  phone.http.answer(Box, parseJson(R"({"ec": 0, "data": {"showWebview": 1, "status": 1, "url": "box"}})"));
  phone.advance(0.1);
  EXPECT_FALSE(cube.isEntranceShowing());
}

TEST_F(Entrances, cubeShowsWhatItWasGivenUntilAnAnswerComes) {
  // Two cases: data with an address show their page although the first question fails, while empty
  // data show nothing. Either way the retry's answer, due within five seconds, must replace the
  // page.
  for (const auto& [given, shown] : {std::pair{R"({"showWebview": 1, "url": "given"})", 1}, {"{}", 0}}) {
    KXWolfComponentCube cube(room);
    phone.http.fail(Box);
    // Without this the second round would also count the loads of the first.
    phone.calls.clear();
    cube.loadMagicCubeInfoBefore(parseJson(given));
    phone.advance(1);
    EXPECT_EQ(cube.isEntranceShowing(), shown == 1);
    EXPECT_EQ(phone.count("web.load"), shown);
    answer(Box, R"({"showWebview": 1, "status": 1, "url": "box"})");
    phone.advance(5);
    EXPECT_TRUE(cube.isEntranceShowing());
    EXPECT_EQ(phone.lastCall("web.load")["url"], "box?isleft=0");
  }
}

TEST_F(Entrances, cubeStaysAsItIsAfterALateRefusal) {
  KXWolfComponentCube cube(room);
  phone.http.fail(Box);
  cube.loadMagicCubeInfoBefore(parseJson(R"({"showWebview": 1, "url": "given"})"));
  phone.advance(1);
  phone.http.on(Box, parseJson(R"({"errcode": 5})"));
  phone.advance(5);
  // The failed question and one retry make two. The refusal isn't asked about again in this time,
  // and it neither closes the cube nor loads the given page a second time.
  EXPECT_EQ(phone.http.count(Box), 2);
  EXPECT_EQ(phone.count("web.load"), 1);
}

TEST_F(Entrances, cubeThatWasClosedStaysSoAfterALateAnswer) {
  KXWolfComponentCube cube(room);
  phone.http.fail(Box);
  cube.loadMagicCubeInfoBefore(parseJson(R"({"showWebview": 1, "url": "given"})"));
  phone.advance(1);
  // The closing falls between the failed question and its retry. A retry that succeeds must not
  // bring back what was closed.
  phone.host.events.post(channel::CloseCubeWebView, eventMessage());
  answer(Box, R"({"showWebview": 1, "status": 1, "url": "box"})");
  phone.advance(5);
  EXPECT_FALSE(cube.isEntranceShowing());
}

TEST_F(Entrances, cubeStandsWhereTheGameLeavesRoom) {
  KXWolfComponentCube cube(room);
  answer(Box, R"({"showWebview": 1, "status": 1, "url": "box"})");
  store.setGameMode(GameType::Kill6);
  cube.loadMagicCubeInfoBefore({});
  phone.advance(0.1);
  const HostView& frame = *phone.find<HostWebView>()->parent();
  EXPECT_EQ(phone.lastCall("web.load")["url"], "box?isleft=1");
  // On a page of 375 by 812 the cube is 10 from the left, with its top at 812 - 49 - 65 = 698.
  EXPECT_EQ(frame.frameInWindow(), (Rect{10, 812 - 49 - 65, 114, 65}));
  store.setGameMode(GameType::XL);
  cube.changePosition();
  phone.turn();
  // The other mode puts it at x = 375 - 10 - 114 = 251 and y = 812 - 49 - 210 - 65 = 488.
  const Rect right{375 - 10 - 114, 812 - 49 - 210 - 65, 114, 65};
  EXPECT_EQ(frame.frameInWindow(), right);
  take();
  // A short move of 3 points still counts as a tap and reaches the page as a click.
  phone.drag(right.center(), right.center() + Point{3, 0}, 0.05);
  EXPECT_THAT(take(), ElementsAre("web wolf_cube_click {}"));
  // A real drag sends no click. Let go at x = 100, the cube slides to the nearer side and rests 10
  // from the edge.
  phone.drag(right.center(), {100, 300});
  phone.advance(0.5);
  EXPECT_EQ(frame.frameInWindow().x, 10);
  EXPECT_THAT(take(), IsEmpty());
  // Undoes the user's move, so that the cube keeps to the right edge when the page grows to 800.
  cube.changePosition();
  phone.unfold({800, 1000});
  phone.turn();
  EXPECT_EQ(frame.frameInWindow().right(), room.page().window().size().width - 10) << "the game's word is the newer";
  cube.closeAllMagicCubeEntrance();
  EXPECT_EQ(phone.count("web.destroy"), 1);
}

TEST_F(Entrances, cubeOfReturningUsersDoesNotFlyInAgain) {
  const Value from = Value::map({{"inner_source", "new-xiaochuang"}});
  // The stored word decides: "0" asks without the fly-in, an empty one asks with it. It is stored
  // before the cube loads, since the question already carries the result.
  for (const auto& [before, asked] : {std::pair{"0", "0"}, {"", "1"}}) {
    RoomContext again(phone.host.openPage({"", from, ""}), settings);
    again.layers().initContainer();
    again.bridge().setBusinessDataToNative("isFirstShowMagicCube", before);
    KXWolfComponentCube cube(again);
    cube.loadMagicCubeInfoBefore({});
    phone.advance(0.1);
    EXPECT_EQ(sent(Box, "getCartoon"), asked) << before;
  }
}

// ---- Below the top bar

TEST_F(Entrances, activityEndsWithItsTime) {
  KXWolfComponentFloatActiveView activity(room);
  activity.updateFloatActiveData({});
  EXPECT_FALSE(activity.isThere());
  // 3725 seconds are 1 hour, 2 minutes and 5 seconds.
  activity.updateFloatActiveData(parseJson(R"({"icon": "trophy", "duration": 3725, "gotoUrl": "[x|url|there]"})"));
  phone.turn();
  EXPECT_TRUE(phone.shows("01:02:05"));
  phone.tapPicture("trophy");
  EXPECT_THAT(phone.opened, ElementsAre("[x|url|there]"));
  store.setGameMode(GameType::Spy);
  activity.changeHideState();
  phone.turn();
  EXPECT_FALSE(phone.findPicture("trophy"));
  store.setGameMode(GameType::XL);
  activity.changeHideState();
  // New data start a new countdown in place of the old one. Two seconds show 00:00:01 after one,
  // and after 2.1 the entrance is gone altogether, not just hidden.
  activity.updateFloatActiveData(parseJson(R"({"icon": "trophy", "duration": 2})"));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("00:00:01"));
  phone.advance(1.1);
  EXPECT_FALSE(activity.isThere());
}

TEST_F(Entrances, voteEndsOnlyByItsOwnId) {
  bool hasOther = true;
  KXWolfComponentVoteBoxView vote(room, [&] { return hasOther; });
  const auto tell = [&](std::string_view data) {
    vote.updateFloatActiveData(parseJson(data));
    phone.turn();
  };
  tell(R"({"id": 1, "type": 0, "desc": "投票中"})");
  // The top is at 159 while another entrance stands above the vote.
  EXPECT_EQ(phone.find("投票中")->parent()->frameInWindow().y, 24 + 75 + 10 + 50);
  // Type 1 ends a vote, but only the one with the same id, so the end of vote 2 leaves vote 1
  // standing.
  tell(R"({"id": 2, "type": 1})");
  EXPECT_TRUE(phone.shows("投票中"));
  tell(R"({"id": 1, "type": 1, "desc": "投票中"})");
  EXPECT_FALSE(phone.shows("投票中"));
}

// ---- Red packets

TEST_F(Entrances, redPacketCountsDownUntilItOpens) {
  KXWolfRoomComponentRedPacketPresenter packet(room);
  packet.showRedPacketGravityButton(parseJson(R"({"rid": 1, "status": 1, "time": 65, "red_bag_goto": "[x|url|one]"})"),
                                    true);
  phone.turn();
  EXPECT_TRUE(phone.shows("1:05") && phone.findPicture("red_packet_wait"));
  // When the wait of 65 seconds is over the packet doesn't open by itself. It shows a text until
  // an event brings status 2.
  phone.advance(65);
  EXPECT_TRUE(phone.shows("马上开抢"));
  room.events().post(UpdateRedPacket{parseJson(R"({"rid": 1, "status": 2})")});
  phone.turn();
  EXPECT_TRUE(phone.findPicture("red_packet_open"));
  EXPECT_FALSE(phone.shows("马上"));
  // A newer packet takes the place of the one that shows. Its red_type picks other pictures, and
  // its interval of 9 seconds is counted down as 0:09.
  room.events().post(UpdateRedPacket{
      parseJson(R"({"rid": 2, "status": 2, "interval": 9, "red_type": 2, "red_bag_goto": "[x|url|two]"})")});
  phone.turn();
  EXPECT_TRUE(phone.shows("0:09") && phone.findPicture("system_packet_open"));
  EXPECT_THAT(take(), Contains(HasSubstr(R"(refresh_red_packet {"info":{"rid":2,"status":2,"interval":9)")));
  tap("0:09");
  EXPECT_THAT(phone.opened, ElementsAre("[x|url|two]")) << "that of the packet that shows";
  EXPECT_EQ(buttons().back(), "redpacket003");
  // This packet names no page, so a tap must open nothing, and the list of opened pages stays at
  // one.
  room.events().post(UpdateRedPacket{parseJson(R"({"rid": 3, "status": 2, "interval": 8})")});
  phone.advance(1);
  tap("0:07");
  EXPECT_EQ(phone.opened.size(), 1u) << "not the page of the packet before";
  room.events().post(UpdateRedPacket{parseJson(R"({"rid": 3, "status": 3})")});
  phone.turn();
  EXPECT_FALSE(phone.findPicture("packet"));
}

TEST_F(Entrances, redPacketOutlivesAnother) {
  KXWolfRoomComponentRedPacketPresenter packet(room);
  packet.showRedPacketGravityButton(parseJson(R"({"rid": 1, "status": 2, "time": 90, "red_bag_goto": "[x|url|one]"})"),
                                    true);
  // The end of packet 2 must neither remove packet 1 nor leave its own address behind.
  room.events().post(UpdateRedPacket{parseJson(R"({"rid": 2, "status": 3, "red_bag_goto": "[x|url|two]"})")});
  phone.turn();
  tap("1:30");
  EXPECT_THAT(phone.opened, ElementsAre("[x|url|one]"));
  // The first end removes the packet. The second comes when none shows and must change nothing.
  for (const char* end : {R"({"rid": 1, "status": 3})", R"({"rid": 2, "status": 3})"}) {
    room.events().post(UpdateRedPacket{parseJson(end)});
    phone.turn();
    EXPECT_FALSE(phone.findPicture("packet")) << end;
  }
}

// The room's own word about its packet comes late.
TEST_F(Entrances, redPacketFollowsTheNewestWord) {
  KXWolfRoomComponentRedPacketPresenter packet(room);
  const auto push = [this](std::string_view json) { room.events().post(UpdateRedPacket{parseJson(json)}); };
  // The end arrives before the room's own data for the same packet, so it has to be remembered by
  // id even though nothing shows yet.
  push(R"({"rid": 1, "status": 3})");
  packet.showRedPacketGravityButton(parseJson(R"({"rid": 1, "status": 1, "time": 65})"), true);
  phone.turn();
  EXPECT_FALSE(phone.findPicture("packet")) << "it was over by then";
  // The event knows the state but no page, the later data know the page but an older state. The
  // packet must stay open with its 9 seconds and still take the address.
  push(R"({"rid": 2, "status": 2, "interval": 9})");
  packet.showRedPacketGravityButton(parseJson(R"({"rid": 2, "status": 1, "time": 65, "red_bag_goto": "[x|url|two]"})"),
                                    true);
  phone.turn();
  EXPECT_TRUE(phone.findPicture("red_packet_open"));
  tap("0:09");
  EXPECT_THAT(phone.opened, ElementsAre("[x|url|two]"));
}

TEST_F(Entrances, redPacketMakesWayUnlessItWasMoved) {
  KXWolfRoomComponentRedPacketPresenter packet(room);
  bool cube = true;
  packet.setCheckCubeEntranceStatusCallFunc([&] { return cube; });
  packet.showRedPacketGravityButton(parseJson(R"({"rid": 1, "status": 2})"), true);
  phone.turn();
  const auto place = [&] { return phone.findPicture("red_packet_open")->parent()->frameInWindow(); };
  const auto cubeShows = [&](const char* status) {
    phone.host.events.post("NTF_KX_ROOM_YYL_ENTRANCE_CHANGED", eventMessage(Value::map({{"status", status}})));
    phone.advance(0.5);
  };
  // With the cube there x is 375 - 55 - 75 = 245. Once the cube is gone the packet moves to 320,
  // which is 10 from the right edge, and it goes back to 242 when the cube returns.
  EXPECT_EQ(place(), (Rect{375 - 55 - 75, 812 - 194 - 55, 45, 55}));
  cubeShows("0");
  EXPECT_EQ(place().x, 320);
  cubeShows("1");
  EXPECT_EQ(place().x, 320 - 78);
  // Dropped near the left, it settles at x = 10. From then on the cube's coming and going must not
  // move it.
  phone.drag(place().center(), {60, 400});
  phone.advance(0.5);
  cubeShows("0");
  EXPECT_EQ(place().x, 10) << "the user has put it there";
  // An explicit change of place still counts after the user's move: x is 88 and y is 812 - 76 - 55
  // = 681.
  packet.changePosition(false);
  phone.turn();
  EXPECT_EQ(place(), (Rect{88, 812 - 76 - 55, 45, 55}));
  room.events().post(UpdateRedPackageHierarchy{});
  phone.turn();
  EXPECT_TRUE(phone.findPicture("red_packet_open")->isInside(room.layers().getLayerView(LAYER::WINDOW)));
}

TEST_F(Entrances, redPacketStaysAtItsSideWhenThePhoneIsUnfolded) {
  KXWolfRoomComponentRedPacketPresenter packet(room);
  packet.showRedPacketGravityButton(parseJson(R"({"rid": 1, "status": 2})"), true);
  const auto place = [&] { return phone.findPicture("red_packet_open")->parent()->frameInWindow(); };
  // The distances to the right and lower edges stay the same: 800 by 1000 gives x = 745 and y =
  // 751, 375 by 667 gives 320 and 418.
  for (const Size screen : {Size{800, 1000}, {375, 667}, {375, 812}}) {
    phone.unfold(screen);
    phone.turn();
    const Size page = room.page().window().size();
    EXPECT_EQ(place(), (Rect{page.width - 55, page.height - 194 - 55, 45, 55})) << screen.width;
  }
  // After a drag to the left the packet keeps to that side, also on the wider page.
  phone.drag(place().center(), {60, 400});
  phone.advance(0.5);
  phone.unfold({800, 1000});
  phone.turn();
  EXPECT_EQ(place().x, 10) << "the user has put it there";
}

}  // namespace
}  // namespace kx::room
