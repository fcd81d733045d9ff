#include <gmock/gmock.h>

#include "desktop/games/offerGames.h"
#include "game_hall/pages.h"
#include "game_room/pages.h"
#include "local_service/attach.h"
#include "platform/services/HostUserProfile.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

// A whole visit: the pages, the service, and the tables that stand for the games.
class HostedGameVisit : public testing::Test {
 protected:
  // The pages of the hall are left out here; the tests that start in the hall add them themselves.
  HostedGameVisit() {
    phone.host.user.id = "10001";
    phone.host.user.nickname = "Me";
    service = service::serve(phone, {.crowd = true});
    room::addGameRoomPages(phone.host);
    offerGames(phone.host, "http://games/");
  }
  // Runs after each test, so an error on the phone fails it even if all that it looked for was
  // there.
  ~HostedGameVisit() override { EXPECT_THAT(phone.errors, testing::IsEmpty()); }

  void enter(const char* id) {
    phone.open("KXWolfMain.vela", Value::map({{"roomid", id}}));
    phone.advance(5);
  }
  // Waits two seconds for answers and movements. Tests that must look earlier call phone.tap and
  // choose their own wait.
  void tap(std::string_view text) {
    phone.tap(text);
    phone.advance(2);
  }
  // Needs a game at which one joins and then gets ready, so it doesn't suit billiards. It ends
  // with the user ready for another round, so a caller may tap 开始 at once.
  void playARound() {
    tap("加入游戏");
    tap("准备");
    tap("开始");
    EXPECT_TRUE(phone.shows("结束这局"));
    tap("结束这局");
    EXPECT_TRUE(phone.shows("赢了这一局"));
    tap("再来一局");
    EXPECT_TRUE(phone.shows("取消准备"));
  }

  TestHost phone;
  std::shared_ptr<service::GameService> service;
};

TEST_F(HostedGameVisit, leadsFromTheHallIntoSomebodysRoom) {
  hall::addGameHallPages(phone.host);
  phone.open("DavoRureHall.vela");
  phone.advance(3);
  phone.tapPicture("close_gray");  // a room that the hall recommends
  phone.advance(1);
  tap("游戏");
  tap("飞行棋");
  phone.advance(3);
  playARound();
  EXPECT_TRUE(phone.findPicture("seat_captain")) << "the room sees who leads";
  // No 准备 is needed, since playARound() has left him ready.
  tap("开始");
  tap("离开");
  tap("加入游戏");
  EXPECT_TRUE(phone.shows("加入失败")) << "whoever runs away has to wait";
  tap("我知道了");
  // After another minute the wait is over, and he may join again.
  phone.advance(60);
  tap("加入游戏");
  EXPECT_TRUE(phone.shows("准备"));
}

TEST_F(HostedGameVisit, findsWhomTheUserHasFollowed) {
  // The seats lie elsewhere on a wide screen, and the tip must point at the right one on both.
  for (const Size screen : {Size{375, 812}, Size{900, 800}}) {
    phone.host.system.screen = screen;
    phone.open("KXWolfMain.vela",
               Value::map({{"roomid", "1107"}, {"follow_kanuid", "67"}, {"show_follow_tips", 1}, {"enter_type", 2}}));
    phone.advance(3);
    const HostView* tip = phone.find("在这里，点击头像打个招呼吧");
    ASSERT_TRUE(tip);
    // The pointer is taken to be the last child of the tip's parent; a view added behind it would
    // be measured instead. Its middle may be at most 1 away from that of the portrait.
    const HostView& pointer = *tip->parent()->children().back();
    EXPECT_NEAR(pointer.frameInWindow().center().x, phone.findPicture("portrait_67")->frameInWindow().center().x, 1);
  }
}

TEST_F(HostedGameVisit, playsBelowTheSeatsOfAWideScreen) {
  phone.host.system.screen = {800, 1000};
  enter("1107");
  // The screen is 800 wide, so the panel must not simply stretch with it.
  EXPECT_LT(phone.find("飞行棋")->parent()->frameInWindow().width, 480);
}

TEST_F(HostedGameVisit, choosesGamesInTheOwnRoom) {
  enter("1127");
  EXPECT_TRUE(phone.shows("玩法列表"));
  tap("弹珠");
  playARound();
  phone.tapPicture("game");  // the dock's
  phone.advance(1);
  tap("五子棋");
  tap("确认切换");
  // After the switch he isn't at the table any more and has to join anew, which is how
  // playARound() begins.
  playARound();
}

// The list opens by itself, but neither before the question that one has asked for nor above it.
TEST_F(HostedGameVisit, isAskedWhetherHeLeavesBeforeHeIsOfferedGames) {
  // The delay opens a gap between the request for the room's game and its answer, and this test
  // has to act within it.
  phone.http.delay = 2;
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1127"}}));
  // Goes on in tenths of a second, for 20 seconds at most, so that it stops soon after the request
  // has left.
  for (int i = 0; i < 200 && phone.http.count("v3/wolf/miniGame/sudRoomInfoV2") == 0; ++i) phone.advance(0.1);
  ASSERT_EQ(phone.http.count("v3/wolf/miniGame/sudRoomInfoV2"), 1);
  // One of the two seconds has passed when he goes back, so the answer is still under way. The
  // three seconds after that let it arrive while the question is open.
  phone.advance(1);
  phone.back();
  phone.advance(3);
  EXPECT_FALSE(phone.shows("玩法列表"));
  EXPECT_TRUE(phone.shows("确定退出当前房间?"));
  phone.tap("取消");
  phone.advance(2);
  phone.tap("请选择游戏");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("弹珠"));
}

// Whoever joins finds the others at the end of their round, and hears who has won it.
TEST_F(HostedGameVisit, letsTheOthersPlayToTheEnd) {
  enter("1108");
  // The others begin by themselves, so this waits up to a minute for their round.
  for (int i = 0; i < 60 && !phone.shows("游戏中"); ++i) phone.advance(1);
  ASSERT_TRUE(phone.shows("游戏中"));
  phone.tap("加入游戏");
  // Half a second after he joins they must still be playing, and two seconds later they must have
  // finished. The tap of the fixture would wait too long to see the first.
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("游戏中"));
  phone.advance(2);
  EXPECT_FALSE(phone.shows("游戏中"));
  EXPECT_TRUE(phone.shows("赢了这一局"));
  tap("准备");
  tap("开始");
  EXPECT_TRUE(phone.shows("结束这局"));
}

// After a round one may follow the others; during it one hears first what running away costs.
TEST_F(HostedGameVisit, warnsWhoeverLeavesARound) {
  constexpr std::string_view Offer = "关注TA们，下次一起";
  // Billiards differs in three ways: it has its own warning, needs no 准备, and covers the room with
  // a result that has to be closed.
  for (const auto& [room, isBilliards, warning] : {std::tuple{"1108", false, "退房后，本局游戏结束前无法再加入"},
                                                   {"1106", true, "退出房间则默认为逃跑，是否退出房间？"}}) {
    enter(room);
    phone.back();
    phone.advance(1);
    EXPECT_FALSE(phone.shows(Offer)) << "he hasn't played with anybody";
    // This closes the question again, so that he can join.
    phone.back();
    phone.advance(1);
    tap("加入游戏");
    if (!isBilliards) tap("准备");
    tap("开始");
    phone.back();
    phone.advance(1);
    EXPECT_TRUE(phone.shows(warning));
    EXPECT_FALSE(phone.shows(Offer));
    phone.back();
    phone.advance(1);
    tap("结束这局");
    if (isBilliards) tap("关闭");
    phone.back();
    phone.advance(1);
    EXPECT_TRUE(phone.shows(Offer));
    // Leaves the room for good, so the next turn of the loop starts without it.
    tap("退出房间");
  }
}

TEST_F(HostedGameVisit, endsWithoutAWordInTheNextRoom) {
  enter("1107");
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  // Looks every quarter of a second for five seconds, so that even a message that goes away soon
  // is caught.
  for (int i = 0; i < 20; ++i) {
    phone.advance(0.25);
    ASSERT_FALSE(phone.shows("房间没有在玩小游戏"));
  }
}

// ---- Billiards

TEST_F(HostedGameVisit, winsAtBilliards) {
  hall::addGameHallPages(phone.host);
  phone.open("DavoRureHall.vela");
  phone.advance(3);
  phone.tapPicture("close_gray");
  phone.advance(1);
  tap("游戏");
  tap("台球");
  phone.advance(3);
  tap("加入游戏");
  EXPECT_TRUE(phone.findPicture("seat_captain"));
  tap("开始");
  tap("结束这局");
  EXPECT_TRUE(phone.shows("晋升为白银球手"));
  tap("点击任意位置关闭");
  EXPECT_TRUE(phone.shows("胜利"));
  EXPECT_EQ(phone.lastCall("media.playMusic")["url"], "asset:media/billiards_music.mp3");
  EXPECT_EQ(phone.lastCall("media.playEffect")["url"], "asset:media/billiards_pocket.mp3");
  // At billiards the next round can start without 准备, and this time he leaves it before the end.
  tap("再来一局");
  tap("开始");
  tap("离开");
  EXPECT_TRUE(phone.shows("降为青铜球手")) << "whoever runs away has lost";
  tap("点击任意位置关闭");
  tap("关闭");
  // The record must hold both rounds: the one he ran away from and the one he won.
  tap("游戏战绩");
  EXPECT_TRUE(phone.shows("逃跑"));
  EXPECT_TRUE(phone.shows("+25"));
}

TEST_F(HostedGameVisit, isToldWhenHeAcceptsAnInvitationTwice) {
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1106"}}));
  // The invitation comes by itself, so this waits up to 20 seconds for it.
  for (int i = 0; i < 20 && !phone.shows("邀请你一起打台球"); ++i) phone.advance(1);
  tap("加入");
  EXPECT_TRUE(phone.findPicture("seat_captain"));
  EXPECT_FALSE(phone.shows("您已在游戏中!"));
  EXPECT_FALSE(phone.shows("关闭")) << "the others' result lies above the table";
  tap("加入");
  EXPECT_TRUE(phone.shows("您已在游戏中!"));
}

TEST_F(HostedGameVisit, seesOthersPlayBilliards) {
  enter("1116");
  // With the five seconds of enter() this is about 47 after opening the room, when the others'
  // first result is up. The 60 below reach the end of another round.
  phone.advance(42);
  EXPECT_TRUE(phone.shows("上赛季：白银球手"));
  // Two cards lie one above the other, and each needs its own tap.
  tap("点击任意位置关闭");
  tap("点击任意位置关闭");
  phone.advance(60);
  EXPECT_TRUE(phone.shows("胜利"));
  // Whoever only watches sees the result but isn't offered another round.
  EXPECT_FALSE(phone.shows("再来一局"));
  tap("关闭");
  phone.tapPicture("more");
  phone.advance(1);
  tap("排行榜");
  EXPECT_TRUE(phone.shows("胜场日榜"));
}

}  // namespace
}  // namespace kx
