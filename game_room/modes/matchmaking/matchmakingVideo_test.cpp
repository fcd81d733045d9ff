/*
 * Plays the video matchmaking show on a simulated phone and checks what is drawn, which requests
 * leave and what the media layer is told. Most tests set a stage and its guests with found(), then
 * send pushes, tap and let time pass, with server answers written beforehand. take() hands out the
 * media and app calls noted since it was last asked, so tests call it once before the step they
 * care about. SeatFrames is tested on its own, without a phone. The visits at the end run the real
 * page against the local service instead of written answers.
 */
#include "foundation/logs/RecordUtils.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/modes/matchmaking/MarryFixture.h"
#include "game_room/modes/matchmaking/SeatFrames.h"
#include "game_room/pages.h"
#include "local_service/attach.h"
#include "local_service/games/matchmaking/matchmaking.h"
#include "local_service/room/Room.h"
#include "platform/simulated/RecordedPainter.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using Pool = KXWolfRoomModeSSXLDataPool;

constexpr std::string_view Log = "v2/wolf/data/appLog", Notice = "v2/wolf/vmarry/notice",
                           Begin = "v2/wolf/vmarry/startStage";
// Names without a number count on from the one before: Accept is 8, RefuseAll 9, BoxOpen 16,
// Scores 17 and Prop 18. A name put between them would shift those that follow.
enum Push { StartOne = 2, CrownChanged = 4, CountDown = 7, Accept, RefuseAll, BigSeat = 15, BoxOpen, Scores, Prop };

class VideoMatchmaking : public MarryFixture {
 protected:
  VideoMatchmaking() : MarryFixture(GameType::SSXL_Video, 751) {}
  // The middle of a seat in the window, for the grid of two by two without a team bar. Seat 4 lies
  // one column and one row on, at {272.5, 230.5}.
  static Point seat(int number) { return {102.5 + (number - 1) % 2 * 170., 80.5 + (number - 1) / 2 * 150.}; }
  // Gives the buttons logged so far and forgets all requests, those to other paths too, so later
  // counts start again from zero.
  std::vector<std::string> statistics() {
    std::vector<std::string> pressed;
    for (const auto& request : phone.http.requests) {
      if (request.path == Log) pressed.push_back(request.params["buttonid"].text());
    }
    phone.http.requests.clear();
    return pressed;
  }
};

// Each pair is a guest's number and his seat: guest "3" sits on seat 1.
const std::vector<MarryGuest> Four{{3, 1}, {4, 2}, {5, 3}, {6, 4}};

TEST_F(VideoMatchmaking, endsTheGameWhenNobodyHasWonTheCrown) {
  host("7");
  found(1, {{3, 1, R"(, "crown": 1)"}, {4, 2}});
  // The refusal with code 490 turns the host's button into the one that ends the game, and a new
  // crown turns it back.
  phone.http.on(Notice, parseJson(R"({"ec": 490, "em": "没有人"})"));
  phone.tap("下一阶段");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("流局"));
  EXPECT_TRUE(phone.findPicture("crown_1"));
  push(CrownChanged, R"({"kanuid": "4"})");
  EXPECT_TRUE(phone.shows("下一阶段"));

  // Now the refusal is two seconds on its way and the crown is won in between. The late answer
  // must not bring back the button that ends the game.
  phone.http.delay = 2;
  phone.advance(2);  // the button rests
  phone.tap("下一阶段");
  push(CrownChanged, R"({"kanuid": "3"})");
  phone.advance(2.5);
  EXPECT_TRUE(phone.shows("下一阶段")) << "somebody has won it since";
}

// ---- Where seats stand

TEST(MarryVideoSeats, standByGameAndTeam) {
  // Both -10 and 9 stand for no large seat. In Team1V3 the seats keep their order whatever the
  // teams are, while Team2V2 moves them: teams 2, 1, 1, 2 put the first guest at the right. The
  // bar adds 14 to the height, as in 14 + 345 = 359.
  const struct {
    int subMode, big;
    std::vector<int> teams;
    double height;
    std::vector<Rect> seats;
  } cases[] = {
      {Pool::Normal, -10, {}, 300, {{0, 0, 170, 150}, {170, 0, 170, 150}, {0, 150, 170, 150}, {170, 150, 170, 150}}},
      {Pool::Single, 3, {}, 345, {{170, 0, 170, 115}, {170, 115, 170, 115}, {0, 0, 170, 345}, {170, 230, 170, 115}}},
      {Pool::Team1V3,
       1,
       {1, 2, 2, 2},
       359,
       {{0, 14, 170, 345}, {170, 14, 170, 115}, {170, 129, 170, 115}, {170, 244, 170, 115}}},
      {Pool::Team1V3,
       -10,
       {1, 2, 2, 2},
       314,
       {{0, 14, 170, 150}, {170, 14, 170, 150}, {0, 164, 170, 150}, {170, 164, 170, 150}}},
      {Pool::Team2V2,
       -10,
       {2, 1, 1, 2},
       314,
       {{170, 14, 170, 150}, {0, 14, 170, 150}, {0, 164, 170, 150}, {170, 164, 170, 150}}},
      {Pool::Team2V2,
       9,
       {1, 1, 1, 0},
       314,
       {{0, 14, 170, 150}, {0, 164, 170, 150}, {170, 14, 170, 150}, {170, 164, 170, 150}}},
  };
  for (const auto& each : cases) {
    Pool pool(4);
    pool.subMode = each.subMode;
    pool.bigSeatId = each.big;
    // The pool counts seats from 1, the list of teams from 0; cases without teams leave the pool
    // as it was made.
    for (std::size_t i = 0; i < each.teams.size(); ++i) pool.seat(int(i) + 1)->team = each.teams[i];
    const SeatFrames frames = SeatFrames::of(pool);
    EXPECT_EQ(frames.height, each.height);
    EXPECT_EQ(std::vector(frames.seats.begin(), frames.seats.end()), each.seats);
  }
}

TEST_F(VideoMatchmaking, makesRoomForOneLargeGuest) {
  // Guest "7" is the phone's own user, so his open camera decides whether a picture is sent at
  // all.
  store.media.cameraOpen = [] { return true; };
  found(1, {{7, 1, R"(, "video_status": 1)"}, {4, 2, R"(, "video_status": 1)"}, {5, 3}});
  // The media layer knows guests by ten times their number: 70 is the user himself, 40 is guest
  // "4". Guest "5" has no video and is not shown. The size sent is twice the shorter side of his
  // seat, 2 * 150 here, then 2 * 170 on the large seat and 2 * 115 on a small one.
  EXPECT_THAT(take(), ElementsAre("send 300x300 300000", "show 70", "show 40"));
  push(BigSeat, R"({"bigSeatId": 1})");
  phone.advance(0.5);
  EXPECT_EQ(height, 358);
  EXPECT_THAT(take(), AllOf(Contains("send 340x340 600000"), Contains("show 70"), Contains("show 40")));
  // The large seat is 345 high and begins at 5.5, so its middle lies at 5.5 + 172.5 = 178.
  EXPECT_EQ(mode->getGameUserPosition("7", 0).point, (Point{102.5, 178}));
  push(BigSeat, R"({"bigSeatId": 2})");
  phone.advance(0.5);
  EXPECT_THAT(take(), Contains("send 230x230 300000"));
  // The next stage has a layout of its own, and the large seat no longer counts: the height falls
  // from 358 to 313.
  found(2, {{7, 1, R"(, "video_status": 1)"}, {4, 2}});
  EXPECT_EQ(height, 313);
  EXPECT_THAT(take(), Contains("send 432x576 600000"));
  mode->onVideoMute(true, 70);
  EXPECT_THAT(take(), ElementsAre("hide 70"));
}

TEST_F(VideoMatchmaking, hearsWhoIsAway) {
  // Both are reported as talking, but just one wave may appear: guest "3" is away with an open
  // microphone, guest "4" is here with a closed one.
  found(2, {{3, 1, R"(, "mic_status": 1, "user_status": 2)"}, {4, 2, R"(, "mic_status": 2)"}});
  EXPECT_FALSE(phone.findPicture("voice_wave"));
  mode->displayVoiceEffect({{30, 0.5}, {40, 0.5}});
  phone.turn();
  EXPECT_EQ(count(" voice_wave "), 1);
  // A report without anybody ends the wave; nothing else takes it away here.
  mode->displayVoiceEffect({});
  phone.turn();
  EXPECT_FALSE(phone.findPicture("voice_wave"));
}

TEST_F(VideoMatchmaking, marksWhoIsAwayAndMutedWithEachReport) {
  found(2, {{3, 1, R"(, "mic_status": 2, "user_status": 2)"}, {4, 2}});
  // The state alone does not draw the mark. It comes with the next voice report, even an empty
  // one.
  EXPECT_FALSE(phone.findPicture("seat_mic_off"));
  mode->displayVoiceEffect({});
  phone.turn();
  EXPECT_EQ(count(" seat_mic_off\n"), 1);
}

TEST_F(VideoMatchmaking, marksOnlyMicrophonesThatTheServerCallsClosed) {
  found(1, {{3, 1}, {4, 2, R"(, "mic_status": 2)"}});
  // The media layer says that guest "3" is muted, yet the one mark counted belongs to guest "4",
  // whose mic_status came from the server.
  mode->audioDidMute(true, 30);
  phone.turn();
  EXPECT_EQ(count(" seat_mic_off\n"), 1);
}

TEST_F(VideoMatchmaking, keepsAForbiddenCameraForbidden) {
  found(1, {{4, 1, R"(, "video_status": 1)"}});
  // The cases build on each other, each starting from the status the one before has left. After
  // ForbidVideo a plain 0 changes nothing, and it takes a 1 to open the camera again.
  const struct {
    int pushed, stands;
  } cases[] = {{0, CloseVideo}, {ForbidVideo, ForbidVideo}, {0, ForbidVideo}, {1, 1}};
  for (const auto& [pushed, stands] : cases) {
    mode->refreshUserVideoStatus("4", pushed, true);
    EXPECT_EQ(mode->getInSeatStatus("4").video, stands) << pushed;
  }
  mode->refreshUserVideoStatus("4", ForbidVideo, true);
  take();
  // Neither a channel that appears nor a fresh state from the server may show a forbidden picture.
  mode->onVideoChannelAdded(40);
  found(1, {{4, 1, R"(, "video_status": 3)"}, {5, 2}});
  EXPECT_THAT(take(), IsEmpty()) << "his phone goes on filming";
}

TEST_F(VideoMatchmaking, showsWhoHasComeBackAndNotWhoIsAway) {
  found(1, {{4, 1, R"(, "video_status": 1)"}});
  // He has left his seat, so his channel is not shown when it arrives. The picture comes only with
  // the news that he is back.
  mode->refreshUserSeatStatus("4", false, 9, -1, {});
  take();
  mode->onVideoChannelAdded(40);
  EXPECT_THAT(take(), IsEmpty());
  mode->refreshSpecialSeatStatus(parseJson(R"({"kanuid": "4", "op": "reback"})"));
  EXPECT_THAT(take(), ElementsAre("show 40"));
}

TEST_F(VideoMatchmaking, takesPicturesAlongToOtherSeats) {
  found(0, {{4, 1, R"(, "video_status": 1)"}, {5, 2}});
  take();
  // The picture has to be shown again in the view of the new seat. The second half swaps the seats
  // with no push at all, just by a new state, and the picture must follow as well.
  mode->changeSeatInfo("4", 1, 3);
  EXPECT_THAT(take(), ElementsAre("show 40"));
  found(0, {{4, 2, R"(, "video_status": 1)"}, {5, 1}});
  EXPECT_THAT(take(), ElementsAre("show 40")) << "nobody had told of it";
}

TEST_F(VideoMatchmaking, hidesWhoGetsUpDuringARound) {
  found(1, {{4, 1, R"(, "video_status": 1)"}});
  take();
  mode->refreshUserSeatStatus("4", false, 9, -1, {});
  EXPECT_THAT(take(), ElementsAre("hide 40"));
}

TEST_F(VideoMatchmaking, closesAnOpenPreviewOfWhoMayNotBeSeen) {
  found(0, {{7, 1}});
  // With no preview open, the same push passes without a message.
  mode->refreshUserVideoStatus("7", 3, true);
  phone.advance(0.4);
  EXPECT_FALSE(phone.shows("您的视频已关闭"));
  mode->media.isOpenShowPrev = true;
  mode->refreshUserVideoStatus("7", 3, true);
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("您的视频已关闭"));
}

// ---- Seats

TEST_F(VideoMatchmaking, offersFreeSeats) {
  // Walks one user through all he can be: a stranger who may apply, one who has applied, a guest,
  // and a stranger in a stage that takes nobody.
  found(0, {});
  EXPECT_EQ(count("\"申请连线\""), 4);
  tap(seat(2));
  EXPECT_EQ(last("v2/wolf/mic/apply")["flag"].num(), 9);
  EXPECT_THAT(take(), ElementsAre("remind"));
  phone.turn();
  // Applying counts for the whole room and not for one seat, so all four change their words.
  EXPECT_EQ(count("\"已申请\""), 4);
  tap(seat(2));
  EXPECT_TRUE(phone.shows("你已经申请过了"));
  EXPECT_EQ(phone.http.count("v2/wolf/mic/apply"), 2);
  found(0, {{7, 1}});
  tap(seat(2));
  EXPECT_TRUE(phone.shows("你已经是游戏嘉宾了"));
  // Once he sits, a tap is answered on the phone and no further request leaves.
  EXPECT_EQ(phone.http.count("v2/wolf/mic/apply"), 2);
  EXPECT_EQ(count("\"虚位以待\""), 3);
  found(1, {{3, 1}});
  EXPECT_EQ(count("\"虚位以待\""), 3) << "nobody can apply now, and he has not";
}

TEST_F(VideoMatchmaking, managesGuests) {
  merge(R"({"owner": "7", "teamSwitch": 1})");
  found(0, Four);
  // The menu button lies 14 points inside the upper right corner of a seat; for seat 2 this is
  // {343.5, 19.5}.
  const Point menu = seat(2) + Point{71, -61};
  const auto choose = [&](const char* item) {
    phone.advance(0.5);
    // The wait lets the menu before it close, which would otherwise take the tap.
    phone.tap(menu);
    phone.tap(item);
  };
  choose("放大麦位");
  EXPECT_EQ(last("v2/wolf/vmarry/zoom")["seatId"].num(), 2);
  choose("关摄像头");
  EXPECT_EQ(last("v2/wolf/video/switch")["remoteid"].text(), "4");
  choose("离座");
  EXPECT_EQ(last("v2/wolf/mic/down")["flag"].num(), 9);
  phone.advance(0.5);
  phone.tap(menu);
  mode->refreshUserSeatStatus("4", false, 9, -1, {});
  phone.turn();
  EXPECT_FALSE(phone.shows("放大麦位")) << "he has gone meanwhile";
  push(BigSeat, R"({"bigSeatId": 1})");
  phone.advance(0.5);
  // The same corner of the large seat, which fills the left column and ends at 187.5.
  phone.tap({173, 19.5});
  phone.tap("恢复麦位");
  // -10 is sent for "no large seat", the same number the pool uses.
  EXPECT_EQ(last("v2/wolf/vmarry/zoom")["seatId"].num(), -10);
  // Without the team switch the menu still opens but no longer offers to change the seat's size.
  merge(R"({"teamSwitch": 0})");
  phone.advance(0.5);
  phone.tap({173, 19.5});
  EXPECT_TRUE(phone.shows("关麦"));
  EXPECT_FALSE(phone.shows("恢复麦位"));
}

// ---- Teams

class TeamPage : public VideoMatchmaking {
 protected:
  // The user is the host, and both switches are on, so the settings offer teams as well as props.
  TeamPage() {
    host("7");
    merge(R"({"teamSwitch": 1, "propsSwitch": 1})");
  }
  // Stage 0 is needed here, because the button that opens the settings stands there before a game.
  void open(const std::vector<MarryGuest>& guests) {
    found(0, guests);
    phone.tap("开始游戏");
    phone.advance(0.5);
  }
  void choose(std::initializer_list<const char*> options) {
    for (const char* option : options) {
      phone.tap(option);
      phone.advance(0.4);
    }
  }
  // Taps the start button by its place at the bottom. The wait is short so that a message which
  // soon fades can still be seen.
  void begin() {
    phone.tap({187.5, 770});
    phone.advance(0.2);
  }
};

TEST_F(TeamPage, needsFourForTeams) {
  open({{3, 1}, {5, 3}, {6, 4}});
  choose({"2V2模式"});
  // Three guests are too few, so the choice is refused and the part about teams does not open.
  EXPECT_TRUE(phone.shows("游戏人数不足4人，无法选择"));
  EXPECT_FALSE(phone.shows("分组模式"));
  choose({"不禁用"});
  begin();
  const Value& sent = last(Begin);
  // Three fields in one string: mode 1, groupType 0 and allowProp 1, the last from the option that
  // does not forbid props.
  EXPECT_EQ(sent["mode"].text() + sent["groupType"].text() + sent["allowProp"].text(), "101");
  EXPECT_EQ(sent["userList"].text(), R"(["3","5","6"])");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("游戏设置"));
  // Starting has a path of its own and does not pass through the request for the next stage.
  EXPECT_EQ(phone.http.count(Notice), 0);
}

TEST_F(TeamPage, goesWithTheGuestsWhomItDivides) {
  open(Four);
  choose({"2V2模式"});
  // The teams were drawn from four guests, so the page cannot stay when one of them gets up.
  mode->refreshUserSeatStatus("6", false, 9, 4, {});
  phone.turn();
  EXPECT_FALSE(phone.shows("游戏设置"));
}

TEST_F(TeamPage, goesWhenSomebodyElseLeads) {
  open(Four);
  host("2");
  mode->refreshHostInfoData({});
  phone.turn();
  EXPECT_FALSE(phone.shows("游戏设置"));
}

TEST_F(TeamPage, startsOnlyFairTeams) {
  open(Four);
  choose({"2V2模式", "指定分组"});
  EXPECT_EQ(count("\"红\""), 2);
  // Moves one guest to blue, which leaves one red against three: fair in 1V3, but not in 2V2, so
  // the start is refused.
  phone.tap("蓝");
  begin();
  EXPECT_TRUE(phone.shows("成员分配不正确，无法开始游戏"));
  choose({"1V3模式"});
  EXPECT_EQ(count("\"红\""), 0) << "teams are drawn again";
  choose({"指定分组"});
  // A refusal by the server must leave the page open, and only the news that the stage has begun
  // closes it.
  phone.http.on(Begin, parseJson(R"({"ec": 1, "em": "稍后再试"})"));
  begin();
  EXPECT_EQ(last(Begin)["redTeamList"].text() + last(Begin)["blueTeamList"].text(), R"(["3"]["4","5","6"])");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("稍后再试"));
  EXPECT_TRUE(phone.shows("游戏设置")) << "the host may try again";
  begins(StartOne, Four);
  EXPECT_FALSE(phone.shows("游戏设置"));
}

TEST_F(VideoMatchmaking, comparesTeams) {
  found(1, Four, R"(, "teamModeType": 2, "redTeamScore": 30, "blueTeamScore": 10)");
  phone.advance(0.5);
  // Red has 30 of 40 hearts and gets 340 * 30 / 40 = 255 points of the bar.
  EXPECT_EQ(count("255x14 (255,24,133)"), 1);
  push(Scores, R"({"redTeamScore": 0, "blueTeamScore": 12345})");
  // A team without hearts keeps 51 points, 15 percent of the bar.
  EXPECT_EQ(count("51x14 (255,24,133)"), 1) << "nobody disappears";
  EXPECT_TRUE(phone.shows("1.2万"));
}

// ---- Hearts, props and treasures

TEST_F(VideoMatchmaking, rollsWhatPropsChange) {
  merge(R"({"propsSwitch": 1})");
  found(1, Four);
  EXPECT_EQ(count("\"爱笑\""), 4);
  // Two changes arrive at once and are shown one after the other, so -30 has to wait until +52 has
  // rolled away. The second also starts a bonus, which takes the place of that guest's tag.
  push(Prop, R"({"kanuid": "3", "value": 52})");
  push(Prop, R"({"kanuid": "3", "value": -30, "addition": 50, "countDown": 10})");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("+52"));
  EXPECT_FALSE(phone.shows("-30"));
  EXPECT_EQ(count("\"爱笑\""), 3) << "there is no room for both";
  phone.advance(1.5);
  EXPECT_TRUE(phone.shows("-30"));
  phone.advance(1.5);
  EXPECT_FALSE(phone.shows("-30"));
  // An addition of 50 percent reads as 1.5 times, and of its 10 s the waits of 1, 1.5 and 1.5 s
  // have used 4.
  EXPECT_TRUE(phone.shows("1.5倍加成中·6s"));
  phone.advance(6);
  EXPECT_FALSE(phone.shows("加成中"));
  EXPECT_EQ(count("\"爱笑\""), 4);
  merge(R"({"propsSwitch": 0})");
  push(Prop, R"({"kanuid": "3", "addition": 50, "countDown": 10})");
  phone.turn();
  EXPECT_TRUE(phone.shows("1.5倍加成中·10s")) << "what was used counts, though nobody can use more";
}

TEST_F(VideoMatchmaking, listsWhoWarmedAHeart) {
  constexpr std::string_view List = "v2/wolf/vmarry/loveList";
  // The first request fails, and the sheet opens empty instead of not at all. Later it asks again
  // by itself, with nobody tapping.
  phone.http.fail(List);
  found(1, {{3, 1, R"(, "contribute_list": [{"kanuid": "9", "avatar": "fan9"}])"}});
  phone.tapPicture("fan9");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("的心动榜") && phone.shows("暂无排行"));
  phone.http.on(List, parseJson(R"({"ec": 0, "data": {"lists": [{"kanuid": "9", "name": "fan", "value": 12345}]}})"));
  phone.advance(5);
  EXPECT_TRUE(phone.shows("1.2万心动") && !phone.shows("暂无排行")) << "the line is back";
}

TEST_F(VideoMatchmaking, opensTreasures) {
  found(0, Four, R"(, "boxSwitch": 1)");
  // Before a game there are no boxes, although the switch is on. They begin with a hint on each of
  // the four seats and become pictures some seconds later.
  EXPECT_EQ(count(" marry_box"), 0);
  begins(StartOne, Four);
  phone.advance(1);
  EXPECT_EQ(count("送指定礼物，开彩蛋宝箱"), 4);
  phone.advance(4);
  EXPECT_EQ(count(" marry_box\n"), 4);

  phone.http.on("v2/wolf/vmarry/config", parseJson(R"({"ec": 0, "data": {
      "giftConfig": {"name": "蛋糕", "icon": "cake", "amount": 520, "giftId": "304", "category": 2017},
      "propsList": [{"name": "血瓶", "description": "加成", "icon": "potion"}]}})"));
  // The box of seat 1, near its upper left corner.
  phone.tap({30, 20});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("血瓶"));
  // Paying takes two steps: the price opens a question, and its answer sends the gift.
  phone.tap("520缇币 · 立即送出");
  phone.advance(0.3);
  phone.tap("今日不再");
  phone.advance(0.5);
  const Value& sent = last("v1/vgift/service/sendGift");
  // Receiver, gift and category in one string, the last two taken from the written config and the
  // receiver from the seat that was tapped.
  EXPECT_EQ(sent["remote_id"].text() + "/" + sent["gift_id"].text() + "/" + sent["app_id"].text(), "3/304/2017");
  EXPECT_TRUE(phone.shows("赠送成功"));

  // The box opens in steps: first words, then the prop that was inside, and at last an open box
  // that stays.
  push(BoxOpen, R"({"receiveKanuId": "3", "propsIcon": "potion"})");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("彩蛋任务完成，宝箱开启"));
  phone.advance(3.2);
  EXPECT_TRUE(phone.findPicture("potion"));
  phone.advance(2);
  EXPECT_FALSE(phone.findPicture("potion"));
  EXPECT_EQ(count(" marry_box_open"), 1);
  // Clearing the requests makes the next count speak of this tap alone.
  phone.http.requests.clear();
  phone.tap({30, 20});
  EXPECT_EQ(phone.http.count("v2/wolf/vmarry/config"), 0) << "it has nothing left";
}

TEST_F(VideoMatchmaking, showsTheRulesOfTreasures) {
  // The content is JSON inside a JSON string, hence the escaped quotes. It holds a piece of an
  // unknown kind, which is passed over, and a table with rows of different length.
  phone.http.on("v3/wolf/clientconfig/getRuleConfigInfo", parseJson(R"({"ec": 0, "data": {"content":
      "[{\"title\": \"规则\", \"content\": [\"一段话\", {\"other\": 1}, {\"form\": [[\"a1\", \"a2\"], [\"b1\"]]}]}]"}})"));
  found(1, Four, R"(, "boxSwitch": 1)");
  phone.tap({30, 20});
  phone.advance(0.5);
  phone.tapPicture("help");
  phone.advance(0.5);
  EXPECT_EQ(last("v3/wolf/clientconfig/getRuleConfigInfo")["pageId"].text(), "p_ssxlVideoOpenBox");
  for (const char* text : {"玩法说明", "规则", "一段话", "a2", "b1"}) EXPECT_TRUE(phone.shows(text)) << text;
  // Wide first, then narrow again: the open sheet has to lay out its text anew both times and keep
  // 15 points free at the right.
  for (const Size screen : {Size{800, 1000}, Size{375, 812}}) {
    phone.unfold(screen);
    phone.advance(0.1);
    const Rect words = phone.find("一段话")->frameInWindow();
    EXPECT_NEAR(words.right(), phone.window().size().width - 15, 0.1) << "the lines are as long as the sheet is wide";
  }
}

TEST_F(VideoMatchmaking, usesPropsOnGuests) {
  phone.http.on("v2/wolf/vmarry/propsList", parseJson(R"({"ec": 0, "data": {"propsList": [
      {"propsId": 3, "propsName": "血瓶", "icon": "potion", "num": 2, "expireTime": 1750300000000}]}})"));
  // The panel is opened through the dock, as its button would do, and not by a tap.
  const auto open = [this] {
    store.dock.showSSXLVideoPropPanel(Value::map({{"show", true}}));
    phone.advance(0.5);
  };
  constexpr std::string_view Use = "v2/wolf/vmarry/usedProps";
  found(0, Four);
  open();
  // Outside stage 1 the panel opens with a warning, and a tap on a prop gives a message and sends
  // nothing.
  EXPECT_TRUE(phone.shows("本阶段不支持赠送道具"));
  phone.tap("血瓶");
  EXPECT_TRUE(phone.shows("仅互动阶段支持使用道具!"));
  found(1, {{7, 2}, {3, 1}, {5, 4}});
  EXPECT_FALSE(phone.shows("血瓶")) << "it closes with its stage";
  open();
  EXPECT_TRUE(phone.shows("送给"));
  phone.tap("血瓶");
  // Target "3" and prop 3 stand side by side here. Nobody was picked, so the panel has chosen a
  // guest by itself, and not the user.
  EXPECT_EQ(last(Use)["targetKanuId"].text() + last(Use)["propsId"].text(), "33");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("使用道具成功"));
  // Two openings and one reload after the prop was used make three.
  EXPECT_EQ(phone.http.count("v2/wolf/vmarry/propsList"), 3) << "counts have changed";

  // Answers now take 2 s while taps come every 0.4 s, so all three are under way together; with
  // the first use that makes four.
  phone.http.delay = 2;
  for (int tap = 0; tap < 3; ++tap) {
    phone.tap("血瓶");
    phone.advance(0.4);
  }
  EXPECT_EQ(phone.http.count(Use), 4) << "each tap uses one";
  push(CountDown, "{}");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("血瓶")) << "props count until the stage is over";
}

TEST_F(VideoMatchmaking, keepsThePlaceOfAPropThatIsUsedUpFree) {
  constexpr std::string_view List = "v2/wolf/vmarry/propsList", Use = "v2/wolf/vmarry/usedProps";
  const auto owned = [&](const std::string& props) {
    phone.http.on(List, parseJson(R"({"ec": 0, "data": {"propsList": [)" + props + "]}}"));
  };
  const std::string bead = R"({"propsId": 3, "propsName": "珠子", "num": 1, "expireTime": )";
  const std::string later = bead + "1750400000000}", pan = R"({"propsId": 4, "propsName": "平底锅", "num": 1})";
  phone.http.fail(List);
  found(1, {{7, 2}, {3, 1}});
  store.dock.showSSXLVideoPropPanel(Value::map({{"show", true}}));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("暂无道具"));
  // The same prop twice, apart only in the day it expires: the two must not be merged into one
  // entry.
  owned(bead + "1750300000000}, " + later + ", " + pan);
  phone.advance(5);
  EXPECT_FALSE(phone.shows("暂无道具")) << "the line is back";
  EXPECT_EQ(count("珠子"), 2) << "each with its own last day";

  const Point second = phone.find("珠子")->frameInWindow().center(),
              last = phone.find("平底锅")->frameInWindow().center();
  // Entries stand at equal distances in one row, so the first lies as far before the second as the
  // last lies behind it.
  const Point first{2 * second.x - last.x, second.y};
  owned(later + ", " + pan);
  // The first tap uses up the bead and the reload drops it. The second hits the empty place and
  // must not use a neighbour that moved up, which is why the count stays at one and the pan where
  // it was.
  for (int tap = 0; tap < 2; ++tap) {
    phone.tap(first);
    phone.advance(0.5);
  }
  EXPECT_EQ(phone.http.count(Use), 1);
  EXPECT_EQ(count("珠子"), 1);
  EXPECT_EQ(phone.find("平底锅")->frameInWindow().center(), last);
  // With the last prop gone there are no places left to keep, and the panel says that it is empty.
  owned("");
  phone.tap(last);
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("暂无道具"));
}

TEST_F(VideoMatchmaking, keepsNobodyWhoDoesNotWaitForPropsOrTreasures) {
  const auto openProps = [this] { store.dock.showSSXLVideoPropPanel(Value::map({{"show", true}})); };
  const auto openTreasure = [this] { phone.tap({30, 20}); };
  const std::function<void()> opens[] = {openProps, openTreasure};
  const std::function<void()> leaves[] = {[this] { phone.back(); }, [this] { phone.tap({187, 100}); }};
  found(1, {{3, 1}, {7, 2}}, R"(, "boxSwitch": 1)");
  const HostView& spinner = phone.window().above(PageWindow::Above::Loading);
  // An answer takes 3 s but a round just 2.5 s, so he always leaves before it comes. It arrives in
  // the middle of the next round, where it must not take away the new spinner.
  phone.http.delay = 3;
  for (const auto& open : opens) {
    for (const auto& leave : leaves) {
      open();
      phone.advance(1);
      EXPECT_FALSE(spinner.children().empty());
      leave();
      phone.advance(0.5);
      EXPECT_TRUE(spinner.children().empty());
      phone.advance(1);
    }
  }
}

TEST_F(VideoMatchmaking, leavesWhoHasClosedHisPropsInPeace) {
  constexpr std::string_view List = "v2/wolf/vmarry/propsList";
  phone.http.on(List, parseJson(R"({"ec": 0, "data": {"propsList": [
      {"propsId": 3, "propsName": "血瓶", "icon": "potion", "num": 2, "expireTime": 1750300000000}]}})"));
  found(1, {{7, 2}, {3, 1}, {5, 4}});
  store.dock.showSSXLVideoPropPanel(Value::map({{"show", true}}));
  phone.advance(0.5);
  phone.http.delay = 2;
  phone.tap("血瓶");
  phone.advance(0.4);
  // Closes the panel by a tap beside it while the prop is still being used. The success is told
  // all the same, but the list is not loaded again for a panel that has gone.
  phone.tap({187, 100});
  phone.advance(1.8);
  EXPECT_TRUE(phone.shows("使用道具成功"));
  EXPECT_EQ(phone.http.count(List), 1);
  take();
  // A tap that reaches the seat proves that no invisible layer of the panel was left over it.
  tap(seat(1));
  EXPECT_FALSE(take().empty()) << "nothing stands in his way";
}

TEST_F(VideoMatchmaking, sendsATreasuresGiftAlsoAfterTheCountdownHasBegun) {
  phone.http.on("v2/wolf/vmarry/config", parseJson(R"({"ec": 0, "data": {
      "giftConfig": {"name": "蛋糕", "icon": "cake", "amount": 520, "giftId": "304", "category": 2017}}})"));
  found(1, Four, R"(, "boxSwitch": 1)");
  phone.tap({30, 20});
  phone.advance(0.5);
  phone.tap("520缇币 · 立即送出");
  phone.advance(0.3);
  // The countdown closes the offer but leaves the question that already lies above it, and its
  // answer still pays.
  push(CountDown, "{}");
  phone.advance(0.3);
  EXPECT_FALSE(phone.shows("立即送出"));
  phone.http.delay = 2;
  phone.tap("今日不再");
  phone.advance(2.5);
  EXPECT_EQ(phone.http.count("v1/vgift/service/sendGift"), 1);
  EXPECT_TRUE(phone.shows("赠送成功"));
}

TEST_F(VideoMatchmaking, asksNobodyToPayForATreasureThatIsOpen) {
  phone.http.on("v2/wolf/vmarry/config", parseJson(R"({"ec": 0, "data": {
      "giftConfig": {"name": "蛋糕", "icon": "cake", "amount": 520, "giftId": "304", "category": 2017}}})"));
  found(1, Four, R"(, "boxSwitch": 1)");
  phone.tap({30, 20});
  phone.advance(0.5);
  phone.tap("520缇币 · 立即送出");
  phone.advance(0.3);
  // The offer was opened for guest "3", so a box that opens for guest "4" leaves it alone. His own
  // box closes both the offer and the question.
  push(BoxOpen, R"({"receiveKanuId": "4", "propsIcon": "potion"})");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("立即送出") && phone.shows("今日不再")) << "that was somebody else's";
  push(BoxOpen, R"({"receiveKanuId": "3", "propsIcon": "potion"})");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("立即送出") || phone.shows("今日不再"));
}

// ---- Love

// Where hearts were seen while they rose, from the middle of a guest's seat.
TEST_F(VideoMatchmaking, letsHeartsRiseAndBreakInTheMiddleOfSeats) {
  // Three guests give two places with rising hearts to measure and one broken heart.
  found(2, {{3, 1}, {4, 2, R"(, "choose_kanuid": "4")"}, {5, 3}});
  const Point middles[] = {mode->getGameUserPosition("3", 0).point, mode->getGameUserPosition("4", 0).point};
  // The farthest a heart gets to either side of the middle it belongs to; both begin at 0, the
  // middle itself.
  double left[] = {0, 0}, right[] = {0, 0};
  // Forty looks, 0.05 s apart, cover 2 s, long enough for hearts that set off late to rise as
  // well.
  for (int frame = 0; frame < 40; ++frame) {
    phone.advance(0.05);
    RecordedPainter painter;
    phone.window().paint(painter, {0, 0, 375, 812});
    for (const auto& seen : painter.seen()) {
      const auto* picture = dynamic_cast<const HostImageView*>(seen.view);
      if (!picture || picture->address() != "heart" || seen.place.width < 15) continue;  // others stand beside a number
      const Point at = seen.place.center();
      // 0 for the first guest and 1 for the second, used as an index below; the border lies 70
      // points left of the second one's middle.
      const int who = at.x > middles[1].x - 70;
      if (std::abs(at.y - middles[1].y) > 50 && who) continue;  // the broken one of the third
      left[who] = std::min(left[who], at.x - middles[who].x);
      right[who] = std::max(right[who], at.x - middles[who].x);
    }
  }
  // Hearts must go at least 15 points to both sides and about equally far, which fails if the
  // stage is placed by its corner instead of its middle.
  for (const int who : {0, 1}) {
    EXPECT_LT(left[who], -15) << who;
    EXPECT_GT(right[who], 15) << who;
    EXPECT_NEAR(left[who] + right[who], 0, 15) << who;
  }
  const HostView* mark = phone.findPicture("heart_broken");
  ASSERT_TRUE(mark) << "what is left of the third one's hope";
  EXPECT_EQ(mark->frameInWindow().center(), mode->getGameUserPosition("5", 0).point + (Point{42.5, 25}));
}

TEST_F(VideoMatchmaking, offersLoveBesideTheHostsButton) {
  // In stage 2 the first guest of the list is the one who chooses. Here it is "3", so the user may
  // send him a card; in the next list it is the user himself, and he gets the button to accept.
  found(2, {{3, 2}, {7, 1}, {4, 3}});
  phone.advance(1);
  // Drops what was logged while the room opened, so that the next call sees one tap only.
  statistics();
  phone.tap("表达爱意");
  EXPECT_THAT(take(), Contains(AllOf(HasSubstr("card 3"), HasSubstr(" 2018"))));
  EXPECT_THAT(statistics(), ElementsAre("click_stage2_gift2"));
  found(2, {{7, 1}, {3, 2}, {4, 3}});
  phone.advance(1);
  phone.tap("接受");
  EXPECT_EQ(last("v2/wolf/vmarry/accept")["remoteid"].text(), "4");
  EXPECT_THAT(statistics(), ElementsAre("click_stage2_accept"));
  // Once somebody is accepted, the button to turn people down has to disappear.
  push(Accept, R"({"kanuid": "4"})");
  EXPECT_FALSE(phone.shows("好人卡"));
  found(3, {{3, 2}, {7, 1}});
  phone.advance(1);
  phone.tap("表达爱意");
  EXPECT_THAT(take(), Contains(AllOf(HasSubstr("card 3"), HasSubstr(" 2019"))));
  EXPECT_THAT(statistics(), ElementsAre("click_stage3_gift2"));
  // A tap on the seat opens the gifts of category 2017, while the button sends a card of its own
  // category, 2019 in this stage.
  tap(seat(1));
  EXPECT_THAT(take(), ElementsAre(AllOf(HasSubstr("gifts for 3"), HasSubstr(" 2017"))));
}

TEST_F(VideoMatchmaking, takesOddAnswers) {
  // Teams outside the known ones must not keep a seat from being drawn.
  found(1, {{3, 1, R"(, "team": 99)"}, {4, 2, R"(, "team": -1)"}});
  EXPECT_TRUE(phone.shows("user3")) << "nobody knows such teams";
  // One more than the last number in Push, so a kind of news that is unknown here; its list of
  // guests must not replace the real one.
  push(Prop + 1, "{" + listOf({{9, 1}}) + "}");
  EXPECT_TRUE(phone.shows("user3")) << "nor such news";
  found(2, {{3, 1}, {4, 2}, {5, 3}});
  // The push moves guest "4" onto the seat of the one who chooses, yet the large place stays with
  // guest "3".
  mode->changeSeatInfo("4", 1, 2);
  phone.turn();
  EXPECT_GT(mode->getGameUserPosition("3", 0).width, mode->getGameUserPosition("4", 0).width) << "he still chooses";
}

TEST_F(VideoMatchmaking, sendsGiftsForAllBesideFaces) {
  found(2, {{3, 2}, {4, 1}, {5, 3}});
  const auto targets = mode->getAllPositionGiftInfo();
  ASSERT_EQ(targets.size(), 3u);
  // The place for a gift depends on the part a guest plays: the one who chooses has it far to the
  // left and below, the others close to their faces.
  EXPECT_EQ(targets[0].point, (mode->getGameUserPosition("3", 0).point + Point{-83.5, 90}));
  EXPECT_EQ(targets[2].point, (mode->getGameUserPosition("5", 0).point + Point{-21, -10}));
  EXPECT_EQ(targets[1].type, 2);
}

TEST_F(VideoMatchmaking, refusesFromTheMiddleAlsoOnAPhoneThatIsUnfolded) {
  found(2, {{3, 2}, {4, 1}});
  // The window grows after the room was laid out, so a middle remembered from the old width would
  // be 187.5 instead of 400.
  phone.unfold({800, 1000});
  push(RefuseAll, "{}");
  EXPECT_NEAR(phone.findPicture("marry_good_card")->frameInWindow().center().x, room.page().window().size().width / 2,
              1);
}

class MarryVideoVisit : public testing::Test {
 protected:
  // The members below are initialised before this body runs, so the service already answers when
  // the page opens.
  MarryVideoVisit() {
    addGameRoomPages(phone.host);
    phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1111"})"));
    phone.advance(2);
    phone.tap({50, 140});  // the host's seat
    phone.advance(1);
  }
  // Presses the options in the order given; an empty list starts with what the page has chosen by
  // itself.
  void begin(std::initializer_list<const char*> choices) {
    phone.tap("开始游戏");
    phone.advance(0.5);
    for (const char* choice : choices) {
      phone.tap(choice);
      phone.advance(0.5);
    }
    phone.tap({187.5, 770});
    phone.advance(1);
  }
  TestHost phone;
  // `room` refers into the service, which itself needs the phone, so these three have to stay in
  // this order.
  const std::shared_ptr<service::GameService> service = service::serve(phone);
  service::Room& room = *service->room("1111");
};

TEST_F(MarryVideoVisit, playsAGameOfTeams) {
  begin({"2V2模式"});
  // Guests have no phones here, so the test acts for them directly in the service and waits until
  // the page has heard of it.
  service::matchmaking::warm(room, room.find("3"), "4", 6000);
  phone.advance(2);
  EXPECT_TRUE(phone.shows("6000"));
  phone.tap("下一阶段");
  phone.advance(6.5);
  phone.tap("下一阶段");
  phone.advance(5);
  service::matchmaking::accept(room, "4", "6");
  phone.advance(1);
  phone.tap("下一阶段");
  phone.advance(5);
  // The couple's names are shown, and after the last button the room is back at the start, ready
  // for another game.
  EXPECT_TRUE(phone.shows("小满") && phone.shows("老陈"));
  phone.tap("喜结良缘");
  phone.advance(5);
  EXPECT_TRUE(phone.shows("开始游戏"));
  EXPECT_THAT(phone.errors, IsEmpty());
}

TEST_F(MarryVideoVisit, givesColoursOnlyToTeams) {
  // Teams are chosen and given up again before the start. The game must then show nothing in the
  // red that the team bar uses.
  begin({"2V2模式", "指定分组", "个人模式"});
  EXPECT_THAT(phone.painting(), Not(HasSubstr("(255,24,133)")));
}

TEST_F(MarryVideoVisit, showsAPotionToWhoeverComesBack) {
  begin({});
  ASSERT_TRUE(service::matchmaking::useProp(room, "4", 0, 50, 30));
  // The page is opened anew after 10 s and looked at 3 s later, so 30 - 13 = 17 s are left. No
  // push tells the new page of the potion; it has to come with the room's state.
  phone.advance(10);
  phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1111"})"));
  phone.advance(3);
  EXPECT_TRUE(phone.shows("1.5倍加成中·17s"));
}

}  // namespace
}  // namespace kx::room
