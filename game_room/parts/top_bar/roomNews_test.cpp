/*
 * Tests what the room tells its people: grade messages, following, celebrations, caught pets,
 * banners for the best and the notice. A test feeds a message, an event or a server answer, moves
 * the phone's clock and then looks at the screen, at the running effects or at the log, which
 * take() hands over and empties. Since much of this is timed, the checks often stand just before
 * and just after the moment of change.
 */
#include <gmock/gmock.h>

#include "game_room/core/actions/roomGrades.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/parts/gifts/KXWolfRoomModeRankChangeAnimView.h"
#include "game_room/parts/top_bar/KXWolfRoomGradeEffect.h"
#include "game_room/parts/top_bar/KXWolfRoomNotice.h"
#include "game_room/parts/top_bar/KXWolfRoomSuperPetHelp.h"
#include "game_room/parts/top_bar/TopBarFixture.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class RoomNews : public TopBarFixture {};

// A check that shows nothing restarts the wait as well. The one at 13 hours comes exactly twelve
// after the one at 1 hour and is still too early; 25 hours and a second is twelve hours and a
// second after that, and shows.
TEST_F(RoomNews, showsAGradesMessageOnceInTwelveHours) {
  EXPECT_TRUE(checkRoomGrade(room, 3));
  EXPECT_TRUE(checkRoomGrade(room, 2)) << "levels count apart";
  const double begun = phone.host.unixTime();
  for (const auto& [hours, seconds, shows] : {std::tuple{1, 0, false}, {13, 0, false}, {25, 1, true}}) {
    phone.host.setUnixTime(begun + hours * 3600 + seconds);
    EXPECT_EQ(checkRoomGrade(room, 3), shows) << hours;
  }
}

TEST_F(RoomNews, followsAndLeavesTheRoom) {
  hear<TopInfoShowFocus>([](const TopInfoShowFocus& focus) { return focus.shown ? "shown" : "hidden"; });
  store.setRoomInfo(parseJson(R"({"owner": "9"})"));
  constexpr std::string_view Path = "v2/wolf/room/noticeRoom";
  // Gives the answer 0.2 seconds to arrive and returns the events heard since the last take().
  const auto act = [this](bool follow) {
    atteionAction(room, follow);
    phone.advance(0.2);
    return take();
  };
  phone.http.on(Path, parseJson(R"({"ec": 0, "data": {"status": 1}})"));
  EXPECT_THAT(act(true), ElementsAre("TopInfoShowFocus hidden"));
  EXPECT_TRUE(phone.shows("关注成功"));
  EXPECT_EQ(phone.http.last("v2/wolf/user/follow").params["remoteid"].text(), "9");
  // A refusal posts no event and leaves the favorite at 1.
  phone.http.on(Path, parseJson(R"({"ec": 200})"));
  EXPECT_THAT(act(false), IsEmpty());
  EXPECT_EQ(store.getRoomFavorite(), 1);
  phone.http.fail(Path);
  EXPECT_THAT(act(false), ElementsAre("TopInfoShowFocus hidden")) << "he can tap again";
  phone.http.on(Path, parseJson(R"({"ec": 0, "data": {"status": 2}})"));
  phone.advance(5);
  EXPECT_EQ(store.getRoomFavorite(), 1) << "only he knows whether he means it still";
  EXPECT_THAT(act(false), ElementsAre("TopInfoShowFocus shown"));
  EXPECT_EQ(store.getRoomFavorite(), 0);
  // The owner was followed along with the room the first time; leaving the room asks nothing about
  // him.
  EXPECT_EQ(phone.http.count("v2/wolf/user/follow"), 1);

  jumpRoomGradeRule(room);
  jumpRoomGradeRank(room);
  EXPECT_NE(phone.opened.at(0).find("roomGradeRule"), std::string::npos);
  EXPECT_NE(phone.opened.at(1).find("roomGradeRank"), std::string::npos);
}

TEST_F(RoomNews, celebratesAHigherGrade) {
  const KXWolfRoomGradeEffect effect(room);
  offerMovies({gradeFile(room, "diamondUp.svga"), gradeFile(room, "KingUp2.svga")});
  // Equal levels celebrate too, and a level may come as text. Without a lastLevel nothing plays,
  // however high the new one is.
  for (const auto& [message, plays] : {std::pair{R"({"roomLevel": 3, "lastLevel": 2, "roomName": "A"})", 1},
                                       {R"({"roomLevel": 2, "lastLevel": 3})", 0},
                                       {R"({"roomLevel": "4", "lastLevel": 4})", 1},
                                       {R"({"roomLevel": 5})", 0},
                                       {"{}", 0}}) {
    receive("room_hierarchy_update", message);
    EXPECT_EQ(effects(), plays) << message;
    // Lets the movie end, or the next case would count it as its own.
    phone.advance(2);
    EXPECT_EQ(effects(), 0);
  }
}

// A pet waits for a ball, that is for PlayGiftStart, and its movie starts three seconds after the
// throw. Each throw releases one waiting pet.
TEST_F(RoomNews, showsCaughtPetsWithTheirBalls) {
  const KXWolfRoomSuperPetHelp help(room);
  offerMovies({gradeFile(room, "petSuper.1.svga"), gradeFile(room, "petNone.svga")});
  const auto throwBall = [this] { room.events().post(PlayGiftStart{}); };
  take();
  receive("room_superPet_cards", R"({"action": "h5", "type": 2})");
  EXPECT_THAT(take(), ElementsAre(testing::StartsWith("web room_superPet_cards {\"info\":{")));
  throwBall();
  phone.advance(3.1);
  EXPECT_EQ(effects(), 0) << "that one was for web pages";

  // Two pets wait now, for an empty record is queued like any other.
  receive("room_superPet_cards", R"({"type": "2", "name": "小火龙", "num": 6})");
  receive("room_superPet_cards", "{}");
  throwBall();
  phone.advance(2.9);
  EXPECT_EQ(effects(), 0);
  phone.advance(0.2);
  EXPECT_EQ(effects(), 1);
  // A square as wide as the page, its lower edge 200 above the bottom: 812 - 200 - 375 puts its
  // top at 237.
  EXPECT_EQ(room.layers().getLayerView(LAYER::HIGH_LEVEL).children().back()->frameInWindow(),
            (Rect{0, 812 - 200 - 375, 375, 375}));
  phone.advance(2);
  EXPECT_EQ(effects(), 0) << "the other one waits for its own ball";
  // On iOS the movie starts at the next turn, without the three seconds.
  phone.host.system.os = Os::iOS;
  throwBall();
  phone.turn();
  EXPECT_EQ(effects(), 1);
}

TEST_F(RoomNews, tellsWhoHasBecomeTheBest) {
  KXWolfRoomModeRankChangeAnimView banner(room);
  struct Case {
    const char* record;
    double width;
    const char *names, *line;
  };
  // Names are cut to two characters, so 大壮汉 becomes 大壮. With no one on the right, the & goes too.
  for (const auto& [record, width, names, line] :
       {Case{R"({"type": 1, "leftInfo": {"name": "小明同学"}})", 160.5, "恭喜小明", "成为最佳猎人"},
        {R"({"type": 2, "leftInfo": {"name": "阿花"}, "rightInfo": {"name": "大壮汉"}})", 185.5, "阿花&大壮",
         "成为今日热恋"},
        {R"({"type": 3, "leftInfo": {"name": "阿花"}})", 185.5, "阿花", "成为今日情侣"}}) {
    banner.showWithAnimation(room.layers().getLayerView(LAYER::HIGH_LEVEL), parseJson(record),
                             [this] { log.push_back("over"); });
    phone.advance(1);
    ASSERT_NE(phone.find(names), nullptr) << record;
    EXPECT_TRUE(phone.shows(line));
    // The label's grandparent is the whole banner, which rests 7.5 from the right edge.
    const Rect place = phone.find(names)->parent()->parent()->frameInWindow();
    EXPECT_EQ(place.right(), 375 - 7.5);
    EXPECT_EQ(place.width, width);
    // 3.2 seconds have passed here and 3.4 after the next step; the end is reported in between.
    phone.advance(2.2);
    EXPECT_THAT(take(), IsEmpty());
    phone.advance(0.2);
    EXPECT_THAT(take(), ElementsAre("over"));
    EXPECT_FALSE(phone.shows(names));
  }

  // A wide page tells the page's edge from that of a 375 column. The record has no type and the
  // end callback is null, and the banner still has to show.
  phone.unfold({800, 1000});
  banner.showWithAnimation(room.layers().getLayerView(LAYER::HIGH_LEVEL),
                           parseJson(R"({"leftInfo": {"name": "阿花"}})"), nullptr);
  phone.turn();
  EXPECT_FALSE(phone.shows("阿花")) << "it comes from the edge of the page, not of its middle";
  phone.advance(1);
  EXPECT_TRUE(phone.shows("阿花"));
}

TEST_F(RoomNews, showsTheNoticeOrTheRules) {
  KXWolfRoomNotice notice(room);
  struct Case {
    const char *notice, *answer, *shown;
  };
  // With the switch at 1 the rules replace the notice. With no notice there is a welcome, and a
  // failed request counts like a switch at 0.
  for (const auto& [text, answer, shown] : {Case{"今晚八点开局", R"({"noticeSwitch": 0})", "今晚八点开局"},
                                            {"今晚八点开局", R"({"noticeSwitch": 1})", "游戏房间是缇缇用户公共空间"},
                                            {"", "{}", "欢迎来到本房间!"},
                                            {"", nullptr, "欢迎来到本房间!"},
                                            {"今晚八点开局", nullptr, "今晚八点开局"}}) {
    constexpr std::string_view Path = "v2/wolf/room/noticeSwitch";
    if (answer) {
      phone.http.on(Path, Value::map({{"ec", 0}, {"data", parseJson(answer)}}));
    } else {
      phone.http.fail(Path);
    }
    notice.show(text);
    phone.advance(1);
    EXPECT_TRUE(phone.shows(shown)) << text;
    // A tap above the card closes it, so that each case starts without one.
    phone.tap(Point{187, 100});
    phone.advance(1);
    EXPECT_FALSE(phone.shows("房间公告"));
  }
  // 1600 characters would outgrow the screen, so the card has to stop at 0.85 of 812, about 690.
  std::string endless;
  for (int i = 0; i < 400; ++i) endless += "说了又说";
  phone.http.fail("v2/wolf/room/noticeSwitch");
  notice.show(endless);
  phone.advance(1);
  EXPECT_NEAR(phone.find("房间公告")->parent()->size().height, 0.85 * 812, 0.1);
}

}  // namespace
}  // namespace kx::room
