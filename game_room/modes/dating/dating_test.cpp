/*
 * Drives the blind-date mode on a simulated phone and checks what it shows, what it requests and
 * which pages it opens. The fixture tests put people on seats with seated(), bring news with
 * push() or by direct calls on the mode, and let time run with advance() or turn() before they
 * look. The visit tests open the room's page against service::serve instead, so there the news
 * comes from the service. Seats, news and request counts carry over within a test, so the order of
 * steps matters and counts are compared with an earlier or a running one.
 */
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/modes/ModeFixture.h"
#include "game_room/modes/dating/HutList.h"
#include "game_room/pages.h"
#include "local_service/attach.h"
#include "local_service/games/blind_date/blindDate.h"
#include "local_service/room/Room.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/TextStore.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Keys by which the tests count requests and read their parameters, so they have to equal the
// paths that the mode sends to.
constexpr std::string_view Apply = "v2/wolf/mic/apply", Change = "v2/wolf/mic/change", Court = "v2/wolf/dating/court",
                           Match = "v2/wolf/dating/match", Toggle = "v2/wolf/dating/lightToggle",
                           Confirm = "v2/wolf/dating/confirm", Send = "v1/vgift/service/sendGift";

// Users sit by their ids' order; the own user is 7.
class BlindDate : public ModeFixture {
 protected:
  BlindDate() : ModeFixture(GameType::FLWR) {
    // Notes a finished pair as one string, such as "3+7 配对", which a test then reads through
    // take(). The callback holds this, so it counts on the fixture living as long as the services
    // do.
    services.singleGameOver = [this](const std::string& a, const std::string& b, const std::string& relation) {
      asked.push_back(a + "+" + b + " " + relation);
    };
    // The host is 2 here, so user 7 starts as a plain viewer. Tests in which he leads merge
    // another host_info first.
    merge(R"({"host_info": {"kanuid": "2"}, "all_light_status": 1})");
  }

  // Centre of the head at a position, in window points. Positions count from 1, the target's seat,
  // so the table is read one lower: seat(5) is heads[4], at x 228.5. Outside 1 to 7 there is
  // nothing to read.
  static Point seat(int position) {
    constexpr Point heads[] = {{187.5, 75},    {64, 53.5},   {85, 155.5}, {146.5, 240.5},
                               {228.5, 240.5}, {290, 155.5}, {311, 53.5}};
    return heads[position - 1];
  }
  // "3@1 7@2": who sits where.
  void seated(std::string_view people) {
    std::string list;
    // An entry takes four characters with its space, so ids and positions must have one digit. In
    // "3@1 7@2" the loop stops at 0 and 4, reads the ids 3 and 7 there, and finds the positions
    // two characters further on. The last entry needs no space behind it.
    for (std::size_t at = 0; at < people.size(); at += 4) {
      const std::string id(1, people[at]);
      list += std::string(list.empty() ? "" : ", ") + R"({"kanuid": ")" + id + R"(", "name": "u)" + id +
              R"(", "avatar": "face)" + id + R"(", "sex": "M", "position": )" + people[at + 2] + "}";
    }
    sync(R"({"friend_info": [)" + list + "]}");
  }
  // Tests may look right after a push because the turn is already in it. Direct calls on the mode
  // need a turn or some time of their own.
  void push(int event, std::string_view json) {
    mode->receivePushEventIMData(event, parseJson(json));
    phone.turn();
  }
  const Value& last(std::string_view path) const { return phone.http.last(path).params; }
};

// ---- Seats

TEST_F(BlindDate, offersEachViewerWhatHeMayDoWithAnEmptySeat) {
  // After the seats come the position tapped, the applications and seat changes which that tap
  // must send, the role asked for, and what must have been opened. Role 0 means that no
  // application is expected, so none is looked up. An onlooker asks for role 1 on the target's
  // seat and for role 2 on another.
  const struct {
    const char* who;
    const char* room;
    const char* seated;
    int tapped, applications, changes, role;
    std::vector<std::string> opened;
  } cases[] = {
      {"an onlooker applies as target", R"({"host_info": {"kanuid": "2"}})", "3@2", 1, 1, 0, 1, {"remind"}},
      {"an onlooker applies as guest", R"({"host_info": {"kanuid": "2"}})", "3@1", 4, 1, 0, 2, {"remind"}},
      {"without a host nobody does", R"({"host_info": {}})", "3@1", 4, 0, 0, 0, {}},
      {"the host invites", R"({"host_info": {"kanuid": "7"}})", "3@1", 4, 0, 0, 0, {"invite"}},
      {"a guest changes his seat", R"({"host_info": {"kanuid": "2"}})", "3@1 7@2", 4, 0, 1, 0, {}},
      {"but not to the target's", R"({"host_info": {"kanuid": "2"}})", "7@2", 1, 0, 0, 0, {}},
      {"and the target stays", R"({"host_info": {"kanuid": "2"}})", "7@1", 4, 0, 0, 0, {}},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.who);
    // The cases share one phone whose counts keep growing, so only the difference belongs to this
    // tap.
    const int applied = phone.http.count(Apply), changed = phone.http.count(Change);
    merge(each.room);
    seated(each.seated);
    tap(seat(each.tapped));
    EXPECT_EQ(phone.http.count(Apply) - applied, each.applications);
    EXPECT_EQ(phone.http.count(Change) - changed, each.changes);
    if (each.role) {
      EXPECT_EQ(last(Apply)["flag_role"].num(), each.role);
    }
    EXPECT_EQ(take(), each.opened);
    phone.advance(4);
  }
}

// The fourth push would put out the light of 5, but it names another room, so the rays must stay.
// When target 3 leaves, lamps and hearts must go too, because nobody is left for whom they were
// meant.
TEST_F(BlindDate, showsWhatGuestsFeelUntilTheirTargetLeaves) {
  seated("3@1 4@2 5@5");
  push(801, R"({"kanuid": "4", "newLightStatus": 1})");
  push(802, R"({"kanuid": "5", "newLightStatus": 2})");
  push(805, R"({"kanuid": "5", "loveStatus": 1})");
  push(801, R"({"kanuid": "5", "newLightStatus": 0, "cid": "another room"})");
  phone.advance(0.8);  // hearts rise from nothing
  EXPECT_TRUE(phone.findPicture("dating_lamp"));
  EXPECT_TRUE(phone.findPicture("dating_rays"));
  EXPECT_TRUE(phone.findPicture("love_heart"));
  // In these calls the second argument says whether the user sits down or leaves, and the fourth
  // is his position.
  mode->refreshUserSeatStatus("3", false, 6, 1, {});
  phone.advance(0.1);
  EXPECT_EQ(count("dating_lamp"), 0);
  EXPECT_EQ(count("love_heart"), 0);
}

// The number is shown in ten-thousands with one decimal: 12345 / 10000 = 1.2345, hence 1.2万. It
// arrives while counting is off, so it has to be kept unseen until the room opens the counts. News
// without "open" hides it but keeps it, so the next opening shows the same number.
TEST_F(BlindDate, countsSupportWhileTheRoomWantsIt) {
  seated("3@1 4@2");
  push(810, R"({"crownPlayer": "4", "guestSupport": [{"kanuid": "4", "support": 12345}]})");
  EXPECT_FALSE(phone.shows("1.2万"));
  push(811, R"({"open": 1})");
  EXPECT_TRUE(phone.shows("1.2万"));
  push(811, "{}");
  EXPECT_FALSE(phone.shows("1.2万"));
  push(811, R"({"open": 1})");
  EXPECT_TRUE(phone.shows("1.2万")) << "only an end that is said clears the counts";
  phone.tap("1.2万");
  phone.advance(0.5);
  EXPECT_EQ(last("v2/wolf/dating/supporter")["remoteid"].text(), "4");
  EXPECT_TRUE(phone.shows("的支持榜"));
}

// ---- A guest

TEST_F(BlindDate, letsGuestsSwitchTheirLampsWhileTheHostAllowsIt) {
  seated("3@1 7@2");
  phone.http.delay = 2;  // the news come before the answer
  phone.tap("亮灯");
  EXPECT_EQ(last(Toggle)["action"].num(), 1);
  push(801, R"({"kanuid": "7", "newLightStatus": 1})");
  phone.advance(0.5);
  phone.tap("熄灯");
  EXPECT_EQ(last(Toggle)["action"].num(), 0);
  phone.http.delay = 0;
  const int before = phone.http.count(Toggle);
  push(808, R"({"action": 0})");
  phone.advance(0.5);
  phone.tap("熄灯");
  push(808, R"({"action": 1})");
  push(802, R"({"kanuid": "7", "newLightStatus": 2})");
  phone.advance(0.5);
  phone.tap("亮灯");
  EXPECT_EQ(phone.http.count(Toggle), before) << "paused, and burst for good";
}

// On a slow line the lamp changes when its guest is about to tap once more.
TEST_F(BlindDate, takesNoAnswerThatWasMeantForWhatStoodThereBefore) {
  seated("3@1 7@2");
  phone.advance(1);
  // Taps go to a fixed point, because the button's text changes with the lamp.
  const Point lamp = phone.find("亮灯")->frameInWindow().center();
  int sent = 0;
  // A tap 0.2 s after the news was aimed at what stood there before and must send nothing; one 1.2
  // s after it must count. sent is captured by reference and runs on, so the two calls end at
  // totals of 1 and 2.
  const auto answersOnlyWhatWasRead = [&](std::string_view news) {
    phone.advance(0.2);
    phone.tap(lamp);
    EXPECT_EQ(phone.http.count(Toggle), sent) << news;
    phone.advance(1);
    phone.tap(lamp);
    EXPECT_EQ(phone.http.count(Toggle), ++sent) << news;
    phone.advance(1);
  };
  push(801, R"({"kanuid": "7", "newLightStatus": 1})");
  answersOnlyWhatWasRead("his lamp is on");
  seated("4@1 7@2");
  answersOnlyWhatWasRead("somebody else is the target");
}

TEST_F(BlindDate, asksBeforeItSpendsUntilTheUserHasHadEnough) {
  seated("3@1 7@2");
  phone.tap("爆灯");
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("礼物数据为空 爆灯失败"));
  mode->setupSpecailGiftData(
      parseJson(R"({"explode_light": {"id": "311", "category": "2003", "pricelabel": "19缇币"}})"));
  phone.advance(3);
  // The numbers are running totals. Cancelling and 每次消费提醒 both leave the question on, so it
  // appears in all three rounds. After the third answer the next tap pays without asking, which
  // makes the total 3.
  for (const auto& [answer, sent] : {std::pair{"取消", 0}, {"确认，每次消费提醒", 1}, {"确认，以后不再提醒", 2}}) {
    phone.tap("爆灯");
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows("赠送爆灯礼物需要支付19缇币,确认支付吗？"));
    phone.tap(answer);
    phone.advance(1);
    EXPECT_EQ(phone.http.count(Send), sent) << answer;
    phone.advance(3);  // no news of it comes
  }
  phone.tap("爆灯");
  phone.advance(1);
  EXPECT_EQ(phone.http.count(Send), 3);
  EXPECT_EQ(last(Send)["remote_id"].text(), "3");
}

// Nobody pays for somebody who has left, for another one, or for a lamp that the host has stopped.
TEST_F(BlindDate, asksOnlyWhileTheGiftMeansSomething) {
  mode->setupSpecailGiftData(parseJson(R"({"explode_light": {"id": "311", "category": "2003"}})"));
  // Each change by itself must close an open question: the target leaves, another takes his place,
  // the guest himself leaves, the host stops the lamps, or the guest's own lamp changes.
  const std::function<void()> changes[] = {
      [this] { mode->refreshUserSeatStatus("3", false, 6, 1, parseJson(R"({"kanuid": "3"})")); },
      [this] { seated("4@1 7@2"); },
      [this] { mode->refreshUserSeatStatus("7", false, 6, 2, parseJson(R"({"kanuid": "7"})")); },
      [this] { push(808, R"({"action": 0})"); },
      [this] { push(801, R"({"kanuid": "7", "newLightStatus": 3})"); },
  };
  for (const auto& change : changes) {
    // Undoes the change of the round before, so that the question can be opened again: the lamps
    // are allowed, and 3 and 7 are back on their seats.
    push(808, R"({"action": 1})");
    seated("3@1 7@2");
    phone.advance(0.5);
    phone.tap("爆灯");
    phone.advance(0.5);
    // Stops the test if no question is open, since the check after the change would then pass
    // without proving anything.
    ASSERT_TRUE(phone.shows("确认，每次消费提醒"));
    change();
    phone.advance(0.5);
    EXPECT_FALSE(phone.shows("确认，每次消费提醒")) << &change - changes;
  }
}

// The support of 4 arrives before he sits, so it has to be kept by user and found when he takes
// seat 2. A gift that comes within his seat data is not shown as pinned; that takes
// refreshSeatStickGiftData.
TEST_F(BlindDate, seatsNewcomersWithTheirSupportAndWithoutPinnedGifts) {
  seated("3@1");
  push(811, R"({"open": 1})");
  push(810, R"({"guestSupport": [{"kanuid": "4", "support": 12345}]})");
  mode->refreshUserSeatStatus("4", true, 6, 2, parseJson(R"({"kanuid": "4", "position": 2, "name": "u4",
      "stick_gift": [{"stick": 1, "gift_info": {"img": "rocket"}}]})"));
  phone.turn();
  EXPECT_TRUE(phone.shows("u4") && phone.shows("1.2万"));
  EXPECT_FALSE(phone.findPicture("rocket"));
}

// The news carries the whole list, not an addition to it: the rose replaces the rocket, and an
// empty list clears the seat.
TEST_F(BlindDate, showsAllThatIsPinnedByTheLatestNews) {
  seated("3@1 4@2");
  const auto pin = [this](std::string_view gifts) {
    mode->refreshSeatStickGiftData(parseJson(R"({"kanuid": "4", "stick_gift": [)" + std::string(gifts) + "]}"));
    phone.turn();
  };
  pin(R"({"stick": 1, "gift_info": {"img": "rocket"}})");
  EXPECT_TRUE(phone.findPicture("rocket"));
  pin(R"({"stick": 2, "gift_info": {"img": "rose"}})");
  EXPECT_TRUE(phone.findPicture("rose"));
  EXPECT_FALSE(phone.findPicture("rocket"));
  pin("");
  EXPECT_FALSE(phone.findPicture("rose"));
}

// The news of a move from 2 to 5 comes when the seat list already has 4 on position 5. It must
// change nothing, so his name stays within one point of x 228.5.
TEST_F(BlindDate, movesNobodyBack) {
  seated("3@1 4@5");
  mode->changeSeatInfo("4", 2, 5);
  phone.turn();
  EXPECT_NEAR(phone.find("u4")->frameInWindow().center().x, seat(5).x, 1) << "he sits there already";
}

// A badge belongs to its user and not to the seat. 4 gets one on seat 2 and drops out of the list;
// then 5 takes that seat and moves on to 3, and neither step may bring the rocket back.
TEST_F(BlindDate, handsOnNoBadgeOfWhoeverSatThere) {
  seated("3@1 4@2");
  mode->showSeatAllMicGiftView("4", {1, 1, "rocket"});
  push(807, R"({"kanuid": "4"})");
  phone.advance(3);
  seated("3@1");
  mode->refreshUserSeatStatus("5", true, 6, 2, parseJson(R"({"kanuid": "5", "position": 2, "name": "u5"})"));
  mode->changeSeatInfo("5", 2, 3);
  phone.turn();
  EXPECT_FALSE(phone.findPicture("rocket"));
}

// ---- The target

TEST_F(BlindDate, letsTheTargetChooseAHeart) {
  seated("7@1 3@2 4@3");
  phone.tap("选择心动");
  phone.advance(0.5);
  phone.tap("确认心动");
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("没有选择心动对象哦"));
  phone.advance(3);
  tap(seat(2));
  mode->refreshUserSeatStatus("3", false, 6, 2, {});
  phone.turn();
  phone.tap("确认心动");
  EXPECT_EQ(phone.http.count(Confirm), 0) << "whoever he had chosen has left";
  tap(seat(3));
  phone.tap("确认心动");
  EXPECT_EQ(last(Confirm)["kanuid"].text(), "4");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("等下再选"));
  push(813, R"({"kanuid": "7", "datingStage": 2, "datingHeartBeatKanuid": "4"})");
  EXPECT_TRUE(phone.shows("心动对象"));
}

TEST_F(BlindDate, losesNoHeartToNewsOfTheSeats) {
  seated("7@1 3@2 4@3");
  phone.tap("选择心动");
  phone.advance(0.5);
  // The mic news arrives 0.1 s into a press of 0.2 s. If it replaced what lies under the finger,
  // the press would be lost and the confirmation would have nobody to name. The timer is tied to
  // life, which ends with the test.
  Lifetime life;
  phone.page().after(0.1, life, [this] { mode->refreshUserMicStatus("4", 2, false); });
  phone.press(seat(2), 0.2);
  phone.tap("确认心动");
  EXPECT_EQ(last(Confirm)["kanuid"].text(), "3");
}

TEST_F(BlindDate, letsNobodyChooseWhomTheHostHasPairedMeanwhile) {
  seated("7@1 3@2 4@3");
  phone.tap("选择心动");
  phone.advance(0.5);
  ASSERT_TRUE(phone.shows("等下再选"));
  // One of the two on offer is paired, and the choice closes as a whole although 4 could still be
  // chosen.
  push(807, R"({"kanuid": "3"})");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("等下再选"));
}

TEST_F(BlindDate, offersHeartsWhereTheSeatsAreAlsoOnAPhoneThatIsUnfolded) {
  // How far the name u3 is, sideways, from the place that the mode reports for user 3. It is
  // measured twice: a choice that is open during the unfolding has to be laid out anew, while one
  // opened later has to start from the new size.
  const auto heartIsOff = [this] {
    return std::abs(phone.find("u3")->frameInWindow().center().x - mode->getGameUserPosition("3", 0).point.x);
  };
  seated("7@1 3@2 4@3");
  phone.tap("选择心动");
  phone.advance(0.5);
  phone.unfold({800, 1000});
  phone.advance(0.5);
  EXPECT_LT(heartIsOff(), 1);
  phone.tap("等下再选");
  phone.advance(0.5);
  phone.tap("选择心动");
  phone.advance(0.5);
  EXPECT_LT(heartIsOff(), 1) << "opened there";
}

// News about a guest is passed over even at stage 3. The target's is held back from other viewers
// at stage 2, when the target himself already sees it.
TEST_F(BlindDate, keepsTheChoiceFromOthersUntilItIsAnnounced) {
  seated("3@1 4@2 7@3");
  push(813, R"({"kanuid": "4", "datingStage": 3, "datingHeartBeatKanuid": "7"})");
  EXPECT_FALSE(phone.shows("心动对象")) << "he is not the target";
  push(813, R"({"kanuid": "3", "datingStage": 2, "datingHeartBeatKanuid": "4"})");
  EXPECT_FALSE(phone.shows("心动对象"));
  push(813, R"({"kanuid": "3", "datingStage": 3, "datingHeartBeatKanuid": "4"})");
  EXPECT_TRUE(phone.shows("心动对象"));
}

// ---- A pair

TEST_F(BlindDate, takesThePairAwayWhenItsCardWasSeenAndItsHutIsKnown) {
  seated("3@1 4@2 7@3");
  push(807, R"({"kanuid": "4"})");  // another pair, whose hut is not for this phone
  phone.advance(6);
  // Empties the record, so that the first round does not find the other pair in it.
  take();
  // The pair leaves when the card has had its five seconds and the hut is known, whichever comes
  // later. A hut known after 2 s waits until the check at 5.1 s; one known after 8 s opens with
  // its news.
  for (const double hutAfter : {2., 8.}) {
    SCOPED_TRACE(hutAfter);
    seated("3@1 7@2 4@3");
    push(807, R"({"kanuid": "7"})");
    phone.advance(1);
    EXPECT_TRUE(phone.shows("配对成功"));
    const Rect target = phone.findPicture("face3")->frameInWindow(),
               guest = phone.findPicture("face7")->frameInWindow();
    EXPECT_NEAR(target.right() - guest.x, 10, 0.1) << "close together";
    EXPECT_THAT(take(), ElementsAre("3+7 配对"));
    phone.advance(hutAfter - 1);
    push(812, R"({"gotoStr": "hut"})");
    if (hutAfter < 5) {
      EXPECT_THAT(phone.opened, IsEmpty());
      phone.advance(5 - hutAfter + 0.1);
    }
    // Taking the list out also empties it, so the second round can check its own hut alone.
    EXPECT_THAT(std::exchange(phone.opened, {}), ElementsAre("hut"));
    EXPECT_TRUE(phone.shows("u4"));
    EXPECT_FALSE(phone.shows("u3") || phone.shows("u7"));
  }
}

// Nobody sits on the target's seat, so there is no pair to put on a card. The hut still opens
// about five seconds after the pairing.
TEST_F(BlindDate, takesToItsHutAlsoAPairThatThisPhoneDoesNotKnow) {
  seated("7@2");
  push(807, R"({"kanuid": "7"})");
  push(812, R"({"gotoStr": "hut"})");
  EXPECT_FALSE(phone.shows("配对成功"));
  phone.advance(5.1);
  EXPECT_THAT(phone.opened, ElementsAre("hut"));
}

TEST_F(BlindDate, saysThatThereAreNoHuts) {
  // A missing list has to read like an empty one.
  for (const std::string_view data : {R"({"lists": [], "remain": 0})", R"({"remain": 0})"}) {
    phone.http.on("v2/wolf/dating/closeList", Value::map({{"ec", 0}, {"data", parseJson(data)}}));
    const auto sheet = showHutList(services.room, {});
    phone.advance(0.6);
    EXPECT_TRUE(phone.shows("暂无数据")) << data;
    sheet->dismiss();
    phone.advance(0.6);
  }
}

// A failed request must not pass for an empty list, and within five seconds the sheet asks again
// by itself. The reply holds room 5 twice with different guests; EXPECT_NE on the two results
// passes when exactly one of the names is shown, whichever it is.
TEST_F(BlindDate, listsAHutOnce) {
  phone.http.fail("v2/wolf/dating/closeList");
  const auto sheet = showHutList(services.room, {});
  phone.advance(0.6);
  EXPECT_FALSE(phone.shows("暂无数据")) << "nobody knows";
  phone.http.on("v2/wolf/dating/closeList", parseJson(R"({"ec": 0, "data": {"remain": 0, "lists":
      [{"roomid": 5, "dating_guest": {"name": "甲"}}, {"roomid": 5, "dating_guest": {"name": "乙"}}]}})"));
  phone.advance(5);
  EXPECT_NE(phone.shows("甲"), phone.shows("乙"));
}

// The question names u3 and u4. When 5 takes the target's seat it has to close, or a yes would
// pair people whom the host was not asked about.
TEST_F(BlindDate, pairsOnlyThoseWhomTheHostWasAskedAbout) {
  merge(R"({"host_info": {"kanuid": "7"}})");
  seated("3@1 4@2");
  push(801, R"({"kanuid": "4", "newLightStatus": 1})");
  phone.tap("配对");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("u3 与 u4"));
  mode->refreshUserSeatStatus("3", false, 6, 1, parseJson(R"({"kanuid": "3"})"));
  mode->refreshUserSeatStatus("5", true, 6, 1, parseJson(R"({"kanuid": "5", "name": "u5", "position": 1})"));
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("u3 与 u4"));
}

// Only the host may answer this question, so it closes within one turn once 2 leads, with no
// further wait.
TEST_F(BlindDate, asksNobodyAboutAPairWhoLeadsNoMore) {
  merge(R"({"host_info": {"kanuid": "7"}})");
  seated("3@1 4@2");
  push(801, R"({"kanuid": "4", "newLightStatus": 1})");
  phone.tap("配对");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("u3 与 u4"));
  merge(R"({"host_info": {"kanuid": "2"}})");
  mode->refreshHostInfoData(parseJson(R"({"kanuid": "2"})"));
  phone.turn();
  EXPECT_FALSE(phone.shows("u3 与 u4"));
}

// ---- A visit to a room whose owner is the own user

std::shared_ptr<service::GameService> leadShow(TestHost& phone) {
  addGameRoomPages(phone.host);
  // The service is in place before the page opens, so that the page's first requests reach it. It
  // is handed back because the tests look up the room in it and act there for the others.
  const auto service = service::serve(phone);
  phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1112"})"));
  phone.advance(2);
  phone.tap({100, 137});  // the host's seat
  phone.advance(1);
  return service;
}

// Walks through the stages in their order: a light, the courting and its end, the choice, its
// announcement and the match. While the answers are two seconds late, 取消 can appear after half a
// second only through the service's news.
TEST(BlindDateVisit, leadsAWholeShow) {
  TestHost phone;
  const auto service = leadShow(phone);
  service::Room& room = *service->room("1112");
  EXPECT_FALSE(phone.shows("告白"));
  service::blind_date::light(room, "3", service::blind_date::On);
  phone.advance(0.5);
  phone.http.delay = 2;  // the news come before the answer
  phone.tap("告白");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Court), 1);
  phone.tap("取消");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("告白"));
  phone.http.delay = 0;
  service::blind_date::choose(room, "3");
  phone.advance(0.5);
  phone.tap("公布心动");
  phone.advance(5);
  EXPECT_FALSE(phone.shows("公布心动"));
  phone.tap("配对");
  phone.advance(0.5);
  phone.tap("确定");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Match), 1);
  EXPECT_TRUE(phone.shows("配对成功"));
  phone.advance(6);
  EXPECT_FALSE(phone.shows("晚晚")) << "both have left the stage";
  EXPECT_THAT(phone.errors, IsEmpty());
}

TEST(BlindDateVisit, findsTheCrownOnWhoeverHasMostSupport) {
  TestHost phone;
  addGameRoomPages(phone.host);
  const auto service = service::serve(phone);
  // The support is given five seconds before the page opens, so the crown must also be found by
  // somebody who saw no news of it.
  service::blind_date::support(*service->room("1012"), "3", 520);
  phone.advance(5);
  phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1012"})"));
  phone.advance(2);
  EXPECT_THAT(phone.painting(), testing::HasSubstr("8x8 crown_1"));
}

TEST(BlindDateVisit, takesTheCrownFromWhoeverHasNoSupportAnyMore) {
  TestHost phone;
  const auto service = leadShow(phone);
  service::blind_date::support(*service->room("1112"), "3", 520);
  phone.advance(1);
  // The crown has to be there first; otherwise its absence after 清支持度 would prove nothing.
  ASSERT_THAT(phone.painting(), testing::HasSubstr("8x8 crown_1"));
  phone.tap("房间控制");
  phone.advance(1);
  phone.tap("清支持度");
  phone.advance(1);
  EXPECT_THAT(phone.painting(), testing::Not(testing::HasSubstr("8x8 crown_1")));
}

TEST(BlindDateVisit, waitsWithTheHutForWhoeverHasGoneElsewhere) {
  TestHost phone;
  addGameRoomPages(phone.host);
  const auto service = service::serve(phone);
  phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1012"})"));
  phone.advance(2);
  service::Room& room = *service->room("1012");
  ASSERT_TRUE(room.sit(phone.host.user.id, {room.seats().gameFlag(), 7}));
  phone.advance(1);
  service::blind_date::match(room, phone.host.user.id);
  phone.advance(1);
  EXPECT_TRUE(phone.shows("配对成功"));
  // Another page lies on top for ten seconds, longer than the card needs, and the hut must not
  // open over it. Once that page is closed the hut follows, which the two texts at the end show.
  const PageHost& his = phone.openEmpty();
  phone.advance(10);
  EXPECT_EQ(phone.host.navigator.top(), &his);
  phone.host.navigator.close();
  phone.advance(3);
  EXPECT_TRUE(phone.shows("zire") && phone.shows("待入座"));
}

}  // namespace
}  // namespace kx::room
