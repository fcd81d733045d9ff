/*
 * Tests the top bar from the outside. A test changes the store, posts an event or sends a push,
 * lets the phone's clock run, and then reads the screen, the pages opened or the log of reported
 * taps that take() empties. Most tests use a bar opened by TopBarTest; one runs the whole room
 * page against the local service, and the last opens the presenter that is fed by pushes.
 * phone.turn() is enough where a change shows at once, while phone.advance() is needed for labels
 * that take turns, for toasts and for answers.
 */
#include <gmock/gmock.h>

#include "game_room/core/actions/roomGrades.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/pages.h"
#include "game_room/parts/top_bar/KXWolfRoomCpnTopInfoPresenter.h"
#include "game_room/parts/top_bar/KXWolfRoomCpnTopViewState.h"
#include "game_room/parts/top_bar/TopBarFixture.h"
#include "local_service/attach.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The bar is open before a test fills the store, so what shows up later has come through the
// watchers.
class TopBarTest : public TopBarFixture {
 protected:
  TopBarTest() { open<KXWolfRoomCpnTopViewState>(); }
  // The mode has to be in the store first, because updateCharmRank() picks the tags for the mode
  // it finds there.
  void switchTo(GameType mode) {
    store.setGameMode(mode);
    bar->updateCharmRank();
  }
};

// The name has nine characters, two more than the bar shows, and 12345 is enough to be written as
// 1.2万. With favorite at 0 the follow button is offered.
constexpr std::string_view Room =
    R"({"room_name": "星夜闲聊到天亮吧好", "show_roomid": "1001", "favorite": 0, "hot_num": 12345, "online_num": 12})";

// ---- The upper row

TEST_F(TopBarTest, showsTheRoom) {
  join(Room);
  EXPECT_TRUE(phone.shows("星夜闲聊到天亮"));
  EXPECT_FALSE(phone.shows("吧"));
  EXPECT_TRUE(phone.shows("1.2万火爆值"));
  EXPECT_TRUE(phone.shows("关注"));
  // The id and the hot number share one place and change over within five seconds.
  phone.advance(5);
  EXPECT_TRUE(phone.shows("ID 1001"));
  EXPECT_FALSE(phone.shows("火爆值"));
  // The id is in view at this moment, so its change must show without waiting for the next round.
  store.setRoomShowRoomId("888");
  phone.turn();
  EXPECT_TRUE(phone.shows("ID 888"));
  phone.advance(5);
  EXPECT_TRUE(phone.shows("1.2万火爆值"));

  const double right = phone.find("12")->parent()->frameInWindow().right();
  // Below zero the count reads 0, and from 1000 on it reads 999+, while 999 is still written out.
  for (const auto& [online, shown] : {std::pair{0, "0"}, {999, "999"}, {1000, "999+"}, {-3, "0"}}) {
    store.setOnlineNum(online);
    phone.turn();
    // The count is found by its arrow, since its text differs from case to case.
    const HostView& count = *phone.findPicture("arrow_down")->parent();
    EXPECT_EQ(dynamic_cast<HostLabel&>(*count.children()[0]).shownText(), shown);
    EXPECT_EQ(count.frameInWindow().right(), right) << "it grows to the left";
  }
}

TEST_F(TopBarTest, isAsWideAsItNeeds) {
  // Returns the dock's width and the gap to the family seat, after a second for the layout to
  // settle. The gap shows whether the seat moves along when the dock grows.
  const auto widths = [this] {
    phone.advance(1);
    const HostView& dock = *phone.find("星夜")->parent();
    return std::pair(dock.size().width, phone.findPicture("family_seat")->toWindow().x - dock.frameInWindow().right());
  };
  join(R"({"room_name": "星夜", "favorite": 1})");
  // 121 in all: the name's 91 with 15 on either side. The follow button then replaces the right
  // margin by 5 + 52, which makes 163.
  EXPECT_EQ(widths(), std::pair(15 + 91 + 15., 5 + 3.5));
  store.setRoomFavorite(0);
  EXPECT_EQ(widths().first, 15 + 91 + 5 + 52);
  store.setRoomGrades(parseJson(R"({"roomLevel": 2})"));
  // A grade would push the dock beyond 163, but it stops at 172.5 and the name has to give way.
  EXPECT_EQ(widths(), std::pair(172.5, 5 + 3.5)) << "no wider than that";
  EXPECT_LE(phone.find("星夜")->frameInWindow().right(), phone.find("关注")->frameInWindow().x);
  store.setRoomName("一二三四五六七八");
  // Read both at once and a second later, since a cut made only after the layout would let the
  // eighth character flash up.
  for (const double seconds : {0., 1.}) {
    phone.advance(seconds);
    EXPECT_EQ(dynamic_cast<HostLabel*>(phone.find("一二三"))->shownText(), "一二三四五六七") << "at once, and for good";
  }
  EXPECT_LE(phone.find("一二三")->frameInWindow().right(), phone.find("关注")->frameInWindow().x);
}

TEST_F(TopBarTest, reportsWhatIsTapped) {
  join(Room);
  store.setRankList(
      parseJson(R"([{"kanuid": 5, "avatar": "ann", "contribute": 12345}, {"avatar": "bob", "score": 7}])"));
  bar->showGameIntroduceView(true);
  bar->updateCharmRank();
  phone.advance(1);
  EXPECT_TRUE(phone.shows("1.2万"));
  // Eleven taps give nine reports. Bob's record has no kanuid, so his picture reports nothing, and
  // neither does the second tap on the cross.
  for (const char* picture : {"family_seat", "arrow_down", "close", "ann", "bob"}) phone.tapPicture(picture);
  phone.tapPicture("close");
  for (const char* text : {"星夜", "未上榜", "房间公告", "玩法说明", "魅力之星"}) phone.tap(text);
  EXPECT_THAT(take(),
              ElementsAre("9", "3", "4", R"(7 {"kanuid":5,"showGift":false,"userInfo":{},"showInfo":true,"source":1})",
                          "6", "1", "2", "14", "8"));
}

TEST_F(TopBarTest, followsTheRoom) {
  join(Room);
  phone.http.fail("v2/wolf/room/noticeRoom");
  phone.tap("关注");
  phone.advance(0.5);
  // The first and the last place of the text must be the same, which rules out a second toast. The
  // test for npos is needed because both searches would also agree on finding nothing.
  const auto saysItOnce = [this] {
    const std::string painted = phone.painting();
    const std::size_t at = painted.find("关注失败");
    return at != painted.npos && at == painted.rfind("关注失败");
  };
  EXPECT_TRUE(saysItOnce());
  EXPECT_FALSE(phone.shows("网络请求失败"));
  // Lets the toast go, or the next check would find the old one.
  phone.advance(5);
  phone.http.on("v2/wolf/room/noticeRoom", parseJson(R"({"errcode": 5})"));
  phone.tap("关注");
  phone.advance(0.5);
  EXPECT_TRUE(saysItOnce()) << "refused without a word";
  phone.http.on("v2/wolf/room/noticeRoom", parseJson(R"({"ec": 200})"));
  phone.advance(5);
  EXPECT_FALSE(phone.shows("关注失败")) << "a refusal is silent";
  EXPECT_TRUE(phone.shows("关注"));

  // The envelope says 0 here and the error sits within data; it still has to count as a failure
  // and leave the favorite at 0.
  phone.http.on("v2/wolf/room/noticeRoom", parseJson(R"({"ec": 0, "data": {"errcode": 12}})"));
  phone.tap("关注");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("关注失败")) << "refused inside the answer";
  EXPECT_EQ(store.getRoomFavorite(), 0);
  phone.advance(5);

  phone.http.on("v2/wolf/room/noticeRoom", parseJson(R"({"ec": 0})"));
  phone.tap("关注");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last("v2/wolf/room/noticeRoom").params["status"].num(), 1);
  EXPECT_TRUE(phone.shows("关注成功"));
  EXPECT_EQ(store.getRoomFavorite(), 1);
  // The toast must be gone first, because 关注成功 contains the button's text.
  phone.advance(3);
  EXPECT_FALSE(phone.shows("关注"));
  // The room is followed at this point, so 0 has to bring the button back before 1 takes it away
  // again.
  for (const int status : {0, 1}) {
    phone.host.events.post("wolf_followRoom", eventMessage(Value::map({{"status", status}})));
    phone.turn();
    EXPECT_EQ(phone.shows("关注"), status == 0);
  }
}

TEST_F(TopBarTest, showsTheGradeAndLeadsToItsPage) {
  offerMovies({"http://up.svga"});
  join(Room);
  // Sets the grades and then taps the name, because the grade decides where that tap leads.
  const auto grade = [this](std::string_view grades) {
    store.setRoomGrades(parseJson(grades));
    phone.advance(1);
    phone.tap("星夜");
    phone.advance(0.3);
  };
  grade(R"({"roomLevel": 5, "roomReward": "本周已升级"})");
  EXPECT_NE(phone.findPicture("gradesLV5.png"), nullptr);
  EXPECT_TRUE(phone.shows("本周已升级"));
  phone.advance(5);
  grade(R"({"roomLevel": 5, "roomReward": "本周已升级"})");
  EXPECT_FALSE(phone.shows("本周已升级")) << "once in twelve hours";
  // Level 0 shows no badge, but with a hierarchyUrl the tap opens that page in place of the level
  // sheet.
  grade(R"({"roomLevel": 0, "hierarchyUrl": "level://page"})");
  EXPECT_EQ(phone.findPicture("gradesLV"), nullptr);
  EXPECT_THAT(phone.opened, ElementsAre("level://page"));
  grade("{}");
  // Both taps at level 5 opened the sheet, the one with the address went to phone.opened, and
  // without any grade the tap is reported as usual.
  EXPECT_THAT(take(), ElementsAre("level sheet", "level sheet", "6"));

  store.setLevelInfo(parseJson(R"({"level": 2, "icon": "gold", "upLevelEffect": "http://up.svga", "desc": "升级"})"));
  phone.turn();
  store.setLevelInfo({});
  phone.turn();
  EXPECT_NE(phone.findPicture("gold"), nullptr) << "a level without a record changes nothing";
  EXPECT_EQ(effects(), 1);
  // The effect has played by now, and its player must have left the layer too.
  phone.advance(2);
  EXPECT_TRUE(room.layers().getLayerView(LAYER::HIGH_LEVEL).children().empty());
}

TEST_F(TopBarTest, showsTheTenWhoGiveMost) {
  Record people = Value::list();
  // Scores run from 49 down to 38, so the tenth person has 40 and the eleventh 39, which makes the
  // cut visible in the numbers.
  for (int i = 1; i <= 12; ++i)
    people.add(Value::map({{"kanuid", i}, {"avatar", "p" + std::to_string(i)}, {"score", 50 - i}}));
  store.setRankList(people);
  phone.turn();
  // A picture of 33 and a gap of 4.
  EXPECT_EQ(phone.findPicture("p2")->toWindow().x - phone.findPicture("p1")->toWindow().x, 33 + 4);
  room.events().post(SyncMaskedUserInfo{.kanuid = "1", .maskState = 1, .smallAvatar = "masked"});
  phone.turn();
  EXPECT_NE(phone.findPicture("masked"), nullptr);
  EXPECT_EQ(people[0]["avatar"].text(), "p1") << "the store's record stays as it is";

  const Point second = phone.findPicture("p2")->frameInWindow().center();
  // The third person moves to the front, which puts the first one where the second stood.
  Record later = Value::list({people[2], people[0], people[1]});
  for (int i = 3; i < people.size(); ++i) later.add(people[i]);
  // The order changes 0.1 seconds into a press of 0.3. A bar that looked up the place when the
  // finger lifts would report kanuid 1, not 2.
  phone.page().after(0.1, phone.page().life(), [&] { store.setRankList(later); });
  phone.press(second, 0.3);
  store.setRankList(people);
  phone.turn();
  EXPECT_THAT(take(), ElementsAre(testing::HasSubstr(R"("kanuid":2)"))) << "he stood there when the finger came down";

  // Five drags of 105 are more than the ten places of 37 take up, so the end of the row is
  // reached.
  for (int i = 0; i < 5; ++i) phone.drag({290, 45}, {185, 45}), phone.advance(1);
  EXPECT_TRUE(phone.shows("40"));
  EXPECT_FALSE(phone.shows("39"));
  // The first place is used again for a person without an avatar and must not keep its old
  // picture.
  store.setRankList(parseJson(R"([{"kanuid": 1}])"));
  phone.turn();
  EXPECT_NE(phone.findPicture("avatar_placeholder"), nullptr) << "not the picture of whoever stood there";
}

TEST_F(TopBarTest, knowsTheClanThatHoldsTheRoom) {
  EXPECT_TRUE(phone.shows("未占领"));
  // The id decides, as text or as number: "0" means that nobody holds the room, even with a badge
  // given. A clan without a badge gets the general name.
  for (const auto& [family, shown] : {std::pair{R"({"wolfFamilyId": "12", "badge": "月下", "cover": "moon"})", "月下"},
                                      {R"({"wolfFamilyId": 12, "badge": "月下长歌"})", "月下长歌"},
                                      {R"({"wolfFamilyId": 12})", "狼族"},
                                      {R"({"wolfFamilyId": "0", "badge": "月下"})", "未占领"}}) {
    store.setWolfFamilyInfo(parseJson(family));
    phone.turn();
    ASSERT_TRUE(phone.shows(shown)) << family;
    constexpr double FontSize = 8;
    // At a font size of 8, four characters need at least 32.
    EXPECT_GE(phone.find(shown)->size().width, FontSize * characterCount(shown)) << "it isn't cut";
  }
}

TEST_F(TopBarTest, followsCardsAndPointsAtPeople) {
  // The animation of the card is a second child beside the online count, so two children mean that
  // it plays.
  const auto playing = [this] {
    phone.turn();
    return phone.find("0")->parent()->parent()->children().size() == 2;
  };
  store.switches.setRoomFlowCard(parseJson(R"({"state": "1", "name": "流量卡"})"));
  EXPECT_TRUE(playing());
  EXPECT_EQ(store.switches.getFlowCardName(), "流量卡");
  store.switches.setRoomFlowCard(parseJson(R"({"state": 0})"));
  EXPECT_FALSE(playing());
  EXPECT_FALSE(store.switches.getFlowCardUsing());

  HostView& layer = room.layers().getLayerView(LAYER::MIDDLE_LEVEL);
  // The arrow goes after three seconds. The second round proves that it can come again and that
  // nothing of the first is left.
  for (int time = 0; time < 2; ++time) {
    room.events().post(TopInfoShowFollowArrow{});
    phone.advance(2.9);
    EXPECT_EQ(layer.children().size(), 1);
    phone.advance(0.2);
    EXPECT_TRUE(layer.children().empty());
  }
}

// ---- The lower row

TEST_F(TopBarTest, tellsTheRankOfThisHour) {
  struct Case {
    const char *record, *first, *second;
  };
  // Rank 0 is off the list and gives a single text. The first has nobody above, so its diff of 5
  // is left out; 101 is past the end and reads 100+.
  for (const auto& [record, first, second] :
       {Case{R"({"rankNum": 0})", "未上榜", ""},
        {R"({"rankNum": 1, "value": 800, "diff": 5})", "小时榜1名", "火爆值800 "},
        {R"({"rankNum": "37", "value": 12345, "diff": 12345})", "小时榜37名", "火爆值1.2万 距上差1.2万"},
        {R"({"rankNum": 101, "value": 5})", "小时榜100+名", "火爆值5 "}}) {
    const std::vector<std::string> texts = hourRankTexts(parseJson(record));
    EXPECT_EQ(texts.front(), first);
    EXPECT_EQ(texts.size() > 1 ? texts[1] : "", second);
  }
  const auto push = [this](std::string_view record) {
    store.setRankData(parseJson(record));
    phone.turn();
  };
  // A rank counts for this room only with its own cid, 100 here. Another cid is passed over, and
  // so is a record with none.
  push(R"({"cid": 7, "rankNum": 3})");
  push(R"({"rankNum": 3})");
  EXPECT_TRUE(phone.shows("未上榜")) << "another room's";
  push(R"({"cid": 100, "rankNum": 3, "value": 123456, "diff": 99})");
  EXPECT_TRUE(phone.shows("小时榜3名"));

  store.setHeadlineEntrance(parseJson(R"({"isShow": 1, "name": "头条", "gotoUrl": "news://today"})"));
  phone.advance(5.5);
  EXPECT_TRUE(phone.shows("火爆值12.3万 距上差99"));
  // 10.4 seconds after the headline came, the long second text is still in view, because it has to
  // scroll through before its turn ends.
  phone.advance(4.9);
  EXPECT_TRUE(phone.shows("火爆值12.3万 距上差99")) << "it has to pass by first";
  phone.advance(6);
  phone.tap("头条");
  EXPECT_THAT(phone.opened, ElementsAre("news://today"));

  // News of the rank come more often than the round takes.
  for (int i = 0; i < 3 && !phone.shows("头条"); ++i) {
    // Every push brings the first text back, and still the headline must get its turn within three
    // rounds.
    push(R"({"cid": 100, "rankNum": 3})");
    EXPECT_TRUE(phone.shows("小时榜3名"));
    phone.advance(5.5);
  }
  EXPECT_TRUE(phone.shows("头条"));
  store.setHeadlineEntrance({});
  // Long enough for two turns of 5.5 seconds, in which a headline that was still listed would have
  // come up.
  phone.advance(11);
  EXPECT_FALSE(phone.shows("头条"));
}

TEST_F(TopBarTest, offersWhatTheModeHas) {
  constexpr std::string_view Wishes = "v3/wolf/wish/canShowWish";
  phone.http.on(Wishes, parseJson(R"({"ec": 0, "data": true})"));
  struct Case {
    GameType mode;
    const char* tag;
    int asked;
  };
  // SSXL and LCNM show the same tag, but LCNM doesn't ask for wishes, so the tag alone can't
  // decide it.
  for (const auto& [mode, tag, asked] : {Case{GameType::Kill6, "魅力之星", 0},
                                         {GameType::SSXL, "今日情侣", 1},
                                         {GameType::LCNM, "今日情侣", 0},
                                         {GameType::LRMMV2, "今日最佳猎人", 1},
                                         {GameType::XL, "魅力之星", 1}}) {
    // The phone counts requests over the whole test, so each case looks at the difference.
    const int before = phone.http.count(Wishes);
    switchTo(mode);
    phone.advance(0.2);
    for (const char* other : {"魅力之星", "今日情侣", "今日最佳猎人"}) {
      EXPECT_EQ(phone.shows(other), other == std::string_view(tag)) << idOf(mode) << other;
    }
    EXPECT_EQ(phone.http.count(Wishes) - before, asked) << idOf(mode);
    // 5.6 seconds after the change the wishes have taken the tag's place, where they were asked
    // for. Elsewhere the tag has nothing to take turns with and stays.
    phone.advance(5.4);
    EXPECT_EQ(phone.shows("心愿礼物"), asked == 1) << idOf(mode);
    EXPECT_EQ(phone.shows(tag), asked == 0) << idOf(mode);
  }
  phone.tap("心愿礼物");
  EXPECT_NE(phone.opened.at(0).find("activitySweet"), std::string::npos);

  // The answer takes two seconds and so arrives after the change to Kill6, where it must be
  // dropped.
  phone.http.delay = 2;
  switchTo(GameType::LRMMV2);
  switchTo(GameType::Kill6);
  for (int i = 0; i < 10; ++i) {
    phone.advance(1);
    EXPECT_FALSE(phone.shows("心愿礼物")) << "they were asked for in another game";
  }
  phone.http.delay = 0;

  // A failed request counts as no wishes: after six seconds the tag is still there to be tapped.
  phone.http.fail(Wishes);
  switchTo(GameType::LRMMV2);
  phone.advance(6);
  phone.tap("今日最佳猎人");
  bar->autoOpenRankListPage(1, 1);
  bar->autoOpenRankListPage(0, 1);
  switchTo(GameType::SSXL);
  // The same two pages now open the lovers' board, as this mode shows the couple's tag.
  bar->autoOpenRankListPage(1, 1);
  EXPECT_THAT(take(), ElementsAre("hunters 2", "hunters 1", "lovers 1"));
}

TEST_F(TopBarTest, leadsToLoveRooms) {
  // The answer is a map here, not true, and offers the wishes just the same.
  phone.http.on("v3/wolf/wish/canShowWish", parseJson(R"({"ec": 0, "data": {"a": 1}})"));
  switchTo(GameType::FLWR);
  store.setRomanticRoom(parseJson(R"({"datingGuestAvatar": "ann"})"));
  phone.advance(0.5);
  EXPECT_NE(phone.findPicture("ann"), nullptr);
  phone.tap("zire");
  EXPECT_THAT(take(), ElementsAre("15"));
  // Two tags stand side by side in this mode. After the turn one shows the wishes and the other
  // keeps its own text.
  phone.advance(5);
  EXPECT_TRUE(phone.shows("心愿礼物"));
  EXPECT_TRUE(phone.shows("魅力之星")) << "only one of two neighbours leads to the wishes";
  store.setRomanticRoom(parseJson(R"({"hidden": true})"));
  phone.advance(6);
  EXPECT_FALSE(phone.shows("zire"));
}

TEST_F(TopBarTest, offersTheLuckyGift) {
  // The wait of 5.5 seconds covers a turn, so an entrance that joins the round has come into view.
  const auto offer = [this](std::string_view entrance) {
    room.events().post(LuckyGiftEntrance{parseJson(entrance)});
    phone.advance(5.5);
  };
  offer(R"({"isShow": 0})");
  EXPECT_TRUE(phone.shows("房间公告"));
  // The gift takes the notice's place in turn, and an empty record later takes it out of the
  // round.
  offer(R"({"isShow": 1, "gotoStr": "lucky://gift"})");
  EXPECT_FALSE(phone.shows("房间公告"));
  phone.tapPicture("lucky_gift");
  EXPECT_THAT(phone.opened, ElementsAre("lucky://gift"));
  offer("{}");
  EXPECT_TRUE(phone.shows("房间公告")) << "the notice comes back at once";
  EXPECT_EQ(phone.findPicture("lucky_gift"), nullptr);
}

TEST_F(TopBarTest, hearsNothingAfterItsEnd) {
  join(Room);
  // Read while the bar stands. The point lies below the middle of the follow button, 5 under its
  // edge.
  const Point below = bar->getRoomInfoViewFrame().origin();
  const Rect follow = phone.find("关注")->frameInWindow();
  EXPECT_EQ(below, (Point{follow.center().x, follow.bottom() + 5}));
  // The store and the page live on without the bar, so the new count and any timer still running
  // within ten seconds must find nothing to draw on.
  bar.reset();
  store.setOnlineNum(77);
  phone.advance(10);
  EXPECT_FALSE(phone.shows("77"));
  EXPECT_FALSE(phone.shows("星夜"));
}

// No fixture here: the page is opened as the app would open it, and its texts come from the local
// service, so this covers the way from joining to the bar.
TEST(TopBarInTheRoom, showsItAndLeadsOut) {
  TestHost phone;
  const auto service = service::serve(phone);
  addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  phone.advance(3);
  for (const char* text : {"星夜闲聊", "2.3万火爆值", "小时榜5名", "玩法说明", "魅力之星", "430"}) {
    EXPECT_TRUE(phone.shows(text)) << text;
  }
  phone.tap("房间公告");
  phone.advance(1);
  EXPECT_THAT(phone.texts(), testing::Contains("聊聊最近在听的歌 谁想唱，上麦就唱 麦序请排队，文明发言"));
  // A tap beside the notice closes it, so that the cross can be reached.
  phone.tap(Point{187, 200});
  phone.advance(1);
  phone.tapPicture("close");
  phone.advance(1);
  // The cross doesn't leave at once; a question with a way to cancel comes first.
  EXPECT_TRUE(phone.shows("取消"));
  EXPECT_THAT(phone.errors, IsEmpty());
}

// ---- The presenter that listens to pushes

TEST_F(TopBarFixture, canBeFedByPushes) {
  // The record is in the store before the presenter opens, unlike in the tests above. TopBarTest
  // wouldn't do here, since its constructor already opens the other kind.
  store.setRoomInfo(parseJson(Room));
  open<KXWolfRoomCpnTopInfoPresenter>();
  // Hands the record to the message entry by its number, so that the way from push to store to
  // screen is tested as one.
  const auto push = [this](MessageID id, std::string_view fields) {
    im.dealPushEvent(int(idOf(id)), parseJson(fields));
    phone.advance(0.5);
  };
  using enum MessageID;
  push(KX_WOLF_ROOM_UPDATE_ROOM_INFO_EVENTID, R"({"name": "新名字", "notice": "早点睡"})");
  EXPECT_TRUE(phone.shows("新名字"));
  // The push named only the name and the notice, so the id must survive: the news is merged into
  // the record and doesn't replace it.
  EXPECT_EQ(store.getRoomShowRoomId(), "1001");
  EXPECT_EQ(store.getRoomNotice(), "早点睡");
  push(KX_WOLF_ROOM_ENTER_ROOM_EVENTID, R"({"onlineNum": "31"})");
  EXPECT_TRUE(phone.shows("31"));
  push(KX_WOLF_ROOM_SYNC_TOP20_EVENTID, R"({"onlineTop20": [{"kanuid": 1, "avatar": "ann", "score": 9}]})");
  EXPECT_NE(phone.findPicture("ann"), nullptr);
  push(KX_WOLF_ROOM_RANK_HOTNUM_TEXT_EVENTID, R"({"heatValue": "600"})");
  EXPECT_TRUE(phone.shows("600火爆值"));
  push(KX_WOLF_ROOM_RANK_HOTNUM_UPDATE_EVENTID, R"({"cid": 100, "rankNum": 8})");
  EXPECT_TRUE(phone.shows("小时榜8名"));
  push(KX_WOLF_ROOM_FAMILY_SYNC_SEAT_INFO_EVENTID, R"({"wolfFamilyId": 4})");
  EXPECT_TRUE(phone.shows("狼族"));
  push(KX_WOLF_ROOM_SYNC_CONTROL_STATUS_EVENTID, R"({"type": 1})");
  EXPECT_EQ(store.getRoomInfo()["bag_command_status"], 0);
  push(KX_WOLF_ROOM_FLOW_CARD_STATUS_EVENTID, R"({"state": 1})");
  EXPECT_TRUE(store.switches.getFlowCardUsing());

  // Empties the log, so that the sizes below count just these taps.
  take();
  const Point cross = phone.findPicture("close")->frameInWindow().center();
  // 10 to the left of the cross's middle nothing may happen, while the middle itself gives one
  // report.
  for (const double beside : {10, 0}) {
    phone.tap(cross - Point{beside, 0});
    EXPECT_EQ(take().size(), beside == 0 ? 1u : 0u) << "the cross alone closes the room";
  }

  // The event hides the button although the favorite in the store is still 0.
  room.events().post(TopInfoShowFocus{false});
  room.events().post(RoomGrade{3, ""});
  phone.turn();
  EXPECT_FALSE(phone.shows("关注"));
  EXPECT_NE(phone.findPicture("gradesLV3.png"), nullptr);
  // An update without a level takes the badge away again.
  receive("room_hierarchy_update", "{}");
  EXPECT_EQ(phone.findPicture("gradesLV"), nullptr);
}

}  // namespace
}  // namespace kx::room
