/*
 * Drives the card of a plain room and the page of a graded one on a simulated phone. The tests
 * script the server's answers, open a card, move the clock and then look for texts, pictures and
 * requests. Time passes only as far as a test advances it, so delayed answers and repeated
 * requests can be placed exactly. The last test stands outside the fixture and sends a chat
 * message to a page that is already open.
 */
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/messages/RecordedRoom.h"
#include "game_room/parts/ranks/BoardFixture.h"
#include "game_room/parts/ranks/KXWolfComponentRoomInfoPresenter.h"
#include "game_room/parts/ranks/RoomLeavelPresenter.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
constexpr std::string_view Notice = "v2/wolf/room/noticeSwitch", Profile = "v2/wolf/room/profile",
                           Follow = "v2/wolf/room/noticeRoom", Grade = "v3/wolf/hierarchy/index";

class RoomCardsTest : public BoardFixture {
 protected:
  // The answers must be scripted before the card opens, since opening is what asks for them. The
  // clock then moves 0.6 seconds so that the card is filled before a test looks at it.
  void openCard(std::string_view profile, std::string_view notice = R"({"noticeSwitch":0})") {
    answer(Notice, notice);
    answer(Profile, profile);
    card.showUI();
    phone.advance(0.6);
  }
  void openLevel(std::string_view grade) {
    answer(Grade, grade);
    // The presenter is a temporary that ends with this statement, so the page it opened has to
    // live on without it.
    RoomLeavelPresenter(room).show();
    phone.advance(0.6);
  }
  KXWolfComponentRoomInfoPresenter card{room};
};

TEST_F(RoomCardsTest, tellsWhatTheRoomIs) {
  openCard(
      R"({"room_name":"一二三四五六七八九十","showCid":"520","good":1,"favorite_num":23,"room_notice":"短","managerLimit":20,
      "manager":[{"kanuid":2,"name":"主"},{"kanuid":3,"time":1766419200}],"union_group":{"gid":1,"name":"电台","goto":"group"}})");
  // The name of ten characters is cut to eight and two dots. Two people in the list give 1 of 20,
  // as the owner is not counted.
  for (const auto text :
       {"一二三四五六七八九..", "ID: 520", "·23人关注", "短", "管理员(1/20)", "房主", "操作", "电台"}) {
    EXPECT_TRUE(phone.shows(text)) << text;
  }
  EXPECT_EQ(store.getRoomShowRoomId(), "520");
  tap("加入");
  EXPECT_THAT(phone.opened, ElementsAre("group"));
  card.updateChangeGoodNumber("521", false);
  phone.turn();
  EXPECT_TRUE(phone.shows("ID521"));

  // Status 1 adds, 0 removes and -1 changes nothing. Starting with 3 alone, adding 3 again keeps
  // the count at one, adding 4 makes two, and removing 3 leaves 4.
  const auto post = [this](std::string id, int status) {
    room.events().post(UpdateManager{.kanuid = std::move(id), .status = status, .user = "新", .avatar = "new"});
    phone.turn();
  };
  post("3", 1);
  EXPECT_TRUE(phone.shows("管理员1/12")) << "somebody who is there only moves";
  post("4", 1);
  EXPECT_TRUE(phone.shows("管理员2/12"));
  post("3", -1);
  EXPECT_TRUE(phone.shows("管理员2/12")) << "neither made one nor removed";
  post("3", 0);
  EXPECT_TRUE(phone.shows("管理员1/12"));
  phone.advance(0.5);
  // Both posted people carry the picture "new", so the tap leads to 4 because 3 has been removed
  // before.
  phone.tapPicture("new");
  EXPECT_THAT(take(), ElementsAre("card 4 1"));
}

TEST_F(RoomCardsTest, areFilledAfterALostAnswer) {
  // The first request fails and the good answer is scripted only afterwards. Nobody opens the card
  // again, so the name can come only from a request that the card repeats by itself within the
  // next five seconds.
  phone.http.fail(Profile);
  card.showUI();
  phone.advance(1);
  answer(Profile, R"({"room_name":"星夜","manager":[{"kanuid":2}]})");
  phone.advance(5);
  EXPECT_TRUE(phone.shows("星夜"));

  phone.http.fail(Grade);
  RoomLeavelPresenter(room).show();
  phone.advance(1);
  answer(Grade, R"({"roomName":"海边"})");
  phone.advance(5);
  EXPECT_TRUE(phone.shows("海边"));
}

TEST_F(RoomCardsTest, unfoldsALongNotice) {
  // Three lines get the arrow and two do not. With the switch at 1 the general rules follow the
  // text, so even one short character gets it. The loop below binds `notice` under the name
  // `closed`.
  const struct {
    std::string_view text, notice;
    bool isLong;
  } cases[] = {{R"("一\n二\n三")", "0", true}, {R"("一\n二")", "0", false}, {R"("短")", "1", true}};
  for (const auto& [text, closed, isLong] : cases) {
    openCard(R"({"room_notice":)" + std::string(text) + '}', R"({"noticeSwitch":)" + std::string(closed) + '}');
    EXPECT_EQ(phone.findPicture("arrow_right_gray") != nullptr, isLong) << text << closed;
    EXPECT_EQ(phone.shows("游戏房间是缇缇用户公共空间"), closed == "1");
    // The last case, with the switch at 1, does not get this tap: its card is needed after the
    // loop, where its arrow is tapped.
    if (closed == "0") phone.tap({187, 100});
    phone.advance(0.5);
  }
  phone.tapPicture("arrow_right_gray");
  phone.turn();
  EXPECT_TRUE(phone.shows("不得发布或传播违法信息。"));
}

TEST_F(RoomCardsTest, followsAndAsksBeforeItStops) {
  openCard("{}");
  tap("关注房间");
  EXPECT_EQ(phone.http.count(Follow), 0) << "nobody knows yet whose room it is";

  openCard(R"({"manager":[{"kanuid":2}]})");
  answer(Follow, R"({"status":"1"})");
  tap("关注房间");
  // The request carries 1 to follow and 2 to stop, while the store holds 1 and 0.
  EXPECT_EQ(asked(Follow)["status"].num(), 1);
  EXPECT_EQ(button(), "room001");
  EXPECT_EQ(store.getRoomFavorite(), 1);
  tap("取消关注");
  EXPECT_TRUE(phone.shows("取消关注本房间？"));
  // Refusing sends nothing, so the count stays at 1 until 确认 is tapped.
  tap("取消");
  EXPECT_EQ(phone.http.count(Follow), 1);
  tap("取消关注");
  answer(Follow, "{}");
  tap("确认");
  EXPECT_EQ(asked(Follow)["status"].num(), 2);
  EXPECT_TRUE(phone.shows("关注房间"));
  EXPECT_EQ(store.getRoomFavorite(), 0);

  // The first manager is the owner, and 7 is the phone's own user. `isNotice` plays no part in the
  // text then, since owning the room comes first.
  openCard(R"({"manager":[{"kanuid":7}],"isNotice":true})");
  tap("已关注");
  EXPECT_EQ(phone.http.count(Follow), 2) << "the own room";
  EXPECT_FALSE(phone.shows("取消关注本房间？"));
}

// The first card has gone when the answer comes.
TEST_F(RoomCardsTest, knowsOnTheSecondCardThatTheRoomIsFollowed) {
  // This hides the path of the same name, but only here: `openCard` still asks the path above.
  constexpr std::string_view Profile = R"({"manager":[{"kanuid":2}]})";
  answer(Follow, R"({"status":"1"})");
  for (int opened = 0; opened < 2; ++opened) {
    // The profile has to come at once and the answer to the follow only after three seconds, so
    // the delay is switched around the opening.
    phone.http.delay = 0;
    openCard(Profile);
    phone.http.delay = 3;
    tap("关注房间");
    if (opened == 0) phone.back();
    phone.advance(0.5);
  }
  phone.advance(3);
  // The second tap comes about 1.1 seconds after the first, while that request is still on its
  // way, and must not send another. The single answer then turns the text on the second card.
  EXPECT_EQ(phone.http.count(Follow), 1);
  EXPECT_TRUE(phone.shows("取消关注"));
}

// ---- Rooms with a grade

TEST_F(RoomCardsTest, tellsHowTheWeekGoes) {
  // Type 1 speaks of staying, 2 of climbing and 3 of the track to come. At level 5 type 3 names no
  // track and speaks of the missing points, and with 0 points missing only the score is left.
  const struct {
    std::string_view week, shown;
  } cases[] = {
      {R"("level":1,"expType":1,"expNext":3)", "当前积分：8分,还差3分保级"},
      {R"("level":1,"expType":2,"expNext":3)", "当前积分：8分,还差3分晋级"},
      {R"("level":2,"expType":3,"expNext":3)", "当前积分：8分, 下周将进入钻石赛道"},
      {R"("level":5,"expType":3,"expNext":3)", "当前积分：8分,还差3分晋级"},
      {R"("level":3,"expType":1,"expNext":0)", "当前积分：8分"},
  };
  for (const auto& [week, shown] : cases) {
    openLevel(R"({"currentExp":8,)" + std::string(week) + '}');
    // Whole texts are compared, because `shows` also finds a part: "当前积分：8分" lies within the
    // longer lines.
    const auto texts = phone.texts();
    EXPECT_NE(std::ranges::find(texts, shown), texts.end()) << week;
  }
  // A level and a type outside the cases above and an empty list of marks must not keep the rest
  // from showing. A hundred million followers are written as 9999万+.
  openLevel(R"({"level":9,"expType":7,"favoriteNum":100000000,"showCid":5,"rankNum":12,"expConfig":[]})");
  EXPECT_TRUE(phone.shows("ID 5 ｜ 9999万+人关注") && phone.shows("12") && phone.shows("管理员(0/12)"));
}

TEST_F(RoomCardsTest, findsPlaceForLongNamesAndManyGivers) {
  // However many givers there are, the first picture must begin to the right of the label 房间冠名 and
  // not slide over it.
  for (const int givers : {1, 5, 20}) {
    Record avatars = Value::list();
    for (int i = 1; i <= givers; ++i) avatars.add("giver_" + std::to_string(i));
    openLevel(
        toJson(Value::map({{"level", 1}, {"roomName", "一二三四五六七八九十一二三"}, {"lastWeekAvatar", avatars}})));
    EXPECT_GE(phone.findPicture("giver_1")->frameInWindow().x, phone.find("房间冠名")->frameInWindow().right())
        << givers;
    const HostView& name = *phone.find("一二三四五六七八九十一二三");
    EXPECT_GT(name.size().height, 40) << "on two lines";
  }
}

TEST_F(RoomCardsTest, showsWhatTheDayHasReached) {
  constexpr std::string_view Marks =
      R"("expConfig":[{"score":3,"hotNum":50,"message":"第一"},{"score":6,"hotNum":100,"message":"第二"},
      {"score":10,"hotNum":200,"message":"第三"}])";
  // A mark includes its own `hotNum`: 50 is still the first and 51 already the second. Beyond the
  // last mark, as with 900, the last one stays.
  for (const auto& [hot, shown] : {std::pair{50, "· 第一"}, {51, "· 第二"}, {200, "· 第三"}, {900, "· 第三"}}) {
    openLevel(R"({"level":1,"dayHot":)" + std::to_string(hot) + ',' + std::string(Marks) + '}');
    EXPECT_TRUE(phone.shows(shown)) << hot;
    EXPECT_TRUE(phone.shows("200分"));
  }
}

TEST(RoomLevelNews, changeTheOpenPage) {
  // `RecordedRoom` is a fixture, so it needs a `TestBody` before it can be built by hand. The work
  // is in `run`, which as a member reaches the phone and the chat client.
  struct Room : RecordedRoom {
    void TestBody() override {}
    void run() {
      const Value news = parseJson(
          R"({"messageID":"room_hierarchy_score","roomLevel":1,"expType":3,"expNext":2,"currentExp":9,"rankNum":4})");
      phone.http.on(
          Grade,
          parseJson(
              R"({"ec":0,"data":{"level":2,"roomName":"名字","expConfig":[{"score":3},{"score":6},{"score":10}]}})"));
      RoomLeavelPresenter(room).show();
      phone.advance(0.6);
      // The page opened at level 2, but the news says level 1, and the expected text names 黄金
      // rather than the 钻石 of level 2. So the news must replace the grade, while the room's name,
      // which it lacks, stays.
      im.receiveMessage(KX_IMClient_MessageType(4), 503, news);
      phone.turn();
      EXPECT_TRUE(phone.shows("当前积分：9分, 下周进入黄金赛道"));
      EXPECT_TRUE(phone.shows("名字"));
    }
  };
  Room().run();
}

}  // namespace
}  // namespace kx::room
