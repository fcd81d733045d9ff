/*
 * Walks through the page that a PhoneVisit has open: it taps, waits for words to appear and takes
 * named pictures on the way. visitRoom picks the walk, the demo by a text on the page and a room
 * by its id in Games; a room without an entry there gets two plain pictures. The walks are
 * straight scripts in which a step relies on the screen that the one before has left, so order and
 * waits belong together. Parts that several shows share, such as pairing, refusing or playing a
 * small game, are functions of their own with a starting screen they expect. roomSettings stands
 * apart and gives all services one address.
 */
#include "app/room/visitRoom.h"

#include "desktop/DesktopPhone.h"
#include "desktop/PhoneVisit.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

void visitDemo(PhoneVisit& visit) {
  visit.picture("demo").tap("点击").picture("demo_changed").wait(2);  // its panel comes last
  // Without this text there is no panel to open, and the walk ends with the two pictures it has.
  if (!visit.shows("version: ")) return;
  visit.tap("version: ").wait(0.5).picture("debug");
  visit.tap("查看网络请求缓存表").wait(0.5).picture("requests").tap("code: 0").wait(0.3).picture("request");
}

// First the seat, then what can be done from it. The text 换座, "change seat", tells that he has got
// one, and 暂不开启, "not yet", answers the question that comes with it. The leaving question at the
// end is cancelled, so he is still in the room afterwards.
void visitChatSeats(PhoneVisit& visit) {
  visit.picture("entering").waitFor("欢迎来到").wait(0.5).picture("speaking");
  visit.tapPicture("seat_apply").wait(0.3).picture("applied").waitFor("换座").wait(1);
  visit.tap("暂不开启").wait(0.5).picture("seated").tap("说点什么");
  visit.wait(0.5).type("大家晚上好，今晚聊什么？").picture("keyboard").tap("发送").wait(1).picture("chat");
  visit.tap("说点什么").wait(0.5).tapPicture("emoji_gray").wait(0.8).picture("faces");
  visit.tapPicture("emote_laugh").wait(1).picture("face");
  visit.tapPicture("emoji").wait(0.8).picture("interactions").tap("鼓掌").wait(1).picture("applause");
  visit.tap("关注").wait(0.4).picture("followed").waitFor("刚练完歌", 20).picture("friends").wait(2);
  // A tap on a bare point after a card or panel clears it away, since the next step needs the room
  // beneath it. Other walks do the same with other points.
  visit.tapPicture("portrait_2").wait(1).picture("card").tap({187, 300}).wait(0.6);
  visit.tapPicture("gift").wait(1).picture("gifts").tap("赠送").wait(0.8).picture("gift").tap({187, 200}).wait(0.6);
  visit.tapPicture("set").wait(1).picture("more").tap("狼族召唤").wait(0.6).picture("clan_chat");
  visit.back().wait(0.5).picture("leaving").tap("取消");
}

// The first half only waits for what others say and do, and these words have to come in the order
// given here. The visitor touches nothing before the last two statements.
void visitBusyChat(PhoneVisit& visit) {
  visit.waitFor("弹幕飞起来")
      .wait(2.5)
      .picture("comments")
      .waitFor("摇到了", 20)
      .wait(2)
      .picture("lines")
      .waitFor("我也要", 30)
      .wait(1)
      .picture("links");
  visit.waitFor("晋级为", 30).wait(0.5).picture("risen");
  visit.tapPicture("set").wait(1).tap("狼爪礼物").wait(1).picture("claws");
  visit.tap({187, 60})
      .wait(0.6)
      .tapPictureBy("虚位以待", "portrait_3")
      .wait(1.5)
      .tap("管理")
      .wait(0.6)
      .picture("manager");
}

// Nothing is tapped here: the walk only watches, and the awaited words must appear in this order.
void visitStarHall(PhoneVisit& visit) {
  visit.waitFor("恭喜恭喜", 40).picture("grade");
  visit.waitFor("梦幻城堡", 20).wait(1).picture("hot").waitFor("登上小时榜第一", 20).wait(1).picture("lead");
  visit.waitFor("精灵球", 60).wait(4).picture("pet");
}

void visitOwnRadio(PhoneVisit& visit) {
  visit.waitFor("先别让我下麦", 20).wait(0.5).tapPicture("arrow_down").wait(0.3).picture("menu");
  // 离座, "leave the seat", raises a warning, and 再等等, "wait a bit", declines it. So he keeps his
  // place for the steps that follow.
  visit.tap("离座").wait(0.5).picture("warning").tap("再等等").wait(0.5);
  visit.tap("连麦").wait(1).picture("queue").tap({187, 100}).wait(0.6);
  visit.tapPictureBy("虚位以待", "portrait_6")
      .wait(1.5)
      .tap("管理")
      .wait(0.6)
      .tap("设为管理")
      .wait(0.6)
      .tap({187, 60})
      .wait(0.6);
  // The drag goes 280 points to the left at one height, from 340 to 60, to bring 房间设置, the room's
  // settings, within reach before it is tapped.
  visit.tapPicture("set")
      .wait(1)
      .drag({340, 190}, {60, 190}, 1.5)
      .wait(0.8)
      .tap("房间设置")
      .wait(1)
      .picture("settings");
  // A place, not a text: it holds only while the settings keep their layout. Something added above
  // would move another line under the finger.
  visit.tap({350, 652}).wait(1).picture("managers");
}

// A whole game that the visitor merely watches, from the talk to the couple. Both matchmaking
// shows call it once their own first pictures are taken, and go on from its end to the new game.
void visitPairing(PhoneVisit& visit) {
  visit.waitFor("那边没声音了", 60)
      .wait(1)
      .picture("away")
      .waitFor("交友成功", 60)
      .wait(6)
      .picture("friends")
      .waitFor("结缘成功", 60)
      .wait(5)
      .picture("chosen");
  visit.waitFor("怎么没声音了", 60).wait(1).picture("alone").waitFor("喜结良缘", 60).wait(1).picture("couple");
}

// In the second game the visitor has the choice, and wants nobody.
void visitRefusal(PhoneVisit& visit) {
  // Expects that the visitor has just asked for a seat in the new game. The callers do that
  // themselves, because one show has a picture for it and the other the words 申请连线. 好人卡 is tapped
  // as his choice, and 确定 confirms it.
  visit.waitFor("好人卡", 90)
      .wait(7)
      .tap("好人卡")
      .wait(0.6)
      .picture("question")
      .tap("确定")
      .wait(0.7)
      .picture("cards");
  visit.wait(2).picture("refused");
}

void visitMatchmaking(PhoneVisit& visit) {
  visit.waitFor("欢迎来到")
      .wait(0.5)
      .picture("waiting")
      .tapPicture("seat_apply")
      .waitFor("暂不开启")
      .wait(0.5)
      .tap("暂不开启")
      .wait(0.5)
      .picture("tags");
  visitPairing(visit);
  // The first game's seat doesn't serve for the second, so he asks again as soon as 新的一场, "a new
  // one", is announced.
  visit.waitFor("新的一场", 60).wait(1).tapPicture("seat_apply");
  visitRefusal(visit);
}

// The same course as visitMatchmaking, with this show's own panels in between. They are opened and
// closed before visitPairing, which needs the bare room for its pictures.
void visitVideoMatchmaking(PhoneVisit& visit) {
  visit.waitFor("欢迎来到").wait(0.5).picture("waiting").tap("申请连线");
  visit.waitFor("暂不开启").wait(0.5).tap("暂不开启").wait(0.5).picture("tags");
  visit.waitFor("+52", 60).picture("scores").tapPicture("marry_box").wait(0.8).tapPicture("help").wait(0.8);
  visit.picture("rules").tapPicture("back_dark").wait(0.5).picture("box").tap({187, 60}).wait(0.5);
  visit.tapPicture("props").wait(0.8).picture("props").tap({187, 60}).wait(0.5);
  visitPairing(visit);
  visit.waitFor("正在设置标签", 60).picture("pondering").waitFor("新的一场").wait(1).tap("申请连线");
  visitRefusal(visit);
}

// From the talk to the pair. Whoever may choose takes his time.
void leadPairing(PhoneVisit& visit) {
  // The host has to move the game on himself: three taps on 下一阶段, "next stage". The second comes 8
  // after the first and the third 25 after the second, so "accepted" is taken 33 after the first
  // tap.
  visit.waitFor("下一阶段", 60).wait(1).tap("下一阶段").wait(8).tap("下一阶段").wait(25).picture("accepted");
  visit.tap("下一阶段").waitFor("喜结良缘", 30).wait(5).tap("喜结良缘").wait(7).picture("ended");
}

// The guests of the next game ask for their seats, and describe themselves there.
void inviteGuests(PhoneVisit& visit) {
  // The text counts the guests in the queue and the loop below lets in as many: four taps on 通过,
  // "let in", for 4人排队. Whoever changes one number has to change the other.
  visit.waitFor("4人排队", 90).wait(1).tap("4人排队").wait(1).picture("queue");
  for (int guest = 0; guest < 4; ++guest) visit.tap("通过").wait(1);
  visit.tap({187, 60}).wait(1).picture("pondering").wait(5);
}

// During a game nobody else gets a seat.
void inviteTooLate(PhoneVisit& visit) {
  // Needs a running game, so it is called between the start and leadPairing. The invitation opens
  // over the queue, which is why two taps on the bare point follow before 下一阶段 can be reached
  // again.
  visit.wait(3).tap("连麦").wait(1).tap("邀请上麦").wait(1).tap("邀请").wait(1).tap("游戏嘉宾").wait(0.7);
  visit.picture("refused").tap({187, 60}).wait(1.5).tap({187, 60}).wait(0.7);
}

// 主持 comes first, since the host is the one who starts and leads. Two games follow, and the guests
// for the second have to be seated before it is started.
void visitOwnMatchmaking(PhoneVisit& visit) {
  visit.wait(2).tap("主持").wait(1).tap("开始游戏").wait(1).picture("begins");
  leadPairing(visit);
  inviteGuests(visit);
  visit.tap("开始游戏");
  inviteTooLate(visit);
  leadPairing(visit);
}

void visitOwnVideoMatchmaking(PhoneVisit& visit) {
  const auto start = [&visit] {
    // The first 开始游戏 opens the settings, the second one in them starts the game. The mode is
    // picked anew each time, so both games go through here.
    visit.tap("开始游戏").wait(1).tap("2V2模式").wait(0.5).picture("settings").tap("开始游戏");
  };
  visit.wait(2).tap("主持").wait(1);
  start();
  visit.waitFor("那边没声音了", 60).wait(1).picture("away");
  leadPairing(visit);
  inviteGuests(visit);
  start();
  inviteTooLate(visit);
  leadPairing(visit);
}

// In the first game he watches, in the second he lights a lamp himself with 亮灯 and is taken to a
// place for two. The text 为你亮灯 at the end comes after he has left that place.
void visitBlindDate(PhoneVisit& visit) {
  visit.waitFor("欢迎来到").wait(0.5).picture("waiting").tapPicture("dating_apply");
  visit.waitFor("暂不开启").wait(0.5).tap("暂不开启");
  visit.waitFor("为小满爆灯", 60).wait(6).picture("loved").waitFor("请阿远告白", 60).wait(3).picture("confession");
  visit.waitFor("心动的是谁", 60).wait(8).picture("announced").waitFor("配对成功", 60).wait(0.7).picture("pair");
  visit.wait(5).waitFor("zire").tap("zire").wait(1).picture("huts").tap({187, 100}).wait(0.6);
  // Whose lamp burns is chosen too.
  visit.waitFor("新的一场", 60)
      .tap("亮灯")
      .waitFor("待入座", 90)
      .wait(0.5)
      .picture("first")
      .waitFor("终于能好好聊聊", 20)
      .wait(1)
      .picture("two");
  visit.tapPicture("mic_on").wait(0.5).picture("media").tap({187, 500}).wait(0.5);
  // Here the leaving question is confirmed with 确定, unlike in visitChatSeats, because the walk
  // goes on where he arrives.
  visit.back().wait(0.5).picture("leaving").tap("确定").waitFor("为你亮灯", 20).wait(1).picture("back");
}

// Not a tap on the page but an event of the phone itself: true begins a call, false ends it. It
// runs inside the clock's act instead of being called directly, and other events from outside the
// page should go the same way.
void call(const PhoneVisit& visit, bool begins) {
  DesktopPhone& phone = visit.phone();
  phone.clock.act([&] { phone.call(begins); });
}

void visitLoveHut(PhoneVisit& visit) {
  visit.waitFor("这里好安静")
      .wait(4)
      .picture("together")
      .tap({100, 300})
      .wait(1)
      .picture("card")
      .tap({187, 100})
      .wait(0.6);
  visit.waitFor("想听你唱首歌", 30).wait(1).picture("cameras").waitFor("亲密爱人", 60).wait(1.2).picture("full");
  // Begin and end belong together. The call has to be over before the walk goes on to type and
  // watch, so the second one must not be dropped.
  call(visit, true);
  visit.wait(0.5).picture("phone_call");
  call(visit, false);
  visit.wait(6).tap("发个弹幕吧").wait(1).picture("barrage").tap({187, 200}).wait(0.5);
  visit.waitFor("猜猜我是谁", 60).wait(1).picture("mask");
}

// He takes a seat first, for without one he couldn't tap 选他, "choose him", when the time for
// choosing comes.
void visitCoupleShow(PhoneVisit& visit) {
  visit.waitFor("欢迎来到").wait(0.5).picture("waiting").tapPicture("couple_apply").wait(3);
  visit.tap("暂不开启").wait(0.5).picture("seated");
  visit.waitFor("互相表达爱意", 60)
      .wait(1)
      .picture("likes")
      .waitFor("好像掉线了", 20)
      .wait(1)
      .picture("away")
      .waitFor("选择心仪对象", 60)
      .wait(1)
      .tap("选他")
      .picture("choosing");
  visit.waitFor("公布心仪对象", 60).wait(5).picture("couples").wait(6).picture("best");
}

// 知道了, "got it", is tapped twice for two different cards: the welcome at first, and after 立即打卡领取
// the reward.
void visitActivities(PhoneVisit& visit) {
  visit.wait(2)
      .picture("welcome")
      .tap("知道了")
      .wait(1)
      .picture("tasks")
      .tap("立即打卡领取")
      .wait(1)
      .picture("rewarded")
      .tap("知道了")
      .wait(1);
  visit.waitFor("点灯祈愿", 15).wait(0.5).picture("lanterns");
  // Two bare points at the same height, 50 from the left and then 330. What the first one opens is
  // tapped away before the second is tried.
  visit.tap({50, 84}).wait(1).picture("rooms").tap({187, 60}).wait(0.6);
  visit.tap({330, 84}).wait(1).picture("charm");
}

void visitNobleSalon(PhoneVisit& visit) {
  visit.waitFor("今天的灯真好看", 30).picture("friends");
  visit.waitFor("沾沾喜气", 30).wait(1.5).picture("marquee").tap("贵族沙龙").wait(1).picture("managers");
  visit.tap({187, 60}).wait(0.6).waitFor("恭喜阿远", 30).wait(0.3).picture("risen");
  visit.waitFor("贵族巡游", 30)
      .wait(1)
      .picture("message")
      .waitFor("送了北川", 60)
      .wait(3)
      .picture("castle")
      .wait(4)
      .tapPicture("portrait_51")
      .wait(1.6)
      .picture("card")
      .wait(2.5)
      .picture("cub");
  // The card from the portrait is still open here and would cover the parade, so it goes first.
  visit.tap({187, 60}).waitFor("巡游的车来啦", 60).wait(1.2).picture("parade");
  visit.waitFor("进入了房间", 60).wait(1).picture("noble").wait(1.6).picture("car");
}

void visitClanSeat(PhoneVisit& visit) {
  visit.wait(1).picture("battle").tap("去看看").wait(1);
  visit.waitFor("让一让", 30).wait(3).picture("taken").wait(4).tapPicture("clan_sea").wait(1).picture("clan");
  visit.tap("- 5人 -").wait(1).picture("here").tapPicture("back_dark").wait(0.6);
  // The list opens over the clan's page, hence two taps with a pause between them before the room
  // is free for the call that is waited for next.
  visit.tap("叫人").wait(1).picture("callable").tap({187, 60}).wait(1.5).tap({187, 60});
  visit.waitFor("召唤你一起", 60).wait(0.5).picture("call").tap("同意");
  visit.wait(3).picture("there");
}

void visitNewcomers(PhoneVisit& visit) {
  visit.wait(2).picture("gift").tap("领取礼物").wait(1).picture("way").tap("知道了").wait(1).picture("task");
  // Each back leaves one layer: the first the newcomer's gift, the second the card of 新人营地,
  // "newcomers' camp".
  visit.back().wait(1).picture("entrances").tap("新人营地").wait(1).picture("card").back().wait(4);
  // Five short drags of 60 points to the left, from 350 to 290, turn one page each. The pause lets
  // a page settle before the next drag.
  for (int page = 0; page < 5; ++page) visit.drag({350, 690}, {290, 690}).wait(0.4);
  visit.picture("contest").waitFor("等你牵手", 60).tapEnd("等你牵手").waitFor("牵手邀请", 30).wait(4);
  visit.picture("hands");
}

void visitUserPk(PhoneVisit& visit) {
  visit.waitFor("即将开始", 60).wait(0.5).picture("begins").waitFor("发起PK", 120).wait(1).tap("发起PK");
  visit.waitFor("胜利", 60).wait(0.5).picture("won");
}

// The guide lies over the room until 跳过引导, "skip the guide", is tapped, so nothing else can be
// done before. Later steps follow the auction's own pace, and only the bid panel and the lists at
// the end are opened by hand.
void visitAuction(PhoneVisit& visit) {
  visit.waitFor("跳过引导")
      .wait(0.5)
      .picture("guide")
      .tap("跳过引导")
      .waitFor("拍卖开始", 20)
      .wait(0.5)
      .picture("begins");
  visit.waitFor("老陈", 20)
      .wait(1.5)
      .picture("bids")
      .tap("参与拍卖")
      .wait(1)
      .picture("panel")
      .tap({187, 100})
      .wait(0.6);
  visit.waitFor("掉线了", 30)
      .wait(2)
      .picture("away")
      .waitFor("专属关系·30天", 60)
      .wait(6)
      .picture("pair")
      .wait(6)
      .picture("alone")
      .waitFor("拍卖成交", 40)
      .wait(0.5)
      .picture("deal");
  visit.waitFor("恭喜").wait(1.5).picture("risen").wait(2.8).picture("best");
  visit.wait(3).tap("今日最佳猎人").wait(1.5).picture("hunters").tap("世界记录").wait(1.5).picture("records");
}

void visitFourVoices(PhoneVisit& visit) {
  visit.waitFor("欢迎来到")
      .wait(0.5)
      .picture("waiting")
      .tapPicture("seat_empty")
      .waitFor("换座")
      .wait(1)
      .tap("暂不开启")
      .wait(0.5)
      .picture("seated");
  visit.waitFor("抢皇冠开始", 60).wait(5).picture("crown");
}

// The host has a board of sounds for everybody.
void visitOwnFourVoices(PhoneVisit& visit) {
  // The offset goes from the named picture: 42 to the right of "help", at the same height.
  visit.wait(2).tapPicture("four_host").wait(1.5).picture("host").tapBeside("help", {42, 0}).wait(0.5).picture("menu");
  visit.tap("音效").wait(0.5).picture("sounds").tap("掌声").wait(4);
}

// A seat is found by its number as text here, while visitFourVoices taps the picture of an empty
// one.
void visitFourVideos(PhoneVisit& visit) {
  visit.waitFor("欢迎来到")
      .wait(0.5)
      .picture("waiting")
      .tap("3")
      .waitFor("暂不开启")
      .wait(0.5)
      .tap("暂不开启")
      .waitFor("镜头一过来，我就坐直了", 60)
      .wait(1)
      .picture("seated");
}

void visitWerewolf(PhoneVisit& visit) {
  // Heights grow downwards, so {0, -43} lies 43 above the words for an empty seat, and {0, 107}
  // further on lies below the picture of the third role.
  visit.wait(2).tapBeside("虚位以待", {0, -43}).wait(1).picture("seated").tap("游戏准备");
  visit.waitFor("选择你想要", 60)
      .wait(0.5)
      .picture("roles")
      .tapBeside("werewolf_role_3", {0, 107})
      .waitFor("你的身份", 60)
      .wait(0.5)
      .picture("role");
  visit.waitFor("预言家请", 60).wait(1).picture("night").waitFor("开始发言", 120).wait(1).picture("speech");
}

void visitUndercover(PhoneVisit& visit) {
  visit.wait(2).tap("玩法说明").wait(1).picture("rules").tap({187, 60}).wait(1);
  visit.tapPicture("seat_apply").wait(1).picture("seated").tap("立即准备");
  visit.waitFor("游戏开始", 60).wait(0.8).picture("begins").wait(2).picture("word");
  visit.waitFor("2号玩家发言", 60).wait(4).picture("speech").waitFor("请开始投票", 300).wait(9).picture("vote");
  // The word of the undercover, 卧底词, appears with the result, and several rounds of talk and votes
  // may come before it. Hence 2000, where the longest wait elsewhere is given 300.
  visit.waitFor("投票结果", 60).wait(0.5).picture("counted").waitFor("卧底词", 2000).wait(0.5).picture("result");
}

// Expects 加入游戏, "join", on the screen, and both callers wait for it first. The other words show
// the stage of the game: ready, start, end the round, won. It closes the result, so that the
// caller finds the table again.
void playMiniGame(PhoneVisit& visit) {
  visit.tap("加入游戏").waitFor("准备").wait(1).tap("准备").waitFor("开始").wait(0.5).picture("ready");
  visit.tap("开始").waitFor("结束这局").wait(0.5).picture("round").tap("结束这局").waitFor("赢了这一局").wait(0.5);
  visit.picture("result").tap("关闭").wait(0.5);
}

void visitMiniGames(PhoneVisit& visit) {
  visit.waitFor("加入游戏").wait(2).picture("table");
  playMiniGame(visit);
  visit.tapPicture("arrow_up").wait(0.5).picture("chat");
}

void visitOwnMiniGames(PhoneVisit& visit) {
  visit.waitFor("玩法列表").wait(0.8).picture("games").tap("五子棋").waitFor("加入游戏").wait(0.8).picture("page");
  playMiniGame(visit);
}

// playMiniGame doesn't fit here, because a card about the level comes between the end of a round
// and its result. The first round is won and brings 晋升为, a rise; the second is lost and brings 降为,
// a fall. Lists, sounds and rules are visited between the two.
void visitBilliards(PhoneVisit& visit) {
  visit.waitFor("加入游戏").wait(2).picture("table").tap("加入游戏");
  visit.waitFor("开始").wait(1).picture("ready").tap("开始").waitFor("结束这局").wait(0.5).tap("结束这局");
  visit.waitFor("晋升为").wait(1).picture("level").tap("点击任意位置关闭").wait(1).picture("won").tap("关闭").wait(0.5);
  visit.tap("排行榜").wait(1).picture("ranks").tap({187, 100}).wait(0.5).tap("游戏战绩").wait(1).picture("records");
  visit.tap({187, 100}).wait(0.5).tapPicture("more").wait(0.5).picture("menu").tap("设置").wait(1).picture("sounds");
  visit.tap({187, 100}).wait(0.5).tap("玩法说明").wait(1).picture("rules").tap({187, 100}).wait(0.5);
  visit.waitFor("开始").tap("开始").waitFor("结束这局").wait(1).tap("结束这局").waitFor("降为").wait(1);
  visit.picture("level_down").tap("点击任意位置关闭").wait(1).picture("lost");
}

// Two cards lie one upon the other, the last season and then its rewards, and both close with the
// same words. The game being watched can be seen only after that.
void visitBilliardsCentre(PhoneVisit& visit) {
  visit.waitFor("上赛季", 60).wait(1).picture("season").tap("点击任意位置关闭").wait(1).picture("rewards");
  visit.tap("点击任意位置关闭").waitFor("VS", 120).wait(1).picture("watched");
}

// The owner brings visitors in, and has a guest.
void visitOwnRoom(PhoneVisit& visit) {
  visit.wait(2).tap("我的小屋").wait(1).picture("level").tap({187, 60}).wait(0.6);
  // The 3 is part of the text that is tapped: the walk counts on exactly three of these cards
  // being there.
  visit.tapPicture("set").wait(1).tap("流量卡").wait(1).tap("使用(3)").wait(0.5).tap("确定").wait(1).picture("card");
  visit.tapPicture("back_dark")
      .wait(0.6)
      .tapPictureBy("虚位以待", "portrait_2")
      .wait(1.5)
      .tap("管理")
      .wait(1)
      .tap("请上嘉宾");
  visit.wait(0.7).picture("guest").wait(1).tap({320, 745}).wait(1).picture("queue").tap({187, 100}).wait(0.6);
  visit.tapPicture("set").wait(1).drag({340, 190}, {60, 190}, 1.5).wait(0.8).tap("房间设置").wait(1);
  // Opens a line of the settings by its place, picks 周末局 and saves. The tap at the end leaves the
  // settings, or 我的小屋 couldn't be reached below.
  visit.tap({350, 602}).wait(1).tap("周末局").wait(0.4).tap("保存").wait(1).tap({187, 100}).wait(1);
  visit.tap("我的小屋").wait(1).picture("group");
}

// A game has stations of its own.
constexpr struct {
  // A view is enough, as the ids are literals. Each id stands here once, so the order of the
  // entries doesn't matter.
  std::string_view room;
  void (*visit)(PhoneVisit& visit);
} Games[] = {{"1001", visitChatSeats},        {"1002", visitOwnRoom},
             {"1007", visitActivities},       {"1008", visitUserPk},
             {"1009", visitNobleSalon},       {"1010", visitClanSeat},
             {"1011", visitVideoMatchmaking}, {"1012", visitBlindDate},
             {"1013", visitLoveHut},          {"1014", visitCoupleShow},
             {"1016", visitNewcomers},        {"1017", visitAuction},
             {"1018", visitFourVoices},       {"1019", visitFourVideos},
             {"1118", visitOwnFourVoices},    {"1111", visitOwnVideoMatchmaking},
             {"1123", visitOwnMatchmaking},   {"1020", visitBusyChat},
             {"1021", visitStarHall},         {"1115", visitOwnRadio},
             {"1023", visitMatchmaking},      {"1101", visitWerewolf},
             {"1105", visitUndercover},       {"1106", visitBilliards},
             {"1107", visitMiniGames},        {"1116", visitBilliardsCentre},
             {"1127", visitOwnMiniGames}};

}  // namespace

room::RoomSettings roomSettings(const std::string& address) {
  room::RoomSettings settings;
  settings.game = settings.gift = settings.unions = settings.monitor = address;
  // These three take two addresses each, and get the same one twice.
  settings.app = settings.games = settings.resources = {address, address};
  return settings;
}

// A page must be open already, since the id is read from the one on top.
void visitRoom(PhoneVisit& visit) {
  // Asked before the room's id, because the demo is recognised by its text and needs no room.
  if (visit.shows("点击")) return visitDemo(visit);
  // The same "roomid" that KnownRoom::params gives to a page.
  const std::string room = visit.phone().host.navigator.top()->window().params()["roomid"].text();
  for (const auto& game : Games) {
    if (game.room == room) return game.visit(visit);
  }
  visit.wait(1).picture("entered").wait(5).picture("later");
}

}  // namespace kx
