/*
 * Checks the four-seat matchmaking game of a room from the phone's side: who sits where, what each
 * stage shows, what taps send to the server and which late or repeated events must do nothing.
 * Most tests set a stage and its guests with found(), which stands for a full list from the
 * server, or send single news with push() and begins(). Then they move a simulated clock with
 * phone.advance() and look at texts, pictures and counted requests. The phone's own user is 7
 * throughout these tests, so host("7") makes him the host and a guest 7 puts him on a seat. The
 * visits at the end play whole games against a local service instead of prepared answers.
 */
#include "local_service/games/matchmaking/matchmaking.h"

#include "game_room/core/defs/GameMode.h"
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLDataPool.h"
#include "game_room/modes/matchmaking/MarryFixture.h"
#include "game_room/pages.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "platform/views/SvgaMovies.h"

namespace kx::room {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Pool = KXWolfRoomModeSSXLDataPool;

constexpr std::string_view Apply = "v2/wolf/mic/apply", Change = "v2/wolf/mic/change", Notice = "v2/wolf/marry/notice",
                           Balance = "v2/wolf/user/getBalance", Send = "v1/vgift/service/sendGift";
// The values count up from 0 by position, so Crown is 4, and a name put in between would shift all
// that follow it.
enum Push {
  StartLabel,
  EndLabel,
  StartOne,
  Supporters,
  Crown,
  Regret,
  StartTwo,
  CountDown,
  Accept,
  RefuseAll,
  StartThree,
  Perfect,
  Like
};
// The value is above ten thousand on purpose: 12345 must appear shortened as 1.2万, which the tests
// look for.
constexpr std::string_view Crowned = R"(, "tags": "文艺", "crown": 1, "like_value": 12345)";

// Seats are tapped by coordinates, since an empty seat need not have a text of its own to aim at.
class Matchmaking : public MarryFixture {
 protected:
  Matchmaking() : MarryFixture(GameType::SSXL, 701) {}
  // Seats are numbered from 1, row by row in two columns. Seat 2 gives x = 49.5 + 182.5 = 232 and
  // y = 64, and seat 3 gives x = 49.5 and y = 64 + 128 = 192. The division must stay one of whole
  // numbers, or seats 2 and 4 would slip down by half a row.
  static Point seat(int number) { return {49.5 + (number - 1) % 2 * 182.5, 64. + (number - 1) / 2 * 128}; }
};

// Only guest 4 wears the crown, and that is what lets the host go on from stage 1. Tests that need
// a round without a winner build their own lists.
const std::vector<MarryGuest> Three{{3, 1}, {4, 2, Crowned}, {5, 3}};

// ---- Who sits

TEST(MarrySeats, followTheServersList) {
  Pool pool(5);
  pool.setCurGameStep(0);
  // Each seat adds its id and a slash, so empty seats stay visible: "/3//4/" means that 1 and 3
  // are empty, 3 sits on seat 2 and 4 on seat 4.
  const auto who = [&pool] {
    std::string ids;
    for (const auto& guest : pool.seats) ids += guest->kanuid + "/";
    return ids;
  };
  const auto fill = [&pool](const std::vector<MarryGuest>& guests) {
    pool.updateEterGame(parseJson("{" + listOf(guests) + "}")["marry_infos"]);
  };
  EXPECT_EQ(pool.getStartGame(), Pool::NobodySits);
  // Positions 0 and 9 lie outside the seats 1 to 4, so guests 5 and 6 must be dropped without
  // disturbing the others.
  fill({{3, 2}, {4, 4}, {5, 0}, {6, 9}});
  EXPECT_EQ(who(), "/3//4/");
  EXPECT_EQ(pool.getStartGame(), Pool::MayStart);
  fill({{8, 1, ""}});
  EXPECT_EQ(who(), "8/3//4/") << "whoever is not named stays";
  EXPECT_EQ(pool.getStartGame(), Pool::LacksTags);
  fill({{8, 1, R"(, "tags": ["爱笑", "声控"])"}});
  EXPECT_EQ(pool.getStartGame(), Pool::MayStart) << "a list says as much as a text";
  EXPECT_THAT(pool.seat(1)->tagList(), ElementsAre("爱笑", "声控"));

  // Going from step 0 to 1 keeps the seats as they are, because the same guests play on.
  pool.setCurGameStep(1);
  EXPECT_EQ(who(), "8/3//4/");
  pool.setCurGameStep(2);
  // In step 2 the order of the list counts and not the positions: the first entry, 4, is set apart
  // as the one who chooses, and the ids of the others follow as 9,3,8. Even position 0 does not
  // exclude guest 9 here.
  fill({{4, 4}, {9, 0}, {3, 2}, {8, 1}});
  EXPECT_EQ(pool.getArrayKanuId(), "9,3,8");
  pool.setCurGameStep(3);
  // Step 3 has two seats, filled by the first two entries whatever their positions say. Guest 8
  // comes third and finds no place, and nobody is left who courts.
  fill({{4, 4}, {3, 2}, {8, 1}});
  EXPECT_EQ(who(), "4/3/");
  EXPECT_EQ(pool.getArrayKanuId(), "");
  pool.setCurGameStep(0);
  EXPECT_EQ(who(), "////") << "all are audience again";
}

// Every case taps the same empty seat 2. The result depends on whether there is a host, whether
// the own user is that host or sits beside him, whether he already has a game seat, and the stage.
TEST_F(Matchmaking, answersTapsOnEmptySeatsByWhoTapsAndWhen) {
  const struct {
    const char* who;
    const char* host;
    const char* guest;
    int ownSeat, stage;
    const char* label;
    const char* toast;
    std::vector<std::string> page;
    int applications, changes;
  } cases[] = {
      {"the host", "7", "", 0, 0, "邀请", "", {"invite"}, 0, 0},
      {"the host during a round", "7", "", 0, 1, "空", "", {}, 0, 0},
      {"the guest beside him", "2", "7", 0, 0, "", "您当前正在嘉宾位，无法成为游戏嘉宾，请离座后尝试", {}, 0, 0},
      {"somebody without a host", "", "", 0, 0, "", "没有主持人时无法申请成为游戏嘉宾", {}, 0, 0},
      {"a guest without a host", "", "", 3, 0, "换座", "没有主持人时无法申请成为游戏嘉宾", {}, 0, 0},
      {"somebody", "2", "", 0, 0, "", "", {"remind"}, 1, 0},
      {"a guest", "2", "", 3, 0, "换座", "", {}, 0, 1},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.who);
    // The requests are forgotten for each case, so the counts below belong to that case alone.
    // After the loop one Change request remains from the last case, which is why the next tap
    // makes it 2.
    phone.http.requests.clear();
    merge(R"({"guest_info": {"kanuid": ")" + std::string(each.guest) + R"("}})");
    host(each.host);
    found(2, {{9, 1}});  // what was before is gone
    found(each.stage, each.ownSeat ? std::vector<MarryGuest>{{7, each.ownSeat}} : std::vector<MarryGuest>());
    EXPECT_TRUE(phone.shows(each.label));
    tap(seat(2));
    EXPECT_TRUE(phone.shows(each.toast));
    EXPECT_EQ(take(), each.page);
    EXPECT_EQ(phone.http.count(Apply), each.applications);
    EXPECT_EQ(phone.http.count(Change), each.changes);
    phone.advance(3);
  }
  // Three fields are joined to one text: flag 7, from seat 3, to seat 2.
  EXPECT_EQ(last(Change)["flag"].text() + last(Change)["from"].text() + last(Change)["to"].text(), "732");
  tap(seat(4));
  EXPECT_EQ(phone.http.count(Change), 2) << "guests may change as often as they like";
}

// A push may name just some of the guests and must not free the other seats, while a list found in
// the room's full state is complete and frees whoever is missing from it.
TEST_F(Matchmaking, freesTheSeatsOfThoseWhoLeftWhileThePhoneWasNotConnected) {
  const auto sits = [this](const char* id) { return mode->getInSeatStatus(id).inSeat == 1; };
  for (const int stage : {0, 1}) {
    found(stage, {{7, 1}, {4, 2}, {5, 3}});
    mode->receivePushEventIMData(715, parseJson("{" + listOf({{4, 2}}) + "}"));
    EXPECT_TRUE(sits("7") && sits("4") && sits("5")) << "this news names a few";
    found(stage, {{4, 2}});
    EXPECT_TRUE(sits("4"));
    EXPECT_FALSE(sits("7") || sits("5")) << stage;
    // A sync without any guest list says nothing about seats, so it must not be taken for an empty
    // list.
    sync(R"({"room_name": "new"})");
    EXPECT_TRUE(sits("4"));
  }
}

// In a round a guest who gets up is only marked as away and can come back to his seat with his
// hearts. Before a round, getting up frees the seat at once.
TEST_F(Matchmaking, keepsTheSeatsOfThoseWhoLeaveDuringARound) {
  // The flag tells which kind of seat was left: 7 is a seat of the game, 1 the host's.
  const auto stands = [this](const char* id, int flag) {
    mode->refreshUserSeatStatus(id, false, flag, -1, {});
    phone.turn();
  };
  found(1, Three);
  // Seat 4 is empty, yet the seats count as full, since nobody may join a running round.
  EXPECT_TRUE(mode->checkSeatIsFull(0));
  stands("9", 1);
  EXPECT_EQ(phone.http.count("v2/wolf/data/clientLog"), 1) << "he has no seat in the game";
  stands("4", 1);
  EXPECT_EQ(count(" couple_away"), 0) << "he left the host's seat";
  stands("4", 7);
  EXPECT_EQ(count(" couple_away"), 1);
  // The news of his return carries no hearts and no tags. What the seat had before must survive it
  // instead of being overwritten with nothing.
  mode->refreshUserSeatStatus("4", true, 7, 2,
                              parseJson(R"({"kanuid": "4", "name": "back", "position": 2, "tags": ""})"));
  phone.turn();
  EXPECT_EQ(count(" couple_away"), 0);
  EXPECT_TRUE(phone.shows("1.2万")) << "his hearts have waited for him";
  EXPECT_TRUE(phone.shows("文艺"));
  begins(Regret, {});
  EXPECT_EQ(mode->getInSeatStatus("4").inSeat, 0);
  found(0, {{3, 1, R"(, "user_status": 2)"}});
  const auto returns = [this] {
    mode->refreshSpecialSeatStatus(parseJson(R"({"kanuid": "3", "op": "reback"})"));
    phone.turn();
    return count(" couple_away") == 0;
  };
  EXPECT_FALSE(returns()) << "nothing runs that he could come back to";
  found(1, {{3, 1, R"(, "user_status": 2)"}});
  EXPECT_TRUE(returns());
  found(0, Three);
  stands("4", 7);
  EXPECT_EQ(mode->getInSeatStatus("4").inSeat, 0);
}

// The cases build on each other and must stay in this order. Guest 5 gets up in the second, is
// seated again by the list of the third, and so can get up once more in the fourth.
TEST_F(Matchmaking, endsAllOffersOfCompanyWhenSomebodyGetsUp) {
  const auto offers = [this] {
    mode->showFollowRoomCompanyGiftAnimation(
        parseJson(R"({"switch": 1, "kanuid": "3", "category": 9, "gift_id": 8, "icon": "lamp"})"));
    phone.advance(0.5);
  };
  const struct {
    const char* what;
    std::function<void()> happens;
    bool ends;
  } cases[] = {
      {"a change of seat", [this] { mode->changeSeatInfo("4", 2, 4); }, false},
      {"somebody gets up", [this] { mode->refreshUserSeatStatus("5", false, 7, -1, {}); }, true},
      {"the first stage begins", [this] { begins(StartOne, Three); }, true},
      {"somebody gets up in it", [this] { mode->refreshUserSeatStatus("5", false, 7, -1, {}); }, true},
  };
  found(0, Three);
  for (const auto& [what, happens, ends] : cases) {
    offers();
    ASSERT_TRUE(phone.findPicture("lamp")) << what;
    happens();
    phone.turn();
    EXPECT_EQ(!phone.findPicture("lamp"), ends) << what;
  }
}

// Status 2 draws the closed microphone and 3 the muted one. Guest 5 without a status and guest 6
// with 0 get neither, hence one picture of each kind.
TEST_F(Matchmaking, showsHowMicrophonesStand) {
  found(0, {{3, 1, R"(, "mic_status": 3)"}, {4, 2, R"(, "mic_status": 2)"}, {5, 3}, {6, 4, R"(, "mic_status": 0)"}});
  EXPECT_EQ(count(" seat_mic_off"), 1);
  EXPECT_EQ(count(" mic_muted"), 1);
  // A report of 0 leaves the 3 standing, and only the 1 that follows takes the mute mark away.
  mode->refreshUserMicStatus("3", 0, false);
  EXPECT_EQ(mode->getInSeatStatus("3").mic, 3);
  mode->refreshUserMicStatus("3", 1, false);
  phone.turn();
  EXPECT_EQ(count(" mic_muted"), 0);
}

// ---- Tags and hearts

TEST_F(Matchmaking, letsGuestsDescribeThemselves) {
  found(0, {{3, 1, ""}, {7, 2, ""}});
  push(StartLabel, R"({"kanuid": "3"})");
  EXPECT_TRUE(phone.shows("设置中..."));
  found(0, {{3, 1, ""}, {7, 2, ""}});
  EXPECT_FALSE(phone.shows("设置中...")) << "he may have closed his dialog";
  push(StartLabel, R"({"kanuid": "3"})");
  push(EndLabel, R"({"kanuid": "3", "tags": "爱笑,声控,吃货"})");
  EXPECT_FALSE(phone.shows("设置中..."));
  EXPECT_TRUE(phone.shows("声控"));
  EXPECT_FALSE(phone.shows("吃货")) << "there is room for two";

  phone.http.fail("v2/wolf/marry/tagList");
  phone.tap("设置标签");
  phone.advance(0.5);
  EXPECT_EQ(last("v2/wolf/marry/tagList")["seatid"].num(), 2);
  EXPECT_TRUE(phone.shows("网络请求失败，请稍后重试") && phone.shows("个性标签"));
  // Nothing is tapped before the tags are used, so the open dialog must ask again by itself within
  // these five seconds.
  phone.http.on("v2/wolf/marry/tagList", parseJson(R"({"ec": 0, "data": ["t1", "t2", "t3", "t4"]})"));
  phone.advance(5);
  // The third tag is refused, which leaves t3 and t1 chosen. Tapping t3 again takes it back and
  // makes room for t4, so that t1,t4 is saved for seat 2.
  for (const char* tag : {"t3", "t1", "t2"}) phone.tap(tag);
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("你已选择了2个标签，无法选择更多"));
  phone.tap("t3");
  phone.tap("t4");
  phone.tap("刷新");
  EXPECT_TRUE(phone.shows("t2")) << "nothing else is known";
  phone.tap("确定");
  EXPECT_EQ(last("v2/wolf/marry/tagSave")["tags"].text() + last("v2/wolf/marry/tagSave")["seatid"].text(), "t1,t42");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("个性标签"));
}

TEST_F(Matchmaking, asksNobodyForTagsWhoHasLostHisSeat) {
  found(0, {{3, 1}, {7, 2, ""}});
  phone.tap("设置标签");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("个性标签"));
  mode->refreshUserSeatStatus("7", false, 7, -1, parseJson(R"({"kanuid": "7"})"));
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("个性标签"));
}

TEST_F(Matchmaking, drawsTagsThatDidNotStandThere) {
  std::string tags;
  // Eighteen tags are two full pages of nine. The numbers begin at 10 because shows() also finds
  // parts of a text, and t1 would be found inside t10.
  for (int i = 10; i < 28; ++i) tags += (tags.empty() ? "\"t" : ", \"t") + std::to_string(i) + "\"";
  phone.http.on("v2/wolf/marry/tagList", parseJson(R"({"ec": 0, "data": [)" + tags + "]}"));
  found(0, {{7, 2, ""}});
  phone.tap("设置标签");
  phone.advance(0.5);
  const auto shown = [this] {
    std::vector<std::string> all;
    for (int i = 10; i < 28; ++i) {
      if (phone.shows("t" + std::to_string(i))) all.push_back("t" + std::to_string(i));
    }
    return all;
  };
  const auto first = shown();
  ASSERT_EQ(first.size(), 9u);
  phone.tap(first[4]);
  phone.tap("刷新");
  const auto next = shown();
  EXPECT_EQ(next.size(), 9u);
  // Only the chosen tag may appear on both pages. Nine tags were not shown before, enough for the
  // eight places that become free.
  for (const std::string& tag : first) EXPECT_EQ(std::ranges::count(next, tag), tag == first[4]) << tag;
}

// Guest 3 sits on seat 1 and guest 4 on seat 2, so when the crown passes from 4 to 3 it must move
// to the left.
TEST_F(Matchmaking, countsHeartsAndListsWhoGaveThem) {
  found(1, Three);
  EXPECT_EQ(count(" crown_1"), 1);
  const double before = phone.findPicture("crown_1")->frameInWindow().x;
  push(Like, R"({"kanuid": "3", "like_value": 20000})");
  push(Crown, R"({"kanuid": "3"})");
  EXPECT_TRUE(phone.shows("2.0万"));
  EXPECT_LT(phone.findPicture("crown_1")->frameInWindow().x, before);
  // One supporter brings his picture as avatar and the other as icon, and both keys must work. The
  // masked picture then replaces the one of 9 only.
  push(Supporters,
       R"({"kanuid": "3", "contribute_list": [{"kanuid": "9", "avatar": "fan9"}, {"kanuid": "8", "icon": "fan8"}]})");
  mode->syncMaskedUserInfo("9", 1, "masked", "mask9");
  phone.turn();
  EXPECT_TRUE(phone.findPicture("mask9") && phone.findPicture("fan8"));

  phone.http.fail("v2/wolf/marry/likeList");
  phone.tapPicture("fan8");
  phone.advance(0.5);
  EXPECT_EQ(last("v2/wolf/marry/likeList")["remoteid"].text(), "3");
  EXPECT_TRUE(phone.shows("的心动榜") && phone.shows("暂无排行"));
  phone.http.on("v2/wolf/marry/likeList", parseJson(R"({"ec": 0, "data": {"profile": {"name": "user3", "value": 20000},
      "lists": [{"kanuid": "9", "name": "fan", "value": 12345}]}})"));
  phone.advance(5);
  EXPECT_TRUE(phone.shows("1.2万心动") && phone.shows("2.0万心动"));
}

// ---- The host's button

TEST_F(Matchmaking, isLedByItsHost) {
  // The button's text and the number it sends follow from the stage and from whether there is a
  // result to go on with. The host is asked first only where the game would be broken off, with
  // notices 3 and 6. Notice 4 is not in this table, as it needs a countdown before it.
  found(0, Three);
  EXPECT_FALSE(phone.shows("开始游戏")) << "nobody else sees it";
  host("7");
  const std::vector<MarryGuest> uncrowned{{3, 1}, {4, 2}};
  const struct {
    int stage;
    std::vector<MarryGuest> guests;
    const char* more;
    const char* text;
    const char* toast;
    int notice;
    bool asks = false;
  } cases[] = {
      {0, {}, "", "开始游戏", "没有游戏嘉宾，无法开始游戏", 0},
      {0, {{3, 1}, {4, 2, ""}}, "", "开始游戏", "游戏嘉宾标签未设置完毕", 0},
      {0, uncrowned, "", "开始游戏", "", 1},
      {1, Three, "", "下一阶段", "", 2},
      {1, uncrowned, "", "流局", "", 3, true},
      {2, Three, "", "下一阶段", "", 5},
      {2, Three, R"(, "choose_stage": 2)", "流局", "", 6, true},
      {3, uncrowned, "", "喜结良缘", "", 7},
  };
  int sent = 0;
  for (const auto& each : cases) {
    SCOPED_TRACE(each.text + std::to_string(each.notice));
    // Another stage is entered first, so that each case begins its stage afresh even when the case
    // before had the same one.
    found((each.stage + 1) % 4, {{9, 1}});
    found(each.stage, each.guests, each.more);
    phone.tap(each.text);
    phone.advance(0.3);
    EXPECT_TRUE(phone.shows(each.toast));
    if (each.asks) {
      EXPECT_TRUE(phone.shows("流局后，所有人踢为观众，确定要这么做吗"));
      EXPECT_EQ(phone.http.count(Notice), sent);
      phone.tap("确认");
    }
    // The requests are never cleared here, so the expected count grows by one for each case that
    // sends a notice.
    sent += each.notice > 0;
    EXPECT_EQ(phone.http.count(Notice), sent);
    if (each.notice) {
      EXPECT_EQ(last(Notice)["noticeid"].num(), each.notice);
    }
    phone.advance(2);
  }
}

TEST_F(Matchmaking, mayBeBegunAgainAtOnce) {
  host("7");
  found(0, {{3, 1}, {4, 2}});
  for (int press = 1; press < 3; ++press) {
    phone.tap("开始游戏");
    phone.advance(0.5);
    EXPECT_EQ(phone.http.count(Notice), press) << "the first may have been lost";
  }
}

// ---- A round

TEST_F(Matchmaking, takesItsQuestionAlongWhenTheRoomPlaysSomethingElse) {
  host("7");
  found(1, {{3, 1}, {4, 2}});
  phone.tap("流局");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("流局后，所有人踢为观众，确定要这么做吗"));
  end();
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("流局后，所有人踢为观众，确定要这么做吗"));
}

// The question belongs to whoever leads the room. When the host is replaced it must vanish, or a
// former host could still end the game.
TEST_F(Matchmaking, asksNobodyToEndAGameThatAnotherLeads) {
  host("7");
  found(1, {{3, 1}, {4, 2}});
  phone.tap("流局");
  phone.advance(0.5);
  host("2");
  mode->refreshHostInfoData({});
  phone.turn();
  EXPECT_FALSE(phone.shows("流局后，所有人踢为观众，确定要这么做吗"));
}

// The question was right when it was asked, since nobody wore the crown. Once a crown arrives the
// round can go on, and the open question has to be withdrawn.
TEST_F(Matchmaking, endsNoGameThatCanGoOn) {
  host("7");
  found(1, {{3, 1}, {4, 2}});
  phone.tap("流局");
  phone.advance(0.5);
  push(Crown, R"({"kanuid": "3"})");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("下一阶段"));
  EXPECT_FALSE(phone.shows("流局后，所有人踢为观众，确定要这么做吗"));
}

// A failed step to the next stage stays silent. A failed end, which the host has confirmed, shows
// either the general text or the server's own message from em.
TEST_F(Matchmaking, tellsTheHostOnlyThatItCouldNotBeEnded) {
  host("7");
  phone.http.fail(Notice);
  found(1, Three);
  phone.tap("下一阶段");
  phone.advance(2.5);
  EXPECT_EQ(phone.http.count(Notice), 1);
  EXPECT_FALSE(phone.shows("网络请求失败，请稍后重试"));
  const auto end = [&] {
    phone.tap("流局");
    phone.advance(0.5);
    phone.tap("确认");
    phone.advance(0.5);
  };
  found(1, {{3, 1}, {4, 2}});
  end();
  EXPECT_TRUE(phone.shows("网络请求失败，请稍后重试"));
  phone.advance(3);
  phone.http.on(Notice, parseJson(R"({"ec": 5, "em": "请稍等"})"));
  end();
  EXPECT_TRUE(phone.shows("请稍等"));
}

// On a slow line the button says the same when the stage has changed at last, and the host was about to tap it again.
TEST_F(Matchmaking, skipsNoStageForAHostWhoTapsOnceMore) {
  host("7");
  found(1, Three);
  phone.advance(1);
  phone.http.delay = 3;
  // The place is kept as a point, because the second tap must hit the same spot where the finger
  // already was, whatever the button means by then.
  const Point next = phone.find("下一阶段")->frameInWindow().center();
  phone.tap(next);
  phone.advance(2.5);
  found(2, Three);
  phone.advance(0.2);
  // This tap comes 0.2 seconds after the change and is swallowed. The one a second later counts as
  // meant for the new stage.
  phone.tap(next);
  EXPECT_EQ(phone.http.count(Notice), 1);
  phone.advance(1);
  phone.tap(next);
  EXPECT_EQ(phone.http.count(Notice), 2) << "he has seen that people choose now";
}

// The countdown takes about five seconds: after 2.5 the number 3 is seen, and after 5.1 the button
// works again. The same text then sends notice 4 instead of 2, because the countdown is over.
TEST_F(Matchmaking, countsDownBeforeTheChoice) {
  host("7");
  found(1, Three);
  mode->playSeatRelationshipTips("3", "闺蜜");
  mode->playFollowRoomAlertTips("4", "她在这里", false);
  mode->showSeatAllMicGiftView("5", {.giftNumType = 1, .num = 5, .gift_icon_url = "rocket"});
  phone.turn();
  EXPECT_TRUE(phone.shows("我的闺蜜") && phone.shows("她在这里") && phone.findPicture("rocket"));
  EXPECT_TRUE(phone.findPicture("follow_arrow"));
  push(CountDown, "{}");
  EXPECT_FALSE(phone.shows("我的闺蜜") || phone.shows("她在这里") || phone.findPicture("rocket"))
      << "all look at the numbers";
  EXPECT_FALSE(phone.findPicture("follow_arrow"));
  phone.advance(2.5);
  EXPECT_TRUE(phone.shows("3"));
  phone.tap("下一阶段");
  EXPECT_EQ(phone.http.count(Notice), 0) << "the button rests meanwhile";
  phone.advance(2.6);
  phone.tap("下一阶段");
  EXPECT_EQ(last(Notice)["noticeid"].num(), 4);
  phone.advance(1);
  EXPECT_EQ(count(" marry_pulse"), 0);

  push(CountDown, "{}");
  push(Crown, R"({"kanuid": ""})");
  EXPECT_TRUE(phone.shows("流局")) << "nobody could choose";
  // The last countdown began only a moment ago, but its pause must not carry over into the next
  // game.
  begins(Regret, Three);
  phone.tap("开始游戏");
  EXPECT_EQ(last(Notice)["noticeid"].num(), 1) << "a new game waits for nothing";
}

TEST_F(Matchmaking, announcesEachStage) {
  // Titles stay as long as their movie runs, so the test fixes the length to know when they must
  // be gone.
  phone.host.movies.lengths["marry_title"] = 2;
  found(0, Three);
  begins(StartOne, Three);
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("开始互动"));
  int closed = 0;
  const Ref<HostView> card = room.layers().getLayerView(LAYER::MIDDLE_LEVEL).add<HostView>();
  card->fill().onTap([&] { ++closed; });
  tap({187, 200});
  EXPECT_EQ(closed, 1) << "the title flies below cards";
  card->removeFromParent();
  phone.advance(2.5);
  EXPECT_FALSE(phone.shows("开始互动"));
  // The same stage is told twice, as a push and a repeated state might do. It may be announced and
  // played only once, so the take() below finds one marry_enter for each of the two stages.
  for (int told = 0; told < 2; ++told) begins(StartTwo, {{4, 2, Crowned}, {3, 1}, {5, 3}});
  phone.advance(0.4);
  EXPECT_EQ(count("交友成功!"), 1);
  tap({187, 700});
  phone.back();
  EXPECT_TRUE(phone.shows("交友成功!")) << "it takes its time";
  phone.advance(2.1);
  EXPECT_FALSE(phone.shows("交友成功!"));
  EXPECT_TRUE(phone.shows("缘来是你"));
  EXPECT_THAT(take(), ElementsAre("sky marry_enter", "sky marry_enter"));
  begins(StartThree, {{4, 2, Crowned}, {3, 1}});
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("结缘成功!"));
  EXPECT_THAT(take(), ElementsAre("sky marry_enter_love"));
  phone.host.movies.lengths["couple_finish_1"] = 3;
  take();
  // This news names nobody, so the pair has to be remembered from stage 3. Guest 4 is named first
  // because he came first in that list.
  begins(Perfect, {});
  phone.advance(0.4);
  EXPECT_THAT(take(), ElementsAre("pair 4 3 配对"));
  EXPECT_TRUE(phone.shows("喜结良缘"));
  phone.advance(3.5);
  EXPECT_FALSE(phone.shows("喜结良缘"));
  EXPECT_FALSE(phone.shows("user4"));
}

TEST_F(Matchmaking, celebratesRichCouplesMore) {
  const struct {
    const char* hearts;
    const char* title;
  } cases[] = {{"999999", "喜结良缘"}, {"1000000", "蝶翼齐飞"}, {"2000000", "龙凤呈祥"}};
  for (const auto& [hearts, title] : cases) {
    const std::string more = R"(, "like_value": )" + std::string(hearts);
    found(3, {{3, 1, more}, {4, 2}});
    begins(Perfect, {});
    phone.advance(0.4);
    EXPECT_TRUE(phone.shows(title));
    phone.advance(3);
  }
}

TEST_F(Matchmaking, darkensTheWholeRoomForItsPairAlsoOnAPhoneThatIsUnfolded) {
  phone.unfold({800, 1000});
  phone.host.movies.lengths["couple_finish_1"] = 3;
  found(3, {{3, 1}, {4, 2}});
  begins(Perfect, {});
  phone.advance(1);
  EXPECT_EQ(count("800x1000 (0,0,0,0.6)"), 1) << phone.painting();
}

TEST_F(Matchmaking, letsVoicesOfThePairFade) {
  constexpr std::string_view White = "(255,255,255) round ";
  // The second report names only 40 and leaves out 30, who spoke before. In stage 1 the two white
  // rings must go at once, while in stage 3 they may stay and fade.
  for (const int stage : {1, 3}) {
    found(stage, {{3, 1}, {4, 2}});
    mode->displayVoiceEffect({{30, 0.4}});
    phone.advance(0.4);
    const int heard = count(White);
    mode->displayVoiceEffect({{40, 0}});
    phone.turn();
    EXPECT_EQ(heard - count(White), stage == 3 ? 0 : 2) << "only there a report may leave out who speaks";
    phone.advance(2);
  }
}

TEST_F(Matchmaking, letsOneChooseAmongTheOthers) {
  // In stage 2 the first entry of the list is the one who chooses. The first two lists hold the
  // same people on the same seats, and the order alone decides whether 7 chooses or courts.
  const std::vector<MarryGuest> own{{7, 1}, {3, 2}, {4, 3}}, other{{3, 2}, {7, 1}, {4, 3}},
      audience{{3, 2}, {4, 3}, {5, 1}};
  const struct {
    const char* who;
    const std::vector<MarryGuest>& guests;
    const char* status;
    int accepts;
    const char* wish;
  } cases[] = {
      {"whoever chooses", own, "0", 2, "好人卡"},     {"after a yes", own, "1", 0, ""},
      {"after all cards", own, "2", 0, ""},           {"whoever courts", other, "0", 0, "表达爱意"},
      {"and was refused", other, "2", 0, "表达爱意"}, {"the audience", audience, "0", 0, ""},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.who);
    // An empty stage 1 in between wipes the cards and hearts of the case before.
    found(1, {});
    found(2, each.guests, R"(, "choose_stage": ")" + std::string(each.status) + "\"");
    EXPECT_EQ(count("\"接受\""), each.accepts);
    for (const char* wish : {"好人卡", "表达爱意"})
      EXPECT_EQ(phone.shows(wish), std::string_view(wish) == each.wish) << wish;
    EXPECT_EQ(count(" marry_good_card"), *each.status == '2' ? 2 : 0);
  }
  found(1, {});
  found(2, own);
  phone.tap("接受");
  EXPECT_EQ(last("v2/wolf/marry/accept")["remoteid"].text(), "4");
  push(Accept, R"({"kanuid": "4"})");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("接受"));
  EXPECT_EQ(count(" marry_heart_left"), 1) << "the other's heart is broken";
  found(1, {});
  // Here the yes comes with the list and not as a push. Guest 3 chooses and has taken 4, so the
  // hearts of 5 and 6 are broken.
  found(2, {{3, 2}, {4, 3, R"(, "choose_kanuid": "4")"}, {5, 1}, {6, 4}});
  phone.advance(1);
  EXPECT_EQ(count(" marry_heart_left"), 2) << "who comes later sees it too";
}

// Bubbles at a seat must not shift the point that is reported for it, as other effects may aim
// there.
TEST_F(Matchmaking, leavesThoseWhoCourtWhereTheySit) {
  found(2, {{7, 1}, {3, 2}, {4, 3}, {5, 4}});
  const Point first = mode->getGameUserPosition("3", 0).point;
  mode->playSeatRelationshipTips("3", "闺蜜");
  phone.turn();
  EXPECT_EQ(mode->getGameUserPosition("3", 0).point, first);
}

// A mute reported by the audio side alone draws no mark, so only guest 4 with status 2 has one.
TEST_F(Matchmaking, marksOnlyMicrophonesThatTheServerCallsClosed) {
  found(1, {{3, 1}, {4, 2, R"(, "mic_status": 2)"}, {7, 3}});
  mode->audioDidMute(true, 30);
  phone.turn();
  EXPECT_EQ(count(" seat_mic_off"), 1);
}

TEST_F(Matchmaking, opensTheGiftsOfLove) {
  found(2, {{3, 2}, {7, 1}});
  phone.tap("表达爱意");
  EXPECT_THAT(take(), ElementsAre(AllOf(HasSubstr("card 3"), HasSubstr(" 2009"))));
  // The own user stands first in one pair and second in the other. The gifts must open for his
  // partner both times, never for himself.
  for (const auto& [pair, loved] :
       {std::pair{std::vector<MarryGuest>{{7, 1}, {3, 2}}, "card 3"}, {{{4, 1}, {7, 2}}, "card 4"}}) {
    found(1, {});
    found(3, pair);
    phone.advance(1);
    phone.tap("表达爱意");
    EXPECT_THAT(take(), ElementsAre(AllOf(HasSubstr(loved), HasSubstr(" 2010"))));
  }
}

// Each test starts where the own user chooses among three who court him and a card costs 5, so
// refusing all costs 15. The balance is asked only after the confirmation, which gives the tests a
// moment to step in between.
class Refusal : public Matchmaking {
 protected:
  Refusal() {
    mode->setupSpecailGiftData(parseJson(R"({"marry_good_card": {"id": "310", "price": 5}})"));
    found(2, {{7, 1}, {3, 2}, {4, 3}, {5, 4}});
  }
  void answer(const char* account) {
    phone.http.on(Balance, parseJson(R"({"ec": 0, "data": )" + std::string(account) + "}"));
  }
  void refuse() {
    phone.tap("好人卡");
    phone.advance(0.2);
    phone.tap("确定");
    phone.advance(0.5);
  }
};

TEST_F(Refusal, costsACardForEach) {
  // A balance of 15 equals the price and is still refused, while 16 is enough. The question stays
  // open after the first refusal, and the second confirmation asks for the balance anew.
  answer(R"({"balance": 15, "status": {"is_spam": 0}})");
  refuse();
  EXPECT_TRUE(phone.shows("发送3张好人卡，拒绝在座3人的表白，将消耗15缇缇币，确定拒绝吗？"));
  EXPECT_EQ(last(Balance)["kanuids"].text(), "3,4,5");
  EXPECT_TRUE(phone.shows("缇缇币不足，是否充值？")) << "more than the price is needed";
  phone.tap("取消");
  EXPECT_EQ(phone.http.count(Send), 0);
  answer(R"({"balance": 16, "status": {"is_spam": 0}})");
  phone.tap("确定");
  phone.advance(0.5);
  // There is one gift request for each guest and not one for all. The last goes to guest 5, which
  // gives 2011, 310 and 5 in one text.
  EXPECT_EQ(phone.http.count(Send), 3);
  EXPECT_EQ(last(Send)["app_id"].text() + last(Send)["gift_id"].text() + last(Send)["remote_id"].text(), "20113105");
  EXPECT_FALSE(phone.shows("拒绝在座"));

  push(RefuseAll, "{}");
  EXPECT_FALSE(phone.shows("好人卡"));
  phone.advance(2);
  EXPECT_EQ(count(" marry_good_card"), 3) << "they have arrived";
}

TEST_F(Refusal, canOnlyBeCancelledWithoutACard) {
  // Without a known card there is no price, so confirming must neither ask for the balance nor
  // close the question.
  mode->setupSpecailGiftData(Value::map());
  refuse();
  EXPECT_EQ(phone.http.count(Balance), 0);
  EXPECT_TRUE(phone.shows("确定"));
  phone.tap("取消");
  EXPECT_FALSE(phone.shows("确定"));
}

// The late answer belongs to the question that was cancelled. A second, equal question is open by
// then and must not take that answer as its own, or cards would be paid for without a
// confirmation.
TEST_F(Refusal, canStillBeCalledOff) {
  phone.http.hold(Balance);
  refuse();
  phone.tap("取消");
  phone.advance(1);
  phone.tap("好人卡");  // asked anew, and not yet answered
  phone.http.answer(Balance, parseJson(R"({"ec": 0, "data": {"balance": 99, "status": {"is_spam": 0}}})"));
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Send), 0);
  EXPECT_TRUE(phone.shows("拒绝在座"));
}

TEST_F(Refusal, isAskedAnewWhenSomebodyElseSitsThere) {
  phone.http.hold(Balance);
  refuse();
  // Guest 5 is gone, so the number and the price in the open question are wrong. It closes, its
  // pending answer is ignored, and the new one counts 2 cards for 10.
  found(2, {{7, 1}, {3, 2}, {4, 3}});
  EXPECT_FALSE(phone.shows("拒绝在座"));
  phone.http.answer(Balance, parseJson(R"({"ec": 0, "data": {"balance": 99, "status": {"is_spam": 0}}})"));
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Send), 0);
  phone.tap("好人卡");
  phone.advance(0.2);
  EXPECT_TRUE(phone.shows("拒绝在座2人的表白，将消耗10缇缇币"));
}

// The answer to a yes may come when the question about the cards stands already.
TEST_F(Refusal, isNoLongerOfferedAfterAYes) {
  phone.http.hold(Balance);
  refuse();
  push(Accept, R"({"kanuid": "4"})");
  EXPECT_FALSE(phone.shows("拒绝在座"));
  phone.http.answer(Balance, parseJson(R"({"ec": 0, "data": {"balance": 99, "status": {"is_spam": 0}}})"));
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Send), 0);
}

TEST_F(Refusal, saysWhyItIsNotAllowed) {
  answer(R"({"balance": 99, "status": {"is_spam": 1, "message": "操作太频繁"}})");
  refuse();
  EXPECT_TRUE(phone.shows("操作太频繁"));
  EXPECT_FALSE(phone.shows("拒绝在座"));
  EXPECT_EQ(phone.http.count(Send), 0);
}

// ---- A visit to a room whose owner is the own user

TEST(MarryVisit, leadsAWholeGame) {
  TestHost phone;
  addGameRoomPages(phone.host);
  const auto service = service::serve(phone);
  phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1123"})"));
  phone.advance(2);
  phone.tap({50, 140});  // the host's seat
  phone.advance(1);
  phone.tap("开始游戏");
  phone.advance(1);
  service::Room& room = *service->room("1123");
  service::matchmaking::warm(room, room.find("3"), "5", 6000);
  phone.advance(2);
  phone.tap("下一阶段");
  // The first tap starts the countdown, and this wait has to outlast its five seconds, since the
  // button rests until then. The second tap then leads to the choice.
  phone.advance(6.5);
  phone.tap("下一阶段");
  phone.advance(5);
  service::matchmaking::accept(room, "5", "6");
  phone.advance(1);
  phone.tap("下一阶段");
  phone.advance(5);
  EXPECT_TRUE(phone.shows("南乔") && phone.shows("老陈"));
  EXPECT_FALSE(phone.shows("小满"));
  phone.tap("喜结良缘");
  phone.advance(5);
  EXPECT_TRUE(phone.shows("开始游戏"));
  EXPECT_TRUE(phone.shows("虚位以待"));
  EXPECT_THAT(phone.errors, IsEmpty());
}

// In the second game of the evening somebody warms the newcomer.
TEST(MarryVisit, givesTheChoiceToTheNewcomer) {
  TestHost phone;
  addGameRoomPages(phone.host);
  const auto service = service::serve(phone, {.crowd = true});
  phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1023"})"));
  // The service runs its games by the clock, and each wait must end inside the right stage: the
  // seat is taken after 124 seconds and the choice is open after 170. Whoever changes the
  // service's timing has to adjust these numbers.
  phone.advance(124);
  phone.tapPicture("seat_apply");
  phone.advance(5);
  phone.tap("暂不开启");
  phone.advance(41);
  phone.tap("好人卡");
  phone.advance(0.5);
  phone.tap("确定");
  phone.advance(3);
  EXPECT_EQ(service->room("1023")->info()["choose_stage"].num(), 2) << "all are refused";
  phone.advance(34);
  EXPECT_TRUE(phone.shows("虚位以待")) << "and the game is over";
  EXPECT_THAT(phone.errors, IsEmpty());
}

}  // namespace
}  // namespace kx::room
