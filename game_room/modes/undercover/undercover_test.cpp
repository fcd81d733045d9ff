/*
 * Tests the undercover mode in two ways. The first fixture drives the mode alone: fillTable seats
 * the players, stage and push deliver the table's news as JSON, and the tests then look at the
 * screen, at the requests and at the events sent. The later tests open whole room pages on a test
 * phone against the local service with a crowd, and play games to their end. Time passes when a
 * test advances the phone, so the seconds given there are part of what is tested. Many cases are
 * about news that comes twice, late or not at all.
 */
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/modes/ModeFixture.h"
#include "game_room/modes/undercover/KXRoomSpyGamePresenter.h"
#include "game_room/pages.h"
#include "local_service/attach.h"
#include "local_service/core/readData.h"
#include "local_service/room/Room.h"
#include "platform/views/HostEditText.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr std::string_view Start = "v2/wolf/mic/start", Change = "v2/wolf/mic/change",
                           Data = "v3/wolf/spy/queryGameData", GuessPath = "v3/wolf/spy/guessingWord";

// User "7" sits on seat 2 of five, next to four men, unless told.
class Undercover : public ModeFixture {
 protected:
  using Push = KXRoomSpyGamePresenter::Push;
  Undercover() : ModeFixture(GameType::Spy) {
    // Events that the mode sends are kept as JSON text in sent, where a test can compare them.
    services.sendEvent = [this](const Value& command) { sent.push_back(toJson(command)); };
  }

  // The argument is the entry for seat 2, which the loop leaves out. With the default the own user
  // sits there, without a readyStatus; tests in which he stands pass user "8" instead. The four
  // others are ready.
  void fillTable(std::string_view own = R"({"kanuid": "7", "uid": 70, "name": "me", "position": 2})") {
    std::string list(own);
    for (int seat = 1; seat <= 5; ++seat) {
      if (seat == 2) continue;
      const std::string id = std::to_string(seat);
      list += std::string(list.empty() ? "" : ", ") + R"({"kanuid": ")" + id + R"(", "uid": )" + id +
              R"(0, "name": "玩家的长名)" + id + R"(", "sex": "M", "readyStatus": 1, "position": )" + id + "}";
    }
    sync(R"({"game_info": [)" + list + "]}");
  }
  // The fields come without their outer braces. The turn afterwards lets the phone take in the
  // news before the test looks.
  void push(int event, const std::string& fields) {
    mode->receivePushEventIMData(event, parseJson("{" + fields + "}"));
    phone.turn();
  }
  // Each stage comes with a full countdown of 30 seconds. A stage of the same round sent again
  // stands for news told twice; a new round needs its own number.
  void stage(SpyStage stage, const std::string& more = "", int round = 1) {
    push(Push::StageChanged, R"("stageType": )" + std::to_string(int(stage)) + R"(, "round": )" +
                                 std::to_string(round) + R"(, "countDown": 30, "stageTime": 30)" +
                                 (more.empty() ? "" : ", " + more));
  }
  // The own user is undercover; everybody may choose everybody.
  static std::string infos(const std::string& own = "", const std::string& third = "") {
    // The two arguments of infos are joined differently: own follows other fields and has to begin
    // with a comma, while third gets its comma here and must not bring one.
    const auto entry = [](const std::string& id, int seat, const std::string& more) {
      return R"({"kanuid": ")" + id + R"(", "seatId": )" + std::to_string(seat) +
             R"(, "canVote": 1, "beVote": 1, "voteStatus": 2, "readyStatus": 1)" + (more.empty() ? "" : ", " + more) +
             "}";
    };
    return R"("seatInfos": [)" + entry("7", 2, R"("roleType": 2, "word": {"badWord": "包子"})" + own) + ", " +
           entry("3", 3, third) + "]";
  }
  // Centre of a head in the window: seats 1 to 3 run down the left side and 4 to 6 down the right,
  // 104 apart. Seat 5 is at 330, 96 + 1 * 104 = 200.
  Point seat(int number) const { return {number < 4 ? 45. : 330., 96. + (number - 1) % 3 * 104}; }

  std::vector<std::string> sent;
};

TEST_F(Undercover, seatsWhoeverTapsAFreeSeat) {
  fillTable(R"({"kanuid": "8", "position": 2})");
  EXPECT_FALSE(phone.shows("立即准备"));
  tap(seat(6));
  EXPECT_EQ(toJson(phone.http.last(Start).params["seatid"]), "6") << "five sit, and there is still room";
  // The table's news, not the request, is what seats him here: user "7" arrives on seat 6 and "8"
  // leaves seat 2, which is free for the next step.
  mode->refreshUserSeatStatus("7", true, 1001, 6, parseJson(R"({"kanuid": "7", "name": "me"})"));
  mode->refreshUserSeatStatus("8", false, 1001, -1, {});
  phone.turn();
  EXPECT_TRUE(phone.shows("立即准备"));
  tap(seat(2));
  // The second tap follows at once and brings the toast instead of a second request.
  tap(seat(2));
  EXPECT_EQ(phone.http.count(Change), 1);
  EXPECT_TRUE(phone.shows("您换座太频繁啦，休息一下再换吧"));

  stage(SpyStage::Speak, R"("currentVoiceSeatId": 1)");
  phone.advance(4);
  tap(seat(2));
  // Still 1: while the game runs, a tap on the free seat 2 asks for no change.
  EXPECT_EQ(phone.http.count(Change), 1);
  // A player who leaves during the game keeps his seat and is marked as away. User "99", reported
  // on another free seat, is not taken in, and "reback" removes the mark.
  mode->refreshUserSeatStatus("7", false, 1001, -1, {});
  mode->refreshUserSeatStatus("99", true, 1001, 2, parseJson(R"({"kanuid": "99"})"));
  phone.turn();
  EXPECT_TRUE(phone.findPicture("spy_away"));
  EXPECT_FALSE(mode->checkInGameGuest("99")) << "nobody new sits down during a game";
  mode->refreshSpecialSeatStatus(parseJson(R"({"kanuid": "7", "op": "reback"})"));
  phone.turn();
  EXPECT_FALSE(phone.findPicture("spy_away"));
  EXPECT_EQ(phone.http.count("v2/wolf/data/clientLog"), 0);
}

TEST_F(Undercover, framesTheHeadsOfThoseWhoHaveOne) {
  // The frame belongs to the user, not to the seat, so it has to go when he leaves.
  fillTable(R"({"kanuid": "8", "position": 2, "headFrame": {"show_pic": "wings"}})");
  EXPECT_EQ(count("wings"), 1);
  mode->refreshUserSeatStatus("8", false, 1001, -1, {});
  phone.turn();
  EXPECT_EQ(count("wings"), 0);
}

TEST_F(Undercover, showsWhatSomebodySaysOnHisHead) {
  fillTable();
  mode->receiveNormalMsg("3", "哈", 1);
  phone.turn();
  // The bubble is found by its text, and its centre may be at most 1 point beside the middle of
  // seat 3.
  EXPECT_NEAR(phone.find("哈")->frameInWindow().center().x, seat(3).x, 1);
  EXPECT_THAT(mode->getAllPositionGiftInfo(), IsEmpty()) << "no gift flies to it";
}

TEST_F(Undercover, movesNobodyBack) {
  fillTable();
  // The second call still names seat 2 as the old seat, though the user is on 6 by then. It must
  // leave him there rather than move or lose him.
  for (int i = 0; i < 2; ++i) mode->changeSeatInfo("7", 2, 6);
  phone.turn();
  EXPECT_NEAR(mode->getGameUserPosition("7", 0).point.y, seat(6).y, 1) << "told once more, after a sync";
  // Seat 5 is taken according to this phone. A move onto it means that its player has left without
  // news, so he gives way.
  mode->changeSeatInfo("7", 6, 5);
  EXPECT_FALSE(mode->checkInGameGuest("5")) << "he had left";
}

TEST_F(Undercover, closesItsSeatsDuringAGame) {
  fillTable(R"({"kanuid": "8", "position": 2})");
  stage(SpyStage::Start);
  tap(seat(6));
  // The tap is answered on the phone, with the toast alone; no request goes out.
  EXPECT_EQ(phone.http.count(Start), 0);
  EXPECT_THAT(phone.toasts, ElementsAre("游戏已开始，您不能上座"));
}

TEST_F(Undercover, letsTheOwnerEmptyAnySeat) {
  merge(R"({"owner": "7"})");
  fillTable();
  // One arrow for each of the five taken seats, the owner's own included.
  EXPECT_EQ(count("arrow_down"), 5);
  const auto leave = [this](int number) {
    // The arrow is at the upper corner that faces the middle of the window: for seat 2 at 72, 173,
    // for seat 4 at 303, 69.
    tap(seat(number) + Point{number < 4 ? 27. : -27., -27});
    phone.tap("离座");
    phone.turn();
  };
  leave(2);
  // The owner leaves his own seat by another request than the one that takes somebody else off
  // his.
  EXPECT_EQ(phone.http.last("v2/wolf/mic/stop").params["reason"].num(), 1);
  leave(4);
  EXPECT_EQ(phone.http.last("v2/wolf/mic/down").params["remoteid"].text(), "4");
  tap(seat(3));
  EXPECT_THAT(take(), ElementsAre(AllOf(HasSubstr("card 3"), HasSubstr("2058"), HasSubstr("leaves"))));
}

TEST_F(Undercover, beginsWhenTheHostSaysSo) {
  fillTable();
  // The four others are ready from the start; the own user's entry says nothing about it, so he is
  // not.
  EXPECT_EQ(count("spy_ready"), 4);
  tap(phone.find("立即准备")->frameInWindow().center());
  EXPECT_EQ(phone.http.last("v2/wolf/game/ready").params["seatid"].num(), 2);
  push(Push::ReadyChanged, R"("seat": 2, "readyStatus": 1)");
  EXPECT_EQ(count("spy_ready"), 5);
  EXPECT_TRUE(phone.shows("取消准备"));
  push(Push::ReadyChanged, R"("seat": 3, "readyStatus": 0)");
  // The 2 is the number of his seat; his id is "7" and his uid 70.
  push(Push::TempHostChanged, R"("tempHostId": 2)");
  EXPECT_TRUE(phone.shows("您已成为本房间房主"));
  phone.tap("我知道了");
  phone.advance(0.5);
  phone.tap("开始游戏");
  // Seat 3 is not ready any more, so the start is refused on the phone. The single request counted
  // at the end shows that this first tap sent none.
  EXPECT_THAT(phone.toasts, ElementsAre("玩家少于4人或未准备，无法开始游戏哦～"));
  push(Push::ReadyChanged, R"("seat": 3, "readyStatus": 1)");
  phone.advance(0.5);
  phone.tap("开始游戏");
  EXPECT_EQ(phone.http.count("v3/wolf/spy/startSpyGame"), 1);
}

// The table's news come before the answers.
TEST_F(Undercover, sendsEachChangeOfMind) {
  fillTable();
  constexpr std::string_view Ready = "v2/wolf/game/ready", Cancel = "v2/wolf/game/cancel";
  // Both answers are held back, so the pushes alone turn the button round. An open request must
  // not swallow the next tap: three taps make two requests to be ready and one to cancel.
  phone.http.hold(Ready);
  phone.http.hold(Cancel);
  for (const bool isReady : {true, false, true}) {
    phone.tap(isReady ? "立即准备" : "取消准备");
    push(Push::ReadyChanged, isReady ? R"("seat": 2, "readyStatus": 1)" : R"("seat": 2, "readyStatus": 0)");
    phone.advance(1);
  }
  EXPECT_EQ(phone.http.count(Ready), 2);
  EXPECT_EQ(phone.http.count(Cancel), 1);
}

TEST_F(Undercover, opensTheMicrophoneWhileTheButtonIsHeld) {
  KXWolfRoomSoundManager sound(room);
  sound.joinChannel({.channelId = "100", .serverType = 1, .uid = 70, .role = HostMediaEngine::Speaker});
  phone.advance(1);
  fillTable();
  // Taken once and used throughout the test, also when the button may be covered or renamed.
  const Point button = phone.find("按住说话")->frameInWindow().center();
  const auto isOpenWhileHeld = [&] {
    bool open = false;
    // Looks at the microphone in the middle of the press: the timer at 0.5 seconds fires while the
    // button is held for 1. It has to be set before the press, since press returns when the button
    // is up again.
    phone.page().after(0.5, phone.page().life(), [&] {
      // News about somebody else's microphone comes during the press and must not close the own
      // one.
      mode->refreshUserMicStatus("3", 1, false);
      open = sound.getRtcMicStatus();
    });
    phone.press(button, 1);
    return open;
  };
  EXPECT_TRUE(isOpenWhileHeld());
  EXPECT_FALSE(sound.getRtcMicStatus());
  // A wish for the microphone from elsewhere opens nothing while the button is up.
  sound.own.wantMicrophone(true);
  EXPECT_FALSE(sound.getRtcMicStatus()) << "only the button counts";

  stage(SpyStage::Speak, R"("currentVoiceSeatId": 3)");
  EXPECT_FALSE(sound.getRtcMicStatus()) << "nor while others speak";
  EXPECT_FALSE(isOpenWhileHeld());
  stage(SpyStage::Speak, R"("currentVoiceSeatId": 2)");
  EXPECT_TRUE(isOpenWhileHeld());
  phone.tap("跳过");
  EXPECT_EQ(phone.http.count("v3/wolf/spy/skipSpeak"), 1);

  // The card of the next round lies above both buttons, and goes by itself.
  const Point skip = phone.find("跳过")->frameInWindow().center();
  stage(SpyStage::VotingResult);
  stage(SpyStage::Speak, R"("currentVoiceSeatId": 2)", 2);
  const auto isCovered = [this] { return phone.shows("从2号玩家开始发言 请描述你的词条"); };
  phone.advance(1);
  ASSERT_TRUE(isCovered());
  // Goes in steps of 0.05 seconds, 5 seconds at most, so that the tap below comes just after the
  // card has gone. It is aimed at the point where the skip button lies, and the count must stay at
  // 1.
  for (int steps = 0; steps < 100 && isCovered(); ++steps) phone.advance(0.05);
  phone.tap(skip);
  EXPECT_EQ(phone.http.count("v3/wolf/spy/skipSpeak"), 1) << "he reached for the card";
  EXPECT_TRUE(isOpenWhileHeld()) << "nobody holds a card";
}

TEST_F(Undercover, goesFromTheWordsToTheVote) {
  fillTable();
  // The word is shown once at first; after 2.5 seconds the card with it has come up too, which
  // makes two.
  stage(SpyStage::Start, infos() + R"(, "currentVoiceSeatId": 3)");
  EXPECT_TRUE(phone.shows("游戏开始"));
  EXPECT_EQ(count("包子"), 1);
  phone.advance(2.5);
  EXPECT_TRUE(phone.shows("3号玩家发言"));
  EXPECT_EQ(count("包子"), 2) << "on a card too";
  phone.advance(3.5);
  // The same stage of the same round must not start the cards again.
  stage(SpyStage::Start, infos() + R"(, "currentVoiceSeatId": 3)");
  EXPECT_FALSE(phone.shows("游戏开始")) << "told twice";

  stage(SpyStage::Speak, R"("currentVoiceSeatId": 3)");
  phone.advance(2);
  EXPECT_TRUE(phone.shows("28S"));
  // 2 + 28.5 seconds is just past the 30 of the countdown: it stands at 0 for a moment and is gone
  // a second later.
  phone.advance(28.5);
  EXPECT_TRUE(phone.shows("0S"));
  phone.advance(1);
  EXPECT_FALSE(phone.shows("0S"));

  // Seats 1, 2, 4 and 5 vote for seat 3. The entries name seats 2 and 3 alone, so seat 3 is the
  // one he can choose.
  stage(SpyStage::Voting, infos("", R"("votes": [1, 2, 4, 5])"));
  EXPECT_TRUE(phone.shows("开始投票"));
  phone.advance(2.5);
  EXPECT_EQ(count("投票中"), 2);
  // The quotes belong to the pattern: without them it would also match 投票中 and 开始投票.
  EXPECT_EQ(count("\"投票\""), 1) << "not for himself, nor for those who can't be chosen";
  // The button lies 45 below the centre of the head. The vote goes out as an event, not as a
  // request, and the button disappears with it.
  phone.tap(seat(3) + Point{0, 45});
  EXPECT_THAT(sent, ElementsAre(R"({"seatId":"3","spyVote":"1"})"));
  EXPECT_EQ(count("\"投票\""), 0);
}

TEST_F(Undercover, showsTheVoteUntilTheNextRound) {
  fillTable();
  stage(SpyStage::VotingResult);
  push(Push::VoteCounted, R"("outOrPkUsers": [{"seatId": 3, "role": "平民", "userInfo": {"sex": "M"}}],
                             "users": [{"seatId": 3, "userInfo": {"sex": "M"}, "votes": [1, 2]}], "waivers": [4])");
  EXPECT_TRUE(phone.shows("3号【平民】出局") && phone.shows("弃权"));
  // A point near the top of the window, outside the card, which has no way to close but its button
  // or the next stage.
  phone.tap({187, 20});
  phone.advance(1);
  EXPECT_TRUE(phone.shows("投票结果")) << "a tap beside it changes nothing";
  stage(SpyStage::Speak, R"("currentVoiceSeatId": 2)", 2);
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("投票结果"));
  EXPECT_TRUE(phone.shows("从2号玩家开始发言"));
  phone.advance(3);
  // The announcement of the new round goes by itself, within 3.5 seconds of the stage.
  EXPECT_FALSE(phone.shows("从2号玩家开始发言"));
}

TEST_F(Undercover, sendsOneGuess) {
  fillTable();
  phone.http.hold(GuessPath);
  stage(SpyStage::GuessWord, infos());
  EXPECT_TRUE(phone.shows("放弃(30s)"));
  // The clock jumps by an hour while one second passes. The countdown has to read 29 and not be
  // over, so it may not depend on the clock.
  phone.host.setUnixTime(phone.host.unixTime() + 3600);  // it has slept, and so has the table
  phone.advance(1);
  ASSERT_TRUE(phone.shows("放弃(29s)"));
  phone.tap("确定");
  EXPECT_THAT(phone.toasts, ElementsAre("输入不能为空!"));
  phone.find<HostEditText>()->text(" 饺子");
  // News repeated while he types must not empty the field.
  stage(SpyStage::GuessWord, infos());
  EXPECT_EQ(phone.find<HostEditText>()->text(), " 饺子") << "the same stage once more";
  phone.tap("确定");
  // 17 seconds have gone and the first request is still unanswered. The field stays open, and the
  // same guess can be sent once more.
  phone.advance(16);
  EXPECT_EQ(phone.find<HostEditText>()->text(), " 饺子") << "nobody has heard it, and there is still time";
  phone.tap("确定");
  // 1 + 16 + 14.5 = 31.5 seconds, past the 30 of the stage. The count of 2 shows that no giving up
  // is sent on top of a guess on its way.
  phone.advance(14.5);
  EXPECT_EQ(phone.http.count(GuessPath), 2) << "its time has run out meanwhile";
  // The word goes out as typed, with its space in front.
  EXPECT_EQ(phone.http.last(GuessPath).params["word"].text(), " 饺子");
  phone.http.answer(GuessPath, parseJson(R"({"errcode": 409, "errmsg": "too late"})"));
  phone.advance(1);
  EXPECT_FALSE(phone.find<HostEditText>());

  // Here the refusal comes at once, with time left: its message is shown, and the field closes as
  // well.
  phone.http.on(GuessPath, parseJson(R"({"errcode": 409, "errmsg": "refused"})"));
  stage(SpyStage::GuessWord, infos());
  phone.find<HostEditText>()->text("饺子");
  phone.tap("确定");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("refused") && !phone.find<HostEditText>());
}

TEST_F(Undercover, aGuessWhoseAnswerIsLostEndsWithTheGame) {
  fillTable();
  phone.http.hold(GuessPath);
  int guesses = 0;
  // Three ways for a game to end while the answer to a guess is outstanding: the result itself, or
  // a later stage when the result was lost.
  for (const SpyStage next : {SpyStage::GameResult, SpyStage::Ready, SpyStage::Start}) {
    SCOPED_TRACE(int(next));
    stage(SpyStage::GuessWord, infos());
    phone.find<HostEditText>()->text("饺子");
    phone.tap("确定");
    if (next == SpyStage::GameResult) {
      push(Push::GameOver, R"("winType": 2, "guessStatus": 2)");
    } else {
      stage(next);  // the news of the end were lost
    }
    // Longer than the countdown of 30, so a timer left over from the guess would show itself as
    // one more request.
    phone.advance(31);
    EXPECT_FALSE(phone.find<HostEditText>());
    EXPECT_EQ(phone.http.count(GuessPath), ++guesses) << "nor does he give up afterwards";
  }
}

TEST_F(Undercover, endsWithTheWordsOfBothSides) {
  // Begins with a comma because it is put behind the fields of the push below.
  const std::string result = R"(, "word": {"goodWord": "饺子", "badWord": "包子"},
      "civilianUsers": [{"seatId": 1, "userInfo": {"sex": "M"}}, {"seatId": 3, "userInfo": {"sex": "F"}}],
      "spyUser": {"seatId": 2, "userInfo": {}})";
  fillTable();
  // The stage brings the line about the winner at once; the card with both words waits for the
  // GameOver push.
  stage(SpyStage::GameResult, infos(R"(, "roleStatus": 2)") + R"(, "winType": 2)");
  EXPECT_TRUE(phone.shows("卧底胜利") && phone.findPicture("spy_out"));
  push(Push::GameOver, R"("winType": 2, "guessStatus": 2)" + result);
  // The outcome of the guess has its turn first, and the words follow when it has gone, within 3.5
  // seconds.
  EXPECT_TRUE(phone.shows("猜词成功"));
  EXPECT_FALSE(phone.shows("平民词"));
  phone.advance(3.5);
  EXPECT_FALSE(phone.shows("猜词成功"));
  EXPECT_TRUE(phone.shows("平民词") && phone.findPicture("spy_undercover_won"));
  phone.advance(8);
  EXPECT_FALSE(phone.shows("平民词"));
  stage(SpyStage::Ready);
  EXPECT_FALSE(phone.findPicture("spy_out")) << "a new game finds everybody alive";
  // Without a guess there is nothing to show before the draw.
  push(Push::GameOver, R"("winType": 0, "guessStatus": 0)");
  EXPECT_TRUE(phone.shows("本轮平局"));
}

TEST_F(Undercover, warnsAPlayerBeforeHeLeavesHisGame) {
  fillTable();
  EXPECT_FALSE(mode->getIsKilling());
  stage(SpyStage::Speak, infos());
  EXPECT_TRUE(mode->getIsKilling());
  // infos makes him undercover, roleType 2. Out of the game he still has the guess before him,
  // while a civilian, roleType 1, has nothing left to lose.
  stage(SpyStage::VotingResult, infos(R"(, "roleStatus": 2)"));
  EXPECT_TRUE(mode->getIsKilling()) << "he may still guess the word";
  stage(SpyStage::VotingResult, R"("seatInfos": [{"kanuid": "7", "seatId": 2, "roleType": 1, "roleStatus": 2}])");
  EXPECT_FALSE(mode->getIsKilling()) << "he was voted out";
  // Brings him back to life, so that the last check depends on the stage alone.
  stage(SpyStage::Speak, infos(R"(, "roleStatus": 1)"), 2);
  stage(SpyStage::GameResult, infos() + R"(, "winType": 2)");
  EXPECT_FALSE(mode->getIsKilling());
}

TEST_F(Undercover, freesSeatsBetweenRoundsWhoseNewsWasLost) {
  fillTable();
  const auto sits = [this](const char* who) { return mode->getInSeatStatus(who).inSeat == 1; };
  constexpr std::string_view Now =
      R"({"game_info": [{"kanuid": "7", "position": 2}, {"kanuid": "4", "position": 4}, {"kanuid": "5", "position": 5}]})";
  stage(SpyStage::Speak);
  phone.http.on(Data, parseJson(R"({"ec": 0, "data": {"stageType": 2, "round": 1}})"));
  // This sync lacks users "1" and "3". As long as the query says that a round runs, they keep
  // their seats.
  sync(Now);
  EXPECT_TRUE(sits("3"));

  // The round has ended meanwhile, and the first have moved before this phone knows it.
  phone.http.hold(Data);
  sync(Now);
  mode->refreshUserSeatStatus("4", false, 1001, -1, {});
  mode->refreshUserSeatStatus("8", true, 1001, 1, parseJson(R"({"kanuid": "8"})"));
  // Between the sync and the answer "4" leaves, "8" sits down on seat 1 and "5" moves to seat 6.
  // When the answer says that no round runs, those missing from the sync are freed, but these
  // later moves must survive it: "7", "8" and "5" remain.
  mode->changeSeatInfo("5", 5, 6);
  phone.http.answer(Data, parseJson(R"({"ec": 0, "data": {"stageType": 0}})"));
  phone.turn();
  EXPECT_FALSE(sits("3") || sits("4"));
  EXPECT_TRUE(sits("8") && sits("5"));
  EXPECT_EQ(mode->getGameInMicUserData().size(), 3u);
  EXPECT_TRUE(phone.shows("立即准备"));
}

TEST_F(Undercover, asksAgainWhichStageRuns) {
  phone.http.fail(Data);
  fillTable();
  phone.advance(1);
  EXPECT_TRUE(phone.shows("立即准备")) << "as far as he knows nobody plays";
  phone.http.on(Data, parseJson(R"({"ec": 0, "data": {"stageType": 2, "round": 1, "currentVoiceSeatId": 3}})"));
  // The query that failed is sent again by itself within these 5 seconds.
  phone.advance(5);
  EXPECT_TRUE(phone.shows("3号玩家发言"));
}

TEST_F(Undercover, believesTheLatestNews) {
  phone.http.hold(Data);
  fillTable();
  stage(SpyStage::Speak, R"("currentVoiceSeatId": 3)");
  // Asked before the push and answered after it, with an earlier stage. The push has to win.
  phone.http.answer(Data, parseJson(R"({"ec": 0, "data": {"stageType": 1, "round": 1}})"));
  phone.turn();
  EXPECT_TRUE(phone.shows("3号玩家发言")) << "the answer is older";
  // Makes the mode query once more; an answer with an error must leave the running game as it is.
  mode->setupGameUserData({.roomInfo = store.getRoomInfo()});
  phone.http.answer(Data, parseJson(R"({"errcode": 500})"));
  phone.turn();
  EXPECT_TRUE(phone.shows("3号玩家发言")) << "a lost answer ends no game";
}

// ---- Whole visits

// The user sits at a table with people, ready to play.
class UndercoverTable : public testing::Test {
 protected:
  UndercoverTable() {
    addGameRoomPages(phone.host);
    phone.open("KXWolfMain.vela", Value::map({{"roomid", "1105"}}));
    phone.advance(3);
    // Sits down on a free seat and gets ready; each test of this fixture starts from there.
    phone.tapPicture("seat_apply");
    phone.advance(1);
    phone.tap("立即准备");
  }
  TestHost phone;
  // Has to stand below phone: members are made in this order, and serve needs the phone.
  const std::shared_ptr<service::GameService> service = service::serve(phone, {.crowd = true});
};

TEST_F(UndercoverTable, arePlayedToTheirEnd) {
  const auto waitFor = [this](std::string_view text) {
    // At most 3000 seconds of the phone's time; a text that never comes fails the test instead of
    // hanging it.
    for (int i = 0; i < 3000 && !phone.shows(text); ++i) phone.advance(1);
    return phone.shows(text);
  };
  for (int game = 0; game < 3; ++game) {
    EXPECT_TRUE(waitFor("你的词条"));
    EXPECT_TRUE(waitFor("请描述你的词条"));
    phone.tap("跳过");
    EXPECT_TRUE(waitFor("请开始投票"));
    phone.advance(1);
    phone.tap("投票");
    EXPECT_TRUE(waitFor("你投给了"));
    EXPECT_TRUE(waitFor("卧底词")) << "on the card with the result";
    EXPECT_TRUE(waitFor("立即准备")) << "for the next game";
    phone.advance(1);
    // Ready again for the next round of the loop; for the first game the constructor has seen to
    // it.
    phone.tap("立即准备");
  }
  EXPECT_THAT(phone.errors, IsEmpty());
}

TEST_F(UndercoverTable, goOnWhileSomebodyIsAway) {
  for (int i = 0; i < 100 && !phone.shows("你的词条"); ++i) phone.advance(1);
  phone.advance(9);
  // Leaves the room in the middle of the game and comes back after 5 seconds: the seat, the word
  // and his turn to speak must still be there.
  phone.back();
  phone.advance(1);
  phone.tap("确定");
  phone.advance(5);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1105"}}));
  phone.advance(3);
  EXPECT_TRUE(phone.shows("第一轮") && phone.shows("你的词条"));
  bool hasHisTurn = false;
  for (int i = 0; i < 200 && !phone.shows("请开始投票"); ++i) {
    phone.advance(1);
    // Remembered step by step, as the request to speak may be gone from the screen by the time the
    // vote starts.
    hasHisTurn = hasHisTurn || phone.shows("请描述你的词条");
  }
  EXPECT_TRUE(hasHisTurn);
  phone.advance(1);
  phone.tap("投票");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("你投给了"));
  EXPECT_FALSE(phone.findPicture("spy_away"));
}

// He is found out, and says nothing until his time is over.
TEST_F(UndercoverTable, endWithoutAGuess) {
  for (int i = 0; i < 6000 && !phone.shows("请你进行猜词"); ++i) {
    phone.advance(1);
    // He is not undercover in every game, nor found out in each, so he plays on until he is asked
    // to guess.
    if (phone.shows("立即准备")) phone.tap("立即准备");
  }
  ASSERT_TRUE(phone.shows("请你进行猜词"));
  bool isRefused = false;
  // One second more than the 30 of the guess. A refusal is looked for after each second, since it
  // may not stay on the screen.
  for (int i = 0; i < 31; ++i) {
    phone.advance(1);
    isRefused = isRefused || phone.shows("猜词已经结束");
  }
  EXPECT_TRUE(phone.shows("猜词失败"));
  EXPECT_FALSE(isRefused) << "his phone gives up by itself, as late as the table";
}

// He chooses Chinese words by the space key, once too often.
TEST_F(UndercoverTable, endWithTheRightGuess) {
  const Value words = service::readData(service::ServiceSettings().data + "/rooms/1105_undercover.json");
  std::string right;
  for (int i = 0; i < 6000 && !phone.shows("请你进行猜词"); ++i) {
    phone.advance(1);
    if (phone.shows("立即准备")) phone.tap("立即准备");
  }
  for (const Value& pair : words["game"]["words"].items()) {
    // The words come from the service's own data. His word on the screen tells which pair is
    // played, and the other word of that pair is the answer.
    if (phone.shows(pair["badWord"].text())) right = pair["goodWord"].text();
  }
  phone.tap("请输入平民词条");
  // The space at the end must not make the right word wrong.
  phone.type(right + " ");
  phone.tap("确定");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("猜词成功"));
}

// A room of one's own changes its game: people come to the new table, and its owner begins.
TEST(UndercoverGames, areChosenInTheSettings) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = true});
  addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1002"}}));
  phone.advance(3);
  phone.tapPicture("set");
  phone.advance(1);
  const double games = phone.find("闲聊")->toWindow().y;
  // Drags the row of games to the left until the undercover game comes into view, nine times at
  // most.
  for (int i = 0; i < 9 && !phone.shows("谁是卧底"); ++i) {
    phone.drag({340, games}, {140, games}, 1);
    phone.advance(1);
  }
  phone.tap("谁是卧底");
  phone.advance(1);
  phone.tap("确定");
  phone.advance(2);
  EXPECT_TRUE(phone.shows("准备阶段"));
  phone.tapPicture("seat_apply");
  // Time for the crowd to sit down and get ready.
  phone.advance(25);
  phone.tap("开始游戏");
  phone.advance(5);
  EXPECT_TRUE(phone.shows("分配词条"));

  // Whom he takes off a seat is away until the next round.
  const auto isAway = [&service] {
    // Asks the service itself, so the test sees the state of the seat at the table as well as the
    // picture on the phone.
    return service->room("1002")->seats().at({1001, 2})["user_status"].num() == service::SeatKept;
  };
  phone.advance(5);
  const Point last = phone.findPicture("arrow_down")->frameInWindow().center();
  // From the arrow found to that of seat 2: mirrored in a window 375 wide and one row up. By the
  // fixture's places, the arrow of seat 6 is at 303, 277, which leads to 72, 173.
  phone.tap({375 - last.x, last.y - 104});
  phone.advance(1);
  phone.tap("离座");
  phone.advance(1);
  EXPECT_TRUE(isAway() && phone.findPicture("spy_away"));
  for (int i = 0; i < 600 && phone.shows("第一轮"); ++i) phone.advance(1);
  EXPECT_TRUE(phone.shows("第二轮"));
  EXPECT_FALSE(isAway());
  EXPECT_THAT(phone.errors, IsEmpty());
}

}  // namespace
}  // namespace kx::room
