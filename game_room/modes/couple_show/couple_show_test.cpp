/*
 * Plays the couple game on a simulated phone, from gathering (stage 0) through stages 1 to 3 and
 * back to 0. The CoupleShow tests drive the mode alone: found() hands it a state as met on
 * arrival, begins() and push() send events as they happen, and the checks read what is painted,
 * which requests went out and which effects were queued. phone.advance() moves the time, so the
 * waits between steps belong to what is tested. The CoupleVisit tests open the whole room page
 * against the local service and mostly work through its buttons.
 */
#include "foundation/events/EventBus.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/modes/ModeFixture.h"
#include "game_room/pages.h"
#include "local_service/attach.h"
#include "local_service/games/couple_show/coupleShow.h"
#include "local_service/room/Room.h"
#include "platform/views/SvgaMovies.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr std::string_view Apply = "v2/wolf/mic/apply", Change = "v2/wolf/mic/change", Notice = "v2/wolf/couple/notice",
                           Select = "v2/wolf/couple/select";

// Somebody who sits; the own user is 7.
struct Guest {
  int id = 0, position = 0;
  std::int64_t hearts = 0;
  int likes = 0;
  std::string_view more = {};
};

// The uid is the id with a 0 behind it, so guest 4 is 40 to the voice channel. Without likes there
// is no like_kanuid at all. Since more goes in last, it must bring its own leading comma, and it
// may repeat a key: the choosing test gives guest 4 a second "sex" and relies on the later one.
std::string jsonOf(const Guest& guest) {
  const std::string id = std::to_string(guest.id);
  return R"({"kanuid": ")" + id + R"(", "uid": )" + id + R"(0, "name": "user)" + id + R"(", "avatar": "face)" + id +
         R"(", "sex": "F", "position": )" + std::to_string(guest.position) + R"(, "like_value": )" +
         std::to_string(guest.hearts) +
         (guest.likes ? R"(, "like_kanuid": ")" + std::to_string(guest.likes) + "\"" : "") + std::string(guest.more) +
         "}";
}

// User 2 is the host at first, so the own user leads only where a test calls host("7"). Large
// effects are collected in waiting and don't play until a test starts them by hand.
class CoupleShow : public ModeFixture {
 protected:
  CoupleShow() : ModeFixture(GameType::LCNM) {
    mode->setChatViewMarginTop(400);
    host("2");
    // The room's queue of large effects.
    room.events().on<AddRoomEffect>(room.life(), [this](const AddRoomEffect& effect) { waiting.push_back(effect); });
  }

  // From the upper left, clockwise.
  static Point seat(int number) {
    // The number indexes the table unchecked and must be from 1 to 6; seat(5) is the lower middle
    // one, {187.5, 242}.
    constexpr Point places[] = {{81.5, 87.5}, {187.5, 43}, {293.5, 87.5}, {293.5, 196}, {187.5, 242}, {81.5, 196}};
    return places[number - 1];
  }
  static std::string listOf(const std::vector<Guest>& guests) {
    std::string list;
    for (const Guest& each : guests) list += (list.empty() ? "" : ", ") + jsonOf(each);
    return R"("dating_info": [)" + list + "]";
  }
  void host(std::string_view id) { merge(R"({"host_info": {"kanuid": ")" + std::string(id) + R"("}})"); }
  // A state that was already there when the phone learned of it, so the mode announces nothing;
  // begins() is the counterpart that does.
  void found(int stage, const std::vector<Guest>& guests) {
    sync(R"({"stage": )" + std::to_string(stage) + ", " + listOf(guests) + "}");
  }
  // The stage before matters as much as the new one: 0 after 3 queues a moment for each couple, 0
  // after 2 plays the sad ending.
  void begins(int stage, int before, const std::vector<Guest>& guests) {
    push(1001, R"({"stage": )" + std::to_string(stage) + R"(, "preStage": )" + std::to_string(before) + ", " +
                   listOf(guests) + "}");
  }
  // The turn lets the phone work off what the event caused, so that a test can check right after
  // it.
  void push(int event, std::string_view json) {
    mode->receivePushEventIMData(event, parseJson(json));
    phone.turn();
  }
  // Leaving is told as false with position -1. The 13 is the same flag that the requests to change
  // or leave a seat carry.
  void stands(int id) {
    mode->refreshUserSeatStatus(std::to_string(id), false, 13, -1, {});
    phone.turn();
  }
  const Value& last(std::string_view path) const { return phone.http.last(path).params; }

  std::vector<AddRoomEffect> waiting;
};

const std::vector<Guest> Six{{3, 1}, {4, 2}, {5, 3}, {6, 4}, {7, 5}, {8, 6}};

// ---- Gathering

TEST_F(CoupleShow, answersTapsOnEmptySeatsByWhoTapsAndWhen) {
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
      {"the host during a round", "7", "", 0, 1, "", "", {}, 0, 0},
      {"the guest beside him", "2", "7", 0, 0, "", "您当前正在嘉宾位，无法成为游戏嘉宾，请离座后尝试", {}, 0, 0},
      {"somebody without a host", "", "", 0, 0, "", "没有主持人时无法申请成为游戏嘉宾", {}, 0, 0},
      {"somebody", "2", "", 0, 0, "", "游戏嘉宾申请成功", {"remind"}, 1, 0},
      {"a player during a round", "2", "", 3, 2, "", "", {}, 0, 0},
      {"a player", "2", "", 3, 0, "换座", "", {}, 0, 1},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.who);
    // Forgetting earlier requests makes the counts below hold for one case alone.
    phone.http.requests.clear();
    phone.http.on(Apply, parseJson(R"({"ec": 0, "data": {}})"));
    merge(R"({"guest_info": {"kanuid": ")" + std::string(each.guest) + R"("}})");
    host(each.host);
    found(each.stage, each.ownSeat ? std::vector<Guest>{{7, each.ownSeat}} : std::vector<Guest>());
    EXPECT_TRUE(phone.shows(each.label));
    tap(seat(6));
    EXPECT_TRUE(phone.shows(each.toast));
    EXPECT_EQ(take(), each.page);
    EXPECT_EQ(phone.http.count(Apply), each.applications);
    EXPECT_EQ(phone.http.count(Change), each.changes);
    phone.advance(4);
  }
  // These are flag 13, from 3 and to 6 in a row: the last case sits on seat 3 and taps seat 6.
  EXPECT_EQ(last(Change)["flag"].text() + last(Change)["from"].text() + last(Change)["to"].text(), "1336");
}

TEST_F(CoupleShow, waitsForTheHostAfterAnApplication) {
  found(0, {});
  mode->refreshSeatApplyStatus(1, 0);
  phone.advance(0.2);
  // The quotes are part of the search, so only a label that reads exactly this counts, once for
  // each of the six empty seats.
  EXPECT_EQ(count("\"已申请\""), 6);
  tap(seat(1));
  EXPECT_TRUE(phone.shows("已申请过游戏嘉宾，请等待主持人抱上座位"));
  EXPECT_EQ(phone.http.count(Apply), 0);
}

TEST_F(CoupleShow, movesGuestsWithAllThatPlaysOnThem) {
  found(0, {{3, 2}, {4, 1}});
  mode->receiveNormalMsg("3", "喵", 1);
  mode->changeSeatInfo("3", 2, 5);
  phone.turn();
  EXPECT_EQ(mode->getGameUserPosition("3", 0).point, seat(5));
  EXPECT_TRUE(phone.shows("喵"));
  EXPECT_FALSE(mode->checkSeatIsFull(0));
  // There is no seat 7 on the board. It takes guest 3 out of the way until the next message moves
  // guest 4 from 1 to 5; then guest 3 is found on seat 1, which has become free.
  mode->changeSeatInfo("3", 5, 7);
  mode->changeSeatInfo("4", 1, 5);  // two who change places
  phone.turn();
  EXPECT_EQ(mode->getGameUserPosition("3", 0).point, seat(1));
  EXPECT_EQ(mode->getGameUserPosition("4", 0).point, seat(5));
}

// ---- The host's button

TEST_F(CoupleShow, isLedByItsHost) {
  // Only 3 and 4 chose each other. Guest 5 likes 4 without an answer and 6 likes nobody, hence the
  // one pair in the question for stage 2.
  const std::vector<Guest> two{{3, 1, 0, 4}, {4, 2, 0, 3}, {5, 3, 0, 4}, {6, 4, 0, 0}};
  found(0, two);
  EXPECT_FALSE(phone.shows("开始游戏")) << "nobody else sees it";
  host("7");
  mode->refreshHostInfoData(parseJson(R"({"kanuid": "7"})"));
  phone.turn();
  EXPECT_TRUE(phone.shows("开始游戏"));

  const Point button{187, 427};
  found(0, {{3, 1}});
  EXPECT_FALSE(phone.shows("开始游戏"));
  // With a single guest the label is missing, so the tap has to go by place. It still gets an
  // answer, a toast instead of a request.
  phone.tap(button);
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("游戏嘉宾至少需要两人哦"));
  found(0, two);
  phone.advance(1);
  // This is 1.5 seconds after the refused tap. One second later the first tap of the loop works,
  // so a tap that was ignored doesn't prolong the rest.
  phone.tap(button);
  EXPECT_EQ(phone.http.count(Notice), 0) << "it rests for two seconds";
  phone.advance(1);

  const struct {
    int stage;
    const char* button;
    const char* question;
  } stages[] = {{0, "开始游戏", ""},
                {1, "下一阶段", ""},
                {2, "下一阶段", "没配对成功的用户将无法进入下一阶段，是否确定进入下一阶段,当前成功配对数:1对"},
                {3, "结束游戏", "点击确定将结束此轮游戏，同时清空人气情缘值和心动值，是否结束游戏"}};
  for (const auto& [stage, text, question] : stages) {
    SCOPED_TRACE(stage);
    found(stage, two);
    phone.tap(text);
    phone.advance(0.3);
    EXPECT_TRUE(phone.shows(question));
    if (*question) {
      phone.tap("取消");
      // One request went out for each earlier stage, so at stage 2 there are two and at stage 3
      // three; the cancelled question adds none.
      EXPECT_EQ(phone.http.count(Notice), stage) << "a no sends nothing";
      phone.advance(1.1);
      phone.tap(text);
      phone.advance(0.3);
      phone.tap("确认");
    }
    // The notice names the stage that shall follow, 1 to 3, and 4 to end the game.
    EXPECT_EQ(last(Notice)["noticeid"].num(), stage + 1);
    phone.advance(1.1);
  }
}

// ---- A round

TEST_F(CoupleShow, asksNobodyToEndAGameThatAnotherLeads) {
  host("7");
  found(3, {{3, 1, 0, 4}, {4, 2, 0, 3}});
  phone.tap("结束游戏");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("是否结束游戏"));
  // The room's data changes first, then the mode is told; the open question must go, since its
  // answer is no longer up to the own user.
  host("2");
  mode->refreshHostInfoData({});
  phone.turn();
  EXPECT_FALSE(phone.shows("是否结束游戏"));
}

TEST_F(CoupleShow, takesItsQuestionAlongWhenTheRoomPlaysSomethingElse) {
  host("7");
  found(3, {{3, 1, 0, 4}, {4, 2, 0, 3}});
  phone.tap("结束游戏");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("点击确定将结束此轮游戏，同时清空人气情缘值和心动值，是否结束游戏"));
  end();
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("点击确定将结束此轮游戏，同时清空人气情缘值和心动值，是否结束游戏"));
}

TEST_F(CoupleShow, tellsHowFarItIs) {
  found(0, Six);
  const char* toasts[] = {"", "嘉宾互相表达爱意", "嘉宾选择心仪对象", "公布心仪对象"};
  for (int stage = 1; stage <= 3; ++stage) {
    begins(stage, stage - 1, Six);
    phone.advance(0.4);
    EXPECT_TRUE(phone.shows(toasts[stage]));
    EXPECT_EQ(store.getGameStage(), stage);
    phone.advance(2);
  }
  EXPECT_THAT(mode->getGameStepList(), ElementsAre("邂逅", "倾心", "示爱"));
  // The same stage as in the loop, but found and not begun. Coming from stage 3 it also brings the
  // guests back from their couples to the ring.
  found(1, Six);
  phone.advance(0.4);
  EXPECT_FALSE(phone.shows(toasts[1])) << "what is only found is not announced";
  EXPECT_EQ(mode->getGameUserPosition("8", 0).point, seat(6)) << "they sit in a ring again";
}

TEST_F(CoupleShow, keepsTheSeatsOfThoseWhoLeaveDuringARound) {
  found(2, {{3, 1, 520, 4}, {4, 2}});
  // Two guests are enough for "full" here: during a round no seat is free for anybody new, while
  // the same question in stage 0 says no.
  EXPECT_TRUE(mode->checkSeatIsFull(0));
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("游戏尚未结束，暂时无法入座"));
  stands(3);
  EXPECT_EQ(count("couple_away"), 1);
  // The seat still counts as his although he stood up; only the picture for somebody away marks
  // it.
  EXPECT_EQ(mode->getInSeatStatus("3").inSeat, 1);
  mode->refreshUserSeatStatus("9", true, 13, 4, parseJson(jsonOf({9, 4})));
  EXPECT_EQ(mode->getInSeatStatus("9").inSeat, 0) << "nobody new sits down";

  // This message carries no like_value, so the 520 expected below can only come from the seat that
  // was kept.
  mode->refreshUserSeatStatus("3", true, 13, 1, parseJson(R"({"kanuid": "3", "name": "back", "position": 1})"));
  phone.turn();
  EXPECT_EQ(count("couple_away"), 0);
  EXPECT_TRUE(phone.shows("520")) << "his hearts have waited for him";
  stands(3);
  // The second way back: a notice with "reback" instead of a seat message. It also leaves a line
  // in the client log.
  mode->refreshSpecialSeatStatus(parseJson(R"({"kanuid": "3", "op": "reback"})"));
  phone.turn();
  EXPECT_EQ(count("couple_away"), 0);
  EXPECT_THAT(phone.http.last("v2/wolf/data/clientLog").params["msg"].text(), testing::StartsWith("通知某人回座11:"));
  // Back in the gathering stage, standing up really frees the seat.
  found(0, {{3, 1}, {4, 2}});
  stands(3);
  EXPECT_EQ(mode->getInSeatStatus("3").inSeat, 0);
}

TEST_F(CoupleShow, countsItsPairsWhileTheHostThinks) {
  host("7");
  found(2, {{3, 1, 0, 4}, {4, 2}});
  phone.tap("下一阶段");
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("当前成功配对数:0对"));
  // Guest 4 now likes 3 back. The open question has to count again, because the host decides by
  // its number.
  push(1005, "{" + listOf({{3, 1, 0, 4}, {4, 2, 0, 3}}) + "}");
  EXPECT_TRUE(phone.shows("当前成功配对数:1对"));
  phone.tap("确认");
  phone.turn();
  EXPECT_EQ(last(Notice)["noticeid"].num(), 3);
}

TEST_F(CoupleShow, letsItsGuestsChoose) {
  const std::vector<Guest> guests{
      {3, 1, 10, 4}, {4, 2, 20, 3, R"(, "sex": "M")"}, {5, 3, 30, 0, R"(, "maskState": 1)"}, {7, 5, 40, 3}};
  found(2, guests);
  // Only the own choice is marked, here guest 3, and the mark lies below that seat's centre. The
  // likes between 3 and 4 stay hidden from a player.
  EXPECT_EQ(count("couple_chosen"), 1);
  EXPECT_GT(phone.findPicture("couple_chosen")->frameInWindow().y, seat(1).y);
  // The label follows the sex, except for masked guest 5, for whom it stays neutral. Guest 3 would
  // be "选她" but is the one chosen.
  EXPECT_TRUE(phone.shows("选他"));
  EXPECT_TRUE(phone.shows("选ta"));
  EXPECT_FALSE(phone.shows("选她")) << "she is chosen already";
  EXPECT_TRUE(phone.shows("user7"));
  // Holding the reply keeps the first choice under way, so the second tap has to wait. Once the
  // answer is in, it goes out by itself as the second request.
  phone.http.hold(Select);
  phone.tap("选ta");
  phone.tap("选他");
  EXPECT_EQ(phone.http.count(Select), 1) << "one choice at a time";
  EXPECT_EQ(last(Select)["like_kanuid"].text(), "5");
  phone.http.answer(Select, parseJson(R"({"ec": 0})"));
  phone.turn();
  EXPECT_EQ(phone.http.count(Select), 2) << "who corrects himself meanwhile gets his last wish";
  EXPECT_EQ(last(Select)["like_kanuid"].text(), "4");

  // Others only look on; the host sees who has chosen whom.
  std::vector<Guest> without = guests;
  // The last guest is the own user; without him the phone belongs to an onlooker.
  without.pop_back();
  push(1005, "{" + listOf(without) + "}");
  EXPECT_FALSE(phone.shows("选"));
  EXPECT_EQ(count("24x22"), 0);
  host("7");
  push(1005, "{" + listOf(without) + "}");
  // One mark each for 3 and 4, who have chosen; guest 5 has not.
  EXPECT_EQ(count("24x22"), 2);
}

TEST_F(CoupleShow, warmsHeartsAndPassesTheCrown) {
  const char* news = R"({"crownId": "4", "kanuid": "3", "heartBeatValue": 13140})";
  // Stage 1 comes last because the check after the loop needs a crown that can move. In stage 0 no
  // crown shows, and in stage 3 the news changes neither hearts nor crown.
  for (const int stage : {0, 3, 1}) {
    found(stage, {{3, 1, 5, 0, R"(, "crown": 1)"}, {4, 2}});
    const double before = stage ? phone.findPicture("crown_1")->frameInWindow().x : 0;
    push(1003, news);
    EXPECT_EQ(phone.shows("1.3万"), stage == 1);
    EXPECT_EQ(count("crown_1"), stage ? 1 : 0);
    if (!stage) continue;
    // Seat 2 lies to the right of seat 1, so a larger x means that guest 4 has the crown now.
    EXPECT_EQ(phone.findPicture("crown_1")->frameInWindow().x > before, stage == 1);
  }
  // Nobody here has this id, so the crown leaves guest 4 and appears nowhere.
  push(1003, R"({"crownId": "99"})");
  EXPECT_EQ(count("crown_1"), 0);
}

TEST_F(CoupleShow, honoursItsMvp) {
  const auto head = [](int id) {
    return R"({"kanuid": ")" + std::to_string(id) + R"(", "name": "fan", "avatar": "fan)" + std::to_string(id) + "\"}";
  };
  found(0, Six);
  push(1004, head(1));
  EXPECT_FALSE(phone.findPicture("fan1")) << "not before the game";
  // The extra info names fan 2, yet fan 1 appears: the push was remembered while nothing was
  // shown, and it outranks what the state says.
  mode->refreshExtraInfo(parseJson(R"({"mvp": )" + head(2) + "}"));
  phone.turn();
  EXPECT_TRUE(phone.findPicture("fan1")) << "the pushed one holds";
  mode->syncMaskedUserInfo("1", 1, "masked", "mask1");
  phone.turn();
  phone.tapPicture("mask1");
  EXPECT_THAT(take(), ElementsAre(testing::AllOf(HasSubstr("card 1"), HasSubstr("masked"), HasSubstr("2031"))));
  // A game that ends empties the place, the masked name and face included.
  begins(0, 1, Six);
  EXPECT_TRUE(phone.shows("暂无"));
  EXPECT_FALSE(phone.findPicture("mask1"));
}

// ---- Couples

TEST_F(CoupleShow, showsAsManyCouplesAsThereAre) {
  // Neighbours in the list form the couples, whatever their seats or likes. An odd guest at the
  // end gets no partner, so five make two couples. The case with four comes last since the checks
  // below need exactly these two.
  const std::vector<Guest> couples{{6, 4, 30'000}, {3, 1, 22'000}, {5, 3}, {4, 2}, {8, 6}, {7, 5}};
  const struct { int guests, couples; } cases[] = {{1, 0}, {2, 1}, {5, 2}, {6, 3}, {4, 2}};
  for (const auto& [guests, shown] : cases) {
    SCOPED_TRACE(guests);
    found(3, {couples.begin(), couples.begin() + guests});
    EXPECT_EQ(count("\"人气情缘值\""), shown);
    EXPECT_EQ(count(" couple_ring"), 2 * shown);
  }
  phone.advance(0.5);
  EXPECT_EQ(sky, "couple_sky_1");
  // 30,000 and 22,000 make 52,000, which just reaches level 1; 131,400 - 52,000 = 79,400 are
  // missing until the next.
  EXPECT_TRUE(phone.shows("距天造地设还差 7.9万 情缘值"));
  EXPECT_TRUE(phone.shows("5.2万"));
  // Guest 6 sits on seat 4 and guest 3 on seat 1, but 6 comes first in the list and so stands
  // further left.
  EXPECT_LT(mode->getGameUserPosition("6", 0).point.x, mode->getGameUserPosition("3", 0).point.x)
      << "in the server's order";
  const Point place = mode->getGameUserPosition("6", 0).point;
  mode->changeSeatInfo("6", 1, 3);
  phone.turn();
  EXPECT_EQ(mode->getGameUserPosition("6", 0).point, place) << "nobody comes between two who chose each other";
  tap(mode->getGameUserPosition("6", 0).point);
  EXPECT_THAT(take(), ElementsAre(testing::AllOf(HasSubstr("card 6"), HasSubstr("stays"))));

  // Between the largest heads, gifts for all land beside them.
  const auto targets = mode->getAllPositionGiftInfo();
  ASSERT_EQ(targets.size(), 4u);
  // A gift lands 16 to the left of and 16 below the head's centre, not on it.
  EXPECT_EQ(targets[0].point, (mode->getGameUserPosition("6", 0).point + Point{-16, 16}));
  EXPECT_EQ(targets[0].type + targets[1].type, 4);
  EXPECT_EQ(targets[2].type + targets[3].type, 2);
  found(0, Six);
  EXPECT_EQ(sky, "");
}

TEST_F(CoupleShow, countsLoveUp) {
  // Only guest 3 has hearts, so the couple's sum and his own number are the same, and each value
  // is expected twice.
  const auto love = [this](std::int64_t hearts) { push(1005, "{" + listOf({{3, 1, hearts}, {4, 2}}) + "}"); };
  found(3, {{3, 1, 3000}, {4, 2}});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("距才子佳人还差 4.9万 情缘值"));
  EXPECT_EQ(count("\"3000\""), 2) << "the couple's and his own";
  love(3500);
  // The 500 are counted in steps of 51 each tenth of a second: 3051 after one, 3459 after nine. A
  // tenth would reach 3510, so it stops at 3500 instead.
  phone.advance(0.1);
  EXPECT_TRUE(phone.shows("3051"));
  phone.advance(0.8);
  EXPECT_TRUE(phone.shows("3459"));
  phone.advance(0.1);
  EXPECT_EQ(count("\"3500\""), 2);
  love(3515);
  phone.advance(0.1);
  EXPECT_EQ(count("\"3515\""), 2) << "a short way takes the last step";
  // A smaller value is not counted down step by step; it stands there within a tenth of a second.
  love(100);
  phone.advance(0.1);
  EXPECT_EQ(count("\"100\""), 2);
  love(5'200'000);
  phone.advance(2);
  EXPECT_TRUE(phone.shows("恭喜达到大圣娶亲阶段"));
  EXPECT_TRUE(phone.findPicture("love_level_3"));
  EXPECT_EQ(sky, "couple_sky_6");
  end();
  EXPECT_EQ(sky, "") << "the next game has its own";
}

TEST_F(CoupleShow, makesItsCouplesKnown) {
  found(2, Six);
  phone.host.movies.lengths["couple_found_2"] = 3;
  begins(3, 2, {{3, 1, 30'000}, {4, 2, 25'000}, {5, 3}, {6, 4}});
  phone.advance(1);
  EXPECT_TRUE(phone.shows("5.5万"));
  // The same state comes again while the film runs, as from a sync. It must neither start the show
  // anew nor break it off.
  found(3, {{3, 1, 30'000}, {4, 2, 25'000}, {5, 3}, {6, 4}});
  EXPECT_EQ(count(" couple_frame"), 2);
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("还差")) << "the tip waits";
  EXPECT_EQ(count(" couple_frame"), 4) << "the second couple follows";
  EXPECT_EQ(count(" couple_flag_"), 4);
  // That makes 3.5 seconds, beyond the film's 3; the couples' frames go and the tip that had to
  // wait appears.
  phone.advance(2);
  EXPECT_EQ(count(" couple_frame"), 0);
  EXPECT_TRUE(phone.shows("还差"));
}

TEST_F(CoupleShow, endsWithAMomentForEachCouple) {
  found(3, {{3, 1, 9999}, {4, 2}, {5, 3, 600'000}, {6, 4}, {7, 5}});
  // The new list has no hearts at all, so the 9999 and 600,000 seen below must come from the
  // couples of the stage that ends.
  begins(0, 3, Six);
  ASSERT_EQ(waiting.size(), 2u) << "whoever is alone has none";
  int finished = 0;
  const auto finish = [&finished] { ++finished; };
  // An effect owes the queue one call of finish; until then the room's next effect has to wait.
  waiting[0].start(finish);
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("9999"));
  const Rect left = phone.findPicture("face3")->frameInWindow();
  EXPECT_NEAR(left.width, 101.5, 0.01);
  // The face is a little smaller than its 109.11 wide frame, so the centres are compared and not
  // the corners: 92.34 + 54.555 = 146.895.
  EXPECT_NEAR(left.center().x, 92.34 + 109.11 / 2, 0.01);
  EXPECT_NEAR(left.center().y, 270.88 + 109.11 / 2, 0.01);
  phone.advance(0.7);
  EXPECT_FALSE(phone.shows("9999"));
  EXPECT_EQ(finished, 0) << "a pause follows";
  phone.advance(0.5);
  EXPECT_EQ(finished, 1);
  waiting[1].start(finish);
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("60.0万"));
  // The game ends while the second moment still plays. It must call finish even so, or the queue
  // would stay blocked.
  end();
  EXPECT_EQ(finished, 2) << "the room's other effects go on";
  EXPECT_FALSE(phone.shows("60.0万"));
}

TEST_F(CoupleShow, endsSadlyWithoutCouples) {
  found(2, Six);
  phone.host.movies.lengths["couple_failed"] = 2;
  // From stage 2 straight to 0 no couple was ever made known, so a film over a dimmed screen takes
  // the place of the moments.
  begins(0, 2, Six);
  phone.advance(1);
  EXPECT_THAT(waiting, IsEmpty());
  constexpr std::string_view Dim = "375x812 (0,0,0,0.5)";
  EXPECT_EQ(count(Dim), 1) << phone.painting();
  phone.advance(1.5);
  EXPECT_EQ(count(Dim), 0);
}

// ---- Voices and gifts

TEST_F(CoupleShow, asksTheVoiceChannelWhoIsHeard) {
  found(0, {{3, 1}, {4, 2}, {7, 5}});
  // The voice channel reports uid 30, which is guest 3, before the round begins.
  mode->audioDidMute(true, 30);
  // The list says 2 for guest 4, but the channel never reported him muted, so he counts as open.
  // The 3 for guest 5 is a silence that holds whatever the channel says.
  begins(1, 0, {{3, 1}, {4, 2, 0, 0, R"(, "mic_status": 2)"}, {5, 3, 0, 0, R"(, "mic_status": 3)"}, {7, 5}});
  const auto mic = [this](const char* id) { return mode->getInSeatStatus(id).mic; };
  EXPECT_THAT((std::vector{mic("3"), mic("4"), mic("5")}), ElementsAre(CloseSound, OpenSound, MuteSound));
  // Guests 3 and 5, and the own user, whose engine is not sending.
  EXPECT_EQ(count("seat_mic_off"), 3) << "the own phone sends nothing";

  mode->displayVoiceEffect({{40, 0.5}, {50, 0.5}});
  phone.advance(0.3);
  constexpr std::string_view Bar = "2x14 (255,255,255)";
  // Both 40 and 50 are loud, but the three bars belong to guest 4 alone; guest 5 is silenced.
  EXPECT_EQ(count(Bar), 3) << "who is silenced shows no voice";
  phone.advance(1);
  EXPECT_EQ(count(Bar), 0);

  store.media.isPaused = true;
  begins(2, 1, {{3, 1}, {4, 2}, {7, 5}});
  EXPECT_EQ(mic("7"), OpenSound) << "a phone call silences the engine, not the game";
  begins(3, 2, {{3, 1}, {4, 2}, {7, 5, 0, 0, R"(, "mic_status": 2)"}});
  EXPECT_EQ(mic("7"), CloseSound) << "whoever had closed it stays silent";
}

TEST_F(CoupleShow, letsHeartsFly) {
  const auto gift = [this](const char* from, const char* to) {
    mode->dealGiftEffectMessage(from, to);
    phone.turn();
  };
  for (const int stage : {0, 3}) {
    found(stage, Six);
    gift("3", "6");
    EXPECT_EQ(count("love_heart"), 0);
  }
  found(1, Six);
  // Neither a gift to oneself nor one to somebody without a seat has a way to fly.
  gift("3", "3");
  gift("3", "99");
  EXPECT_EQ(count("love_heart"), 0);
  // The second gift from 3 to 6 comes while the first heart is under way and adds none; the way
  // back from 6 to 3 counts separately.
  gift("3", "6");
  phone.advance(0.1);
  gift("3", "6");
  gift("6", "3");
  phone.advance(0.1);
  EXPECT_EQ(count("love_heart"), 2) << "one for each way";
  phone.advance(2);
  gift("3", "6");
  EXPECT_EQ(count("love_heart"), 0) << "it has just burst";
  // Some 3.7 seconds after the first heart set out, the same way is free again.
  phone.advance(1.5);
  gift("3", "6");
  phone.advance(0.1);
  EXPECT_EQ(count("love_heart"), 1);
  begins(3, 2, Six);
  EXPECT_EQ(count("love_heart"), 0);
}

TEST_F(CoupleShow, managesSeats) {
  // Guest 3 holds two places at once, so the request to leave has to say with its flag that the
  // seat in the game is meant.
  merge(R"({"owner": "7", "guest_info": {"kanuid": "3"}})");  // who also sits beside the host
  found(0, Six);
  const Point menu = seat(1) + Point{24, -24};
  phone.tap(menu);
  phone.tap("离座");
  EXPECT_EQ(last("v2/wolf/mic/down")["flag"].num(), 13);
  phone.tap(menu);
  // A menu opened before the round would still offer to take somebody off his seat, which is not
  // offered once the game runs.
  begins(1, 0, Six);
  EXPECT_FALSE(phone.shows("离座")) << "the menu has closed";
  phone.tap(menu);
  EXPECT_TRUE(phone.shows("关麦"));
  EXPECT_FALSE(phone.shows("离座"));
}

// ---- Visits to a room whose owner is the own user

class CoupleVisit : public testing::Test {
 protected:
  CoupleVisit() { addGameRoomPages(phone.host); }
  // Page errors fail the visit even if all its own checks passed.
  ~CoupleVisit() override { EXPECT_THAT(phone.errors, IsEmpty()); }
  void enter() {
    phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1114"})"));
    phone.advance(2);
  }

  TestHost phone;
  // Declared after the phone that it serves, so it is built later and destroyed earlier.
  std::shared_ptr<service::GameService> service = service::serve(phone);
};

TEST_F(CoupleVisit, findsTheCouplesOfOthers) {
  // A handle on the room's own record, not a copy: what is set here, even after entering, reaches
  // the phone.
  Record info = service->room("1114")->info();
  info.set("stage", 3);
  enter();
  EXPECT_TRUE(phone.shows("还差"));
  EXPECT_FALSE(phone.findPicture("couple_frame")) << "their great moment has passed";
  info.set("model_type", 15);
  phone.advance(10);  // the keep-alive tells of another game
  EXPECT_FALSE(phone.shows("还差"));
}

TEST(CoupleShowRoom, letsItsGuestsGiveEachOtherHearts) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = true});
  addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", parseJson(R"({"roomid": "1014"})"));
  phone.advance(18);
  bool flew = false;
  // A heart is seen only while it flies, so up to four seconds are searched in tenths instead of
  // looking once.
  for (int i = 0; i < 40 && !flew; ++i) {
    phone.advance(0.1);
    flew = phone.findPicture("love_heart") != nullptr;
  }
  EXPECT_TRUE(flew) << "for whoever looks on";
}

TEST_F(CoupleVisit, countsNoCoupleOfWhichOneWasThrownOut) {
  enter();
  phone.tap({50, 140});  // the host's seat
  phone.advance(1);
  // Two seconds after each tap let the page react and outlast the button's rest.
  const auto tapAll = [this](std::initializer_list<const char*> buttons) {
    for (const char* const button : buttons) phone.tap(button), phone.advance(2);
  };
  tapAll({"开始游戏", "下一阶段"});
  // Two mutual pairs, 3 with 4 and 5 with 6, made directly in the service since the phone can only
  // act for its own user.
  for (const auto& [guest, liked] : {std::pair{"3", "4"}, {"4", "3"}, {"5", "6"}, {"6", "5"}})
    service::couple_show::choose(*service->room("1114"), guest, liked);
  tapAll({"下一阶段"});
  ASSERT_TRUE(phone.shows("当前成功配对数:2对"));
  tapAll({"取消"});
  phone.tapPicture("portrait_3");
  phone.advance(1);
  // Throwing out guest 3 leaves 4 without a partner, so the same question now counts one pair.
  tapAll({"管理", "踢出房间", "确定", "下一阶段"});
  EXPECT_TRUE(phone.shows("当前成功配对数:1对"));
}

TEST_F(CoupleVisit, leadsAWholeGame) {
  enter();
  phone.tap({50, 140});  // the host's seat
  phone.advance(1);
  // One move of the host: the button, then the answer if a question is expected, two seconds in
  // all.
  const auto step = [&](std::string_view button, std::string_view answer = "") {
    phone.tap(button);
    phone.advance(0.5);
    if (!answer.empty()) phone.tap(answer);
    phone.advance(1.5);
  };
  step("开始游戏");
  service::Room& room = *service->room("1114");
  service::couple_show::warm(room, room.find("3"), "4", 60'000);
  step("下一阶段");
  for (const auto& [guest, liked] : {std::pair{"3", "4"}, {"4", "3"}, {"5", "4"}})
    service::couple_show::choose(room, guest, liked);
  phone.advance(0.5);
  step("下一阶段", "确认");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("阿远") && phone.shows("小满"));
  EXPECT_FALSE(phone.shows("南乔")) << "she wasn't chosen back";
  EXPECT_TRUE(phone.shows("6.0万"));
  // Done by hand and not with step(), whose longer wait might miss the couple's short farewell.
  phone.tap("结束游戏");
  phone.advance(0.5);
  phone.tap("确认");
  phone.advance(0.6);
  EXPECT_TRUE(phone.findPicture("couple_frame"));
  phone.advance(3);
  EXPECT_FALSE(phone.findPicture("couple_frame"));
  EXPECT_TRUE(phone.shows("开始游戏"));
}

}  // namespace
}  // namespace kx::room
