/*
 * Drives the user PK presenter on a simulated phone and checks what its panel shows. Stages reach
 * the presenter in two ways, as pushed records and as answers to the state request, and several
 * tests set one against the other. Opening means posting the switch event and letting a little
 * virtual time pass, since events and timers take effect as the clock moves. In the records used
 * here stage 1 is the invitation, 3 the announced beginning, 4 the running countdown and 5 the
 * result.
 */
#include "game_room/parts/activities/ActivityFixture.h"
#include "game_room/parts/activities/pk/UserPKPresenter.h"
#include "platform/services/HostUserProfile.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

constexpr const char *Start = "union/activity/userPk/start", *Cancel = "union/activity/userPk/cancle",
                     *State = "union/activity/userPk/webview";

class UserPK : public ActivityFixture {
 protected:
  // A test that needs another state must replace this answer, or hold it back, before it calls
  // `open`.
  UserPK() { answer(State, R"({"stage": 1})"); }
  void open() {
    room.events().post(UserPkSwitch{1});
    phone.advance(0.1);
  }
  // `record` is spliced into the message as bare fields, without braces of its own.
  void push(const std::string& record) {
    im.named.take(601, parseJson(R"({"messageID": "room_pk_data", )" + record + "}"));
    phone.advance(0.1);
  }
  // `more` follows the stage directly, so it must begin with its own comma. One id is text and the
  // other a number, and bob lacks the bonus and the wins, so both forms and missing fields are
  // covered.
  static std::string players(int stage, const char* more = "") {
    return R"("stage": )" + std::to_string(stage) + more +
           R"(, "pkPlayer1": {"kanuid": "1", "nickName": "ann", "winNum": 3, "addition": 15, "score": 20}, "pkPlayer2": {"kanuid": 2, "nickName": "bob", "score": 0})";
  }
  UserPKPresenter pk{room};
};

TEST_F(UserPK, isSwitchedByTheServer) {
  room.events().post(UserPkSwitch{0});
  phone.turn();
  EXPECT_FALSE(phone.shows("发起PK"));
  // A switch without a value counts as on, just like 1.
  for (const Value& on : {Value(1), Value()}) {
    room.events().post(UserPkSwitch{on});
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows("发起PK"));
    EXPECT_EQ(sent(State, "pkId") + sent(State, "source") + sent(State, "roomId"), "WOLF100");
    phone.tapPicture("close");
    phone.turn();
    EXPECT_FALSE(phone.shows("发起PK"));
  }
  push(R"("stage": 2)");
  EXPECT_FALSE(phone.shows("匹配中...")) << "a closed panel follows unseen";
  // Stage 2 left the closed panel shut, while stage 0 brings it back.
  push(R"("stage": 0)");
  EXPECT_TRUE(phone.shows("发起PK"));
}

TEST_F(UserPK, looksForAnOpponent) {
  open();
  phone.http.fail(Start);
  tap("发起PK");
  EXPECT_THAT(phone.toasts, ElementsAre("无法发起PK"));
  answer(Start, "{}");
  phone.advance(1);
  tap("发起PK");
  EXPECT_TRUE(phone.shows("匹配中..."));
  phone.http.fail(Cancel);
  // This tap comes right after the start and sends nothing; the same tap a second later does.
  tap("取消");
  EXPECT_EQ(phone.http.count(Cancel), 0) << "an impatient finger calls nothing off";
  phone.advance(1);
  tap("取消");
  EXPECT_EQ(phone.http.count(Cancel), 1);
  // A failed cancel leaves the search running.
  EXPECT_TRUE(phone.shows("匹配中..."));
  answer(Cancel, "{}");
  tap("取消");
  phone.advance(1);
  tap("其他");
  EXPECT_THAT(phone.opened.back(), HasSubstr("_wk=1&roomid=100"));
}

TEST_F(UserPK, isFoundAlsoAfterALostAnswer) {
  phone.http.fail(State);
  open();
  phone.advance(1);
  // The first request has failed, so the panel must ask again by itself within the next five
  // seconds to learn of this contest.
  answer(State, "{" + players(4, R"(, "pkId": "77", "countDown": 30)") + "}");
  phone.advance(5);
  EXPECT_TRUE(phone.shows("ann")) << "nobody can begin another one";
}

// The opponent may be found before the answer comes.
TEST_F(UserPK, answersNeverWinOverNewerNews) {
  open();
  // Each request is held back until a push has announced stage 3, and is then answered with the
  // older stage 1, which must change nothing.
  for (const char* asked : {Start, State}) {
    phone.http.hold(asked);
    if (asked == Start) {
      tap("发起PK");
    } else {
      open();
    }
    push(players(3, R"(, "pkId": "77")"));
    phone.http.answer(asked, parseJson(R"({"ec": 0, "data": {"stage": 1}})"));
    phone.advance(0.1);
    EXPECT_TRUE(phone.shows("即将开始")) << asked;
    push(players(4, R"(, "pkId": "77", "countDown": 30)"));
    phone.advance(1);
    // About 1.1 of the 30 seconds have passed, so rounding decides between the two texts.
    EXPECT_TRUE(phone.shows("29s") || phone.shows("28s")) << asked;
  }
}

// What was asked before the tap says nothing about what came of it.
TEST_F(UserPK, staysWhereTheLatestAnswerHasLed) {
  phone.http.hold(State);
  open();
  answer(Start, "{}");
  tap("发起PK");
  EXPECT_TRUE(phone.shows("匹配中..."));
  phone.http.answer(State, parseJson(R"({"ec": 0, "data": {"stage": 1}})"));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("匹配中..."));
}

TEST_F(UserPK, viewersSeeBothSidesAndLeave) {
  open();
  // A pushed stage 4 counts for a contest whose stage 3 was seen, and here there was none.
  push(players(4, R"(, "pkId": "77", "countDown": 3)"));
  EXPECT_TRUE(phone.shows("发起PK")) << "nobody follows that one";
  push(players(3, R"(, "pkId": "77")"));
  for (const char* text : {"观战中…", "即将开始", "ann", "3连胜", "x15%", "bob", "x0%"}) {
    // The texts that begin with x are the bonuses, which stay hidden until stage 4.
    EXPECT_EQ(phone.shows(text), text[0] != 'x') << text;
  }
  push(players(4, R"(, "pkId": "77", "countDown": 3)"));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("2s"));
  phone.advance(2);
  EXPECT_TRUE(phone.shows("0s"));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("发起PK"));

  push(players(3, R"(, "pkId": "78")"));
  push(players(4, R"(, "pkId": "78", "countDown": 3)"));
  // This falls between the 0s and the return to the invitation seen above, so the result still
  // finds its contest.
  phone.advance(3.5);
  push(R"("stage": 5, "pkId": "78", "resultInfo": {"result": 1})");
  phone.advance(2);
  EXPECT_TRUE(phone.shows("胜利")) << "also to those who only watch";
}

TEST_F(UserPK, playerStandsAtTheTopWithHisProps) {
  phone.host.user.id = "2";
  open();
  push(players(3, R"(, "pkId": "77")"));
  EXPECT_FALSE(phone.shows("观战中…"));
  EXPECT_LT(phone.find("bob")->frameInWindow().y, phone.find("ann")->frameInWindow().y);
  // The first prop has 132 - 130 = 2 seconds left, and the second ended before its own current
  // time. The bonus is still there after 2.6 seconds and gone after 3.6.
  push(R"("stage": 4, "pkId": "77", "countDown": 2, "pkPlayer2": {"kanuid": 2, "addition": 20, "propList": [
         {"type": "1", "beginTime": 100, "endTime": 132, "curTime": 130}, {"type": 2, "endTime": 1, "curTime": 2}]}, "pkPlayer1": {"kanuid": "1"})");
  EXPECT_TRUE(phone.shows("x20%"));
  phone.advance(2.5);
  EXPECT_TRUE(phone.shows("x20%"));
  phone.advance(1);
  EXPECT_FALSE(phone.shows("x20%"));
  EXPECT_TRUE(phone.shows("0s")) << "a player waits for the result";
}

TEST_F(UserPK, endsWithAResultAndInvitesAgain) {
  open();
  push(R"("stage": 5, "resultInfo": {"result": 1, "grad": "gold", "gradScore": 300, "totalScore": 400,
          "scoreInfo": [{"text": "gifts", "score": 9}], "mvp": {"nickName": "cat", "contribute": 8}})");
  for (const char* text : {"胜利", "gold", "300/400", "gifts"}) EXPECT_TRUE(phone.shows(text)) << text;
  // The end moves on by itself: the result gives way to the MVP by 6.6 seconds, and that to the
  // new invitation by 10.1, which then counts down from 10.
  phone.advance(6.5);
  EXPECT_TRUE(phone.shows("本场MVP") && phone.shows("贡献 8") && !phone.shows("胜利"));
  phone.advance(3.5);
  EXPECT_TRUE(phone.shows("继续发起(10s)"));
  push(R"("stage": 1)");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("继续发起(")) << "the pushed beginning leaves it alone";
  phone.advance(9);
  EXPECT_TRUE(phone.shows("发起PK"));
}

}  // namespace
}  // namespace kx::room
