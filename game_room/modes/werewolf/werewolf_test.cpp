/*
 * Plays the werewolf mode on a simulated phone and checks what the user sees and what is sent.
 * Most tests drive the mode by hand: they fill the table, push stages and acts as the server
 * would, tap, and compare texts, pictures, requests and commands. Many of them hold back or
 * reorder answers, because the news of the room and the requested stage can arrive in either
 * order. The last group runs whole games against a local service instead. Time moves only through
 * the phone, so its short advances matter: they let cards close, requests return and buttons
 * become ready again.
 */
#include <algorithm>

#include "foundation/events/EventBus.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/modes/ModeFixture.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillDefine.h"
#include "game_room/pages.h"
#include "local_service/UnsteadyLine.h"
#include "local_service/attach.h"
#include "local_service/room/Room.h"
#include "platform/views/HostEditText.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// User "7" sits on seat 1 of a full table unless told; user "2" on seat 2 and so on.
class Werewolf : public ModeFixture {
 protected:
  // Each command is recorded as seat, operation and order, with a dash for a missing operation:
  // 3/1/1 is operation 1 on seat 3 as the first command. Nothing answers it; a test pushes the
  // answer itself where it needs one.
  explicit Werewolf(GameType type = GameType::Kill12) : ModeFixture(type), seats(killVariant(type).seats) {
    services.sendEvent = [this](const Value& command) {
      sent.push_back(command["seatId"].text() + "/" + command["operate"].text("-") + "/" + command["order"].text());
    };
  }

  // The own user has the id 7 on seat 1, so whoever sits on seat 7 needs another one. Ids have to
  // stay distinct, as most calls find a player by id.
  static std::string idOn(int seat) { return seat == 1 ? "7" : seat == 7 ? "70" : std::to_string(seat); }
  // The uid is the id with a 0 appended, so user 2 speaks as 20 and the own user as 70; tests
  // about voices rely on it. Starting at seat 2 leaves the first seat free.
  void fillTable(int first = 1) {
    std::string list;
    for (int seat = first; seat <= seats; ++seat) {
      const std::string id = idOn(seat);
      list += std::string(list.empty() ? "" : ", ") + R"({"kanuid": ")" + id + R"(", "uid": )" + id +
              R"(0, "name": "u)" + id + R"(", "sex": "M", "position": )" + std::to_string(seat) + "}";
    }
    sync(R"({"game_info": [)" + list + "]}");
  }
  // The turn afterwards lets the page take in the change; without it a test would look at the old
  // picture.
  void push(int event, const std::string& fields) {
    mode->receivePushEventIMData(event, parseJson("{" + fields + "}"));
    phone.turn();
  }
  // A stage of 20 seconds. Whoever hears of it late sees no card.
  void stage(GameStep step, const std::string& more = "", int left = 10) {
    // Each call takes the next message number, which makes it newer than those before. Tests set
    // the counter themselves to send old, repeated or restarted stages.
    push(StageChanged, R"("msgId": )" + std::to_string(++messages) + R"(, "phaseType": )" + std::to_string(int(step)) +
                           R"(, "phaseTime": 20, "countDown": )" + std::to_string(left) +
                           (more.empty() ? "" : ", " + more));
  }
  // The order counts on over the whole test, independently of the orders that the phone puts into
  // its own commands.
  void acted(int seat, int target, const std::string& more = "") {
    push(PlayerActed, R"("ec": 200, "kanuid": ")" + idOn(seat) + R"(", "order": )" + std::to_string(++orders) +
                          R"(, "operaterSeatId": )" + std::to_string(seat) + R"(, "seatId": )" +
                          std::to_string(target) + (more.empty() ? "" : ", " + more));
  }
  Point seat(int number) const { return mode->getGameUserPosition(idOn(number), 0).point; }
  // Hands over what has been sent since the last call and empties the list, so each expectation
  // covers only its own part of a test.
  std::vector<std::string> takeSent() { return std::exchange(sent, {}); }
  const Value& last(std::string_view path) const { return phone.http.last(path).params; }

  const int seats;
  int messages = 0, orders = 0, played = 0;
  std::vector<std::string> sent;
};
class Werewolf6 : public Werewolf {
 protected:
  Werewolf6() : Werewolf(GameType::Kill6) {}
};

// ---- Before the game

TEST_F(Werewolf6, seatsWhoeverTapsAFreeSeat) {
  sync(R"({"owner": "2", "game_info": [{"kanuid": "3", "name": "u3", "position": 2}]})");
  // The middle of seat 1: with six players its box begins at 10, 71 and measures 78 by 98, which
  // gives 10 + 39 and 71 + 49. Seat 4 lies at the same height in the right column, at 287 + 39 =
  // 326.
  tap({49, 120});
  EXPECT_EQ(last("v2/wolf/mic/start")["flag"].text() + "/" + last("v2/wolf/mic/start")["seatid"].text(), "1001/1");
  // The request alone seats nobody here; the news that the user has sat down is given separately.
  mode->refreshUserSeatStatus("7", true, 1001, 1, parseJson(R"({"kanuid": "7", "name": "me"})"));
  phone.turn();
  EXPECT_TRUE(phone.shows("游戏准备"));
  tap({326, 120});
  const Value& change = last("v2/wolf/mic/change");
  EXPECT_EQ(change["flag"].text() + "/" + change["from"].text() + "/" + change["to"].text(), "1001/1/4");
  // A point to the upper right of the seat's position, where a tap opens the menu for getting up.
  tap(seat(1) + Point{30, -25});
  EXPECT_TRUE(phone.shows("离座"));
  phone.tap("离座");
  EXPECT_EQ(last("v2/wolf/mic/stop")["reason"].num(), 1);
  // The move names seat 1, where user 7 sits. The tap after it has to open the card of 7, so he
  // has not been removed by it.
  mode->changeSeatInfo("3", 1, 5);
  tap(seat(1));
  EXPECT_THAT(take(), ElementsAre(testing::AllOf(testing::HasSubstr("card 7"), testing::HasSubstr("leaves"))));

  phone.tap("游戏准备");
  phone.advance(0.5);
  EXPECT_EQ(last("v2/wolf/game/ready")["seatid"].num(), 1);
  EXPECT_TRUE(phone.findPicture("werewolf_ready"));
  // Getting up is told with a seat of -1, and the mark for being ready has to go with him.
  mode->refreshUserSeatStatus("7", false, 1001, -1, {});
  phone.turn();
  EXPECT_FALSE(phone.findPicture("werewolf_ready"));
}

// Three different events end what the menu was about, and each has to close it. The table is
// filled again in between, so that user 3 is seated when the menu opens.
TEST_F(Werewolf6, takesAMenuAwayWithWhatItWasAbout) {
  merge(R"({"owner": "7"})");
  fillTable();
  const auto open = [this] {
    tap(seat(3) + Point{30, -25});
    EXPECT_TRUE(phone.shows("离座"));
  };
  open();
  mode->refreshUserSeatStatus("3", false, 1001, -1, {});
  phone.turn();
  EXPECT_FALSE(phone.shows("离座")) << "he has got up";
  fillTable();
  open();
  push(PlayersLeft, R"("leaveKanuId": ["3"])");
  phone.advance(0.3);
  EXPECT_FALSE(phone.shows("离座")) << "the server has taken him off";
  fillTable();
  open();
  stage(GameStep::StartGame);
  EXPECT_FALSE(phone.shows("离座")) << "nobody gets up during a game";
}

TEST_F(Werewolf6, startsWhenEverybodyIsReady) {
  merge(R"({"host_info": {"kanuid": "7"}})");
  // Seat 1 goes to a guest, so the own user is the host without playing. He gets the button to
  // start, but none to be ready.
  fillTable(2);
  mode->refreshUserSeatStatus("9", true, 1001, 1, parseJson(R"({"kanuid": "9"})"));
  for (int each = 1; each <= 6; ++each) {
    // Looked at before each message, so it also proves that five who are ready aren't enough.
    EXPECT_TRUE(phone.findPicture("werewolf_wait"));
    push(ReadyChanged, R"("readyStatus": 1, "seat": )" + std::to_string(each));
  }
  EXPECT_EQ(count("已准备"), 6);
  phone.tap("开始游戏");
  EXPECT_EQ(phone.http.count("v2/wolf/game/start"), 1);
  push(TempHostChanged, R"("tempHostId": 2)");
  EXPECT_TRUE(phone.shows("房主"));
}

// The second tap comes after a turn only, within the rest that follows a tap, and the button has
// changed by then. One request in total shows that the rest holds for the new button as well.
TEST_F(Werewolf6, restsAsAWholeAfterATap) {
  fillTable();
  phone.tap("游戏准备");
  phone.turn();
  phone.tapPicture("werewolf_ready");
  EXPECT_EQ(phone.http.count("v2/wolf/game/ready") + phone.http.count("v2/wolf/game/cancel"), 1);
}

TEST_F(Werewolf6, letsWhoeverLeadsBegin) {
  fillTable();
  // The answer takes longer than the news of the new host, so it arrives when the button means
  // something else. It must not put the mark for being ready back.
  phone.http.delay = 0.3;
  phone.tap("游戏准备");
  push(TempHostChanged, R"("tempHostId": 1)");
  phone.advance(0.5);
  EXPECT_TRUE(phone.findPicture("werewolf_wait")) << "though the answer to his tap has come since";
}

TEST_F(Werewolf6, showsWhomTheWolvesCantKill) {
  fillTable();
  // The immune player is named when the game starts and shown in the night. Once the wolves have
  // agreed on somebody, his mark goes.
  stage(GameStep::StartGame, R"("voidFirstDavoRureId": 3)");
  stage(GameStep::Night);
  EXPECT_TRUE(phone.findPicture("werewolf_immune"));
  push(WolvesAgreed, R"("seat": 2)");
  EXPECT_FALSE(phone.findPicture("werewolf_immune"));
}

// A stage doesn't name him, and has come before the answer that does.
TEST_F(Werewolf6, showsWhomTheWolvesCantKillAlsoWhenAStageWasQuicker) {
  // Gives the held request its answer and tells whether the mark for immunity shows afterwards.
  const auto answer = [this](std::string_view stage) {
    phone.http.answer("v2/wolf/game/stageData", Value::map({{"ec", 0}, {"data", parseJson(stage)}}));
    phone.turn();
    return bool(phone.findPicture("werewolf_immune"));
  };
  phone.http.hold("v2/wolf/game/stageData");
  fillTable();
  // This stage has the number 1. An answer numbered 0 is older and must not bring its immune
  // player, while one with the same number adds what the stage left out.
  stage(GameStep::Skill, R"("inNight": 1)");
  EXPECT_FALSE(answer(R"({"msgId": 0, "phaseType": 4, "inNight": 1, "voidFirstDavoRureId": 2})")) << "it is older";
  EXPECT_TRUE(answer(R"({"msgId": 1, "phaseType": 5, "inNight": 1, "voidFirstDavoRureId": 3})"));
}

TEST_F(Werewolf6, takesGiftsFromWhoeverGetsUpDuringAGame) {
  fillTable();
  stage(GameStep::Night);
  mode->showSeatAllMicGiftView("3", {1, 1, "rocket"});
  phone.turn();
  ASSERT_TRUE(phone.findPicture("rocket"));
  mode->refreshUserSeatStatus("3", false, 1001, -1, {});
  // During a game the seat stays his, so clearing the seat can't be what removes the gift; it has
  // to go separately.
  phone.turn();
  EXPECT_FALSE(phone.findPicture("rocket"));
  EXPECT_EQ(mode->getInSeatStatus("3").inSeat, 1) << "the seat is kept";
}

TEST_F(Werewolf6, keepsAPinnedGiftThatTheNewsDoesNotName) {
  fillTable();
  // Adds up what is visible: 1 for the rocket and 2 for the rose. The rose in the second place
  // gives 3, an empty list leaves that, and a bear in the first place replaces only the rocket,
  // which leaves 2.
  const auto pin = [this](std::string_view gifts) {
    mode->refreshSeatStickGiftData(parseJson(R"({"kanuid": "3", "stick_gift": [)" + std::string(gifts) + "]}"));
    phone.turn();
    return bool(phone.findPicture("rocket")) + 2 * bool(phone.findPicture("rose"));
  };
  EXPECT_EQ(pin(R"({"stick": 1, "gift_info": {"img": "rocket"}})"), 1);
  EXPECT_EQ(pin(R"({"stick": 2, "gift_info": {"img": "rose"}})"), 3);
  EXPECT_EQ(pin(""), 3);
  EXPECT_EQ(pin(R"({"stick": 1, "gift_info": {"img": "bear"}})"), 2);
}

// ---- Choices

TEST_F(Werewolf, offersEachRoleItsTargets) {
  fillTable();
  constexpr const char* Targets =
      R"(, "targetSeatList": [{"seatId": 3, "type": 1}, {"seatId": 4, "type": 2}, {"seatId": 5, "type": 3}])";
  // The seats 3, 4 and 5 are offered with the types 1, 2 and 3, and the role decides what these
  // mean. The seer may check each of them, but the witch gets no button for type 3.
  const auto wake = [&](int role, const std::string& more = "") {
    stage(GameStep::Skill, R"("selfRole": )" + std::to_string(role) + more + Targets);
  };
  // Only an explicit 0 takes the choice away; the next stage lacks the field, and the buttons are
  // there.
  wake(3, R"(, "canReleaseSkill": 0)");
  EXPECT_FALSE(phone.shows("查验"));
  wake(3);
  EXPECT_EQ(count("查验"), 3);
  tap(seat(3));
  tap(seat(4));
  phone.tap("放弃");
  phone.advance(0.5);
  tap(seat(4));
  // Until the server confirms a choice it can be changed, also after giving up, which is sent as
  // seat 0. The rising order lets the latest command be told from the earlier ones.
  EXPECT_THAT(takeSent(), ElementsAre("3/-/1", "4/-/2", "0/-/3", "4/-/3"));
  EXPECT_EQ(last("v2/wolf/data/appLog")["buttonid"].text(), "newlangrensha003");
  acted(1, 4, R"("group": 1, "operaterRole": 3)");
  EXPECT_FALSE(phone.shows("查验"));
  EXPECT_TRUE(phone.shows("4号玩家的身份是"));
  phone.advance(3);

  wake(5);
  EXPECT_EQ(count("毒杀") + count("解救"), 2) << "who is lost can't be helped";
  tap(seat(3));
  tap(seat(4));
  // Type 1 becomes operation 1, the poison, and type 2 becomes operation 2, the rescue. The order
  // begins at 1 again in the new stage.
  EXPECT_THAT(takeSent(), ElementsAre("3/1/1", "4/2/2"));
  EXPECT_FALSE(last("v2/wolf/data/appLog").has("buttonid")) << "her potions have no record of their own";
}

TEST_F(Werewolf, letsWolvesChangeTheirMinds) {
  fillTable();
  stage(GameStep::Skill, R"("selfRole": 1, "targetSeatList": [{"seatId": 3}, {"seatId": 4}])");
  // The companion on seat 2 picks seat 4 and the own user seat 3. His own button goes from the
  // seat he chose, and the one on seat 4 stays, since he may still join the other.
  acted(2, 4, R"("operaterRole": 1)");
  acted(1, 3, R"("operaterRole": 1)");
  EXPECT_EQ(count("击杀"), 1) << "on the other one";
  const double lowerVote = phone.find("2")->frameInWindow().y;
  acted(2, 3, R"("operaterRole": 1)");
  EXPECT_LT(phone.find("2")->frameInWindow().y, lowerVote - 50) << "his mark moves up to the other seat";
  // A target of 0 means that he has given up, and that ends his choice.
  acted(1, 0, R"("operaterRole": 1)");
  EXPECT_FALSE(phone.shows("击杀") || phone.shows("放弃"));
}

TEST_F(Werewolf, showsWhomThePackHasChosenToWhoeverComesBack) {
  fillTable();
  // Counts the texts that read 2: the seat's own number, and a second one where that wolf's choice
  // is marked. The stage lists who has chosen a seat, so the mark appears without an act having
  // been received.
  const auto tags = [this] { return std::ranges::count(phone.texts(), "2"); };
  EXPECT_EQ(tags(), 1) << "the number of his seat";
  stage(GameStep::Skill, R"("selfRole": 1, "seatInfos": [{"seatId": 5, "skillReleasers": [2]}])");
  EXPECT_EQ(tags(), 2);
  stage(GameStep::Day);
  EXPECT_EQ(tags(), 1);
}

// Whoever has no connection just then doesn't hear that it begins.
TEST_F(Werewolf, keepsWhatASeerHasLearntUntilTheNextGame) {
  fillTable();
  // The time of the start tells games apart. The same 5 keeps what he has learnt, and a 6 means
  // another game, although no start was heard in between.
  const auto isKnown = [this](GameStep step, int game) {
    stage(step, R"("selfRole": 3, "seatInfos": [{"seatId": 4}], "gameStartTime": )" + std::to_string(game));
    return bool(phone.findPicture("werewolf_role_1"));
  };
  EXPECT_FALSE(isKnown(GameStep::Skill, 5));
  acted(1, 4, R"("group": 1, "operaterRole": 3)");
  // The card with the identity shows the same picture, so it has to be gone before the picture on
  // the seat can be looked for.
  phone.advance(4);
  EXPECT_TRUE(isKnown(GameStep::Day, 5));
  EXPECT_FALSE(isKnown(GameStep::Day, 6));
}

TEST_F(Werewolf, votesOnce) {
  fillTable();
  // A selected seat of -1 means that he hasn't voted yet, unlike the 0 further down. Twelve seats
  // less one dead leave eleven buttons.
  stage(GameStep::Note, R"("seatInfos": [{"seatId": 2, "dieType": 2}], "voteSelectedSeatId": -1)");
  EXPECT_EQ(count("投票"), 11) << "the own seat too, not the dead";
  acted(5, 3);
  EXPECT_EQ(count("投票"), 11) << "others have voted, not this user";
  tap(seat(3));
  // His own vote closes the choice and leaves a ballot on seat 3. The vote of seat 6 that follows
  // must not bring the buttons back.
  acted(1, 3);
  acted(6, 4);
  EXPECT_EQ(count("投票"), 0);
  EXPECT_EQ(count("werewolf_ballot"), 1);
  EXPECT_THAT(takeSent(), ElementsAre("3/-/1"));
  stage(GameStep::Note, R"("voteSelectedSeatId": 0)");
  EXPECT_EQ(count("投票") + count("werewolf_ballot"), 0) << "abstained";
}

TEST_F(Werewolf, electsASheriff) {
  fillTable();
  // Builds a stage with two campaign states: -1 for somebody still to be asked, 1 for a candidate
  // and 0 for somebody who doesn't stand.
  const auto campaign = [](int own, int other) {
    return R"("selfRole": 1, "seatInfos": [{"seatId": 1, "campaignState": )" + std::to_string(own) +
           R"(}, {"seatId": 2, "campaignState": )" + std::to_string(other) + "}]";
  };
  stage(GameStep::ConfirmCampaign, campaign(-1, -1));
  // Another player's consent must not count as the answer of this user.
  acted(2, 2, R"("operate": 8)");
  EXPECT_TRUE(phone.shows("参与")) << "this user is still asked";
  phone.tap("参与");
  acted(1, 1, R"("operate": 8)");
  EXPECT_FALSE(phone.shows("放弃"));

  stage(GameStep::CampaignSpeak, campaign(1, 1) + R"(, "speakSeatId": 1)", 20);
  phone.advance(0.5);
  phone.tap("退水");
  acted(1, 1, R"("operate": 6)");
  EXPECT_TRUE(phone.shows("过麦") && phone.shows("自爆"));
  EXPECT_FALSE(phone.shows("退水"));
  phone.advance(0.3);
  // Exploding asks for confirmation first, so the list checked next holds only the consent and the
  // withdrawal. The command itself follows after the tap on the button of the question.
  phone.tap("自爆");
  phone.advance(0.5);
  EXPECT_THAT(takeSent(), ElementsAre("1/8/1", "1/6/1"));
  phone.tap("确定");
  phone.advance(0.5);
  EXPECT_THAT(takeSent(), ElementsAre("1/5/1"));

  stage(GameStep::CampaignVote, campaign(0, 1));
  EXPECT_EQ(count("投票"), 1 + 1) << "one candidate, and the stage's own line";
  stage(GameStep::TransferBadge, R"("sheriffSeatId": 1, "seatInfos": [{"seatId": 1, "dieType": 2}])");
  // The twelve seats less his own give eleven, and the line for the stage contains the word once
  // more.
  EXPECT_EQ(count("移交"), 11 + 1);
  tap(seat(2));
  phone.tap("放弃");
  EXPECT_THAT(takeSent(), ElementsAre("2/7/1", "0/7/2"));
}

// His speech ends by itself just before he taps, and what is left moves there.
TEST_F(Werewolf, withdrawsNobodyWhoWantsToPassTheMicrophone) {
  fillTable();
  constexpr const char* Candidate = R"("seatInfos": [{"seatId": 1, "campaignState": 1}], "speakSeatId": )";
  stage(GameStep::CampaignSpeak, Candidate + std::string("1"), 20);
  phone.advance(1);
  // Remembers where the button for passing was, to tap the same place after the row has changed.
  // The assertion further down makes sure that the button to withdraw lies there now.
  const Point pass = phone.find("过麦")->frameInWindow().center();
  stage(GameStep::CampaignSpeak, Candidate + std::string("2"), 20);
  ASSERT_TRUE(phone.find("退水")->parent()->frameInWindow().contains(pass));
  // Just after a change the row ignores taps, so nothing is sent. A second later the same tap
  // counts as a withdrawal.
  phone.advance(0.2);
  phone.tap(pass);
  EXPECT_THAT(takeSent(), IsEmpty());
  phone.advance(1);
  phone.tap(pass);
  EXPECT_THAT(takeSent(), ElementsAre("1/6/1"));
}

// ---- Speeches

TEST_F(Werewolf6, passesForWhoeverSaysNothing) {
  // The sound manager has to exist for the list of blocked voices to be followed below.
  KXWolfRoomSoundManager sound(room);
  fillTable();
  constexpr const char* Own =
      R"("speakSeatId": 1, "canSpeakList": ["7"], "phaseDelayInfo": {"canPhaseDelay": 1, "cardNum": 1})";
  stage(GameStep::Speak, Own, 20);
  // A silent speaker passes after a quarter of his time, here 5 of 20 seconds. The two advances
  // end just before and just after that, and the later wait shows that he passes only once.
  phone.advance(4.9);
  EXPECT_THAT(takeSent(), IsEmpty());
  phone.advance(0.2);
  EXPECT_THAT(takeSent(), ElementsAre("0/-/1"));
  phone.advance(10);
  EXPECT_THAT(takeSent(), IsEmpty());

  stage(GameStep::Speak, Own, 20);
  // Speaking once is enough to keep his turn: after this second and the 4.1 below, the quarter is
  // over and nothing has been sent. The card for more time isn't offered yet at first, but is by
  // then.
  phone.press(phone.find("按住说话")->frameInWindow().center(), 1);
  EXPECT_EQ(phone.http.count("v2/wolf/mic/speak"), 1);
  EXPECT_FALSE(phone.shows("延时卡"));
  phone.advance(4.1);
  EXPECT_THAT(takeSent(), IsEmpty());
  phone.tap("延时卡(剩1)");
  EXPECT_EQ(last("v2/wolf/game/delayedCard")["type"].num(), 1);
  // The delay replaces both the length and the rest of the stage. The following 40 seconds stay
  // within the 44 that are left, so the turn must not end.
  push(DelayCardUsed, R"("ec": 200, "seatId": 1, "phaseTime": 50, "countDown": 44)");
  EXPECT_TRUE(phone.shows("44"));
  EXPECT_FALSE(phone.shows("延时卡"));
  phone.advance(40);
  EXPECT_THAT(takeSent(), IsEmpty());

  // Whoever stands in both lists is silenced. The blocked voices come as numbers and as text, and
  // both have to end up in the list.
  push(SpeakersChanged, R"("canSpeakList": ["7"], "cannotSpeakList": ["7"], "voiceBlackList": [20, "30"])");
  EXPECT_FALSE(phone.shows("按住说话"));
  EXPECT_THAT(sound.getLocalBlackList(), ElementsAre(20, 30));
  // The end of a game clears the blocked voices even though this message names one.
  stage(GameStep::GameOver, R"("voiceBlackList": [20])");
  EXPECT_THAT(sound.getLocalBlackList(), IsEmpty());
}

TEST_F(Werewolf6, letsNobodyBeginAnewWhoSpeaksAsTheRoomsRecordComes) {
  fillTable();
  constexpr const char* Own = R"("speakSeatId": 1, "canSpeakList": ["7"])";
  stage(GameStep::Speak, Own, 20);
  // The answer repeats the number and the speaker of the running stage, so it brings nothing new.
  // The user must keep his turn and must not get a second countdown for silence.
  phone.http.on("v2/wolf/game/stageData",
                parseJson(R"({"ec": 0, "data": {"msgId": )" + std::to_string(messages) +
                          R"(, "phaseType": 8, "phaseTime": 20, "countDown": 12, )" + Own + "}}"));
  bool isTalking = false;
  // Runs in the middle of the one-second press below, because the press keeps the test busy until
  // it ends. What is seen then has to be stored for later.
  phone.page().after(0.5, phone.page().life(), [&] {
    mode->setupGameUserData({.roomInfo = store.getRoomInfo(), .messageType = RoomSync::Pushed});
    isTalking = mode->isTalking();
  });
  phone.press(phone.find("按住说话")->frameInWindow().center(), 1);
  EXPECT_TRUE(isTalking);
  EXPECT_FALSE(mode->isTalking());
  phone.advance(10);
  EXPECT_THAT(takeSent(), IsEmpty()) << "he has spoken";
  EXPECT_TRUE(phone.shows("按住说话"));
}

TEST_F(Werewolf, tellsWhoHasWonAlsoWhenTheRoomHasBeenAskedJustThen) {
  fillTable();
  stage(GameStep::LastWords);
  // The answer says that no game runs and has the number that the next stage is going to get. The
  // final stage is therefore not newer than what is known, and its card has to appear
  // nevertheless.
  phone.http.on("v2/wolf/game/stageData",
                parseJson(R"({"ec": 0, "data": {"phaseType": -1, "msgId": )" + std::to_string(messages + 1) + "}}"));
  mode->setupGameUserData({.roomInfo = store.getRoomInfo(), .messageType = RoomSync::Pushed});
  phone.advance(0.1);
  stage(GameStep::GameOver, R"("winnerGroup": 1)", 20);
  EXPECT_TRUE(phone.shows("狼人胜利"));
}

TEST_F(Werewolf, fitsItsChoicesOnTheHeadsOfShortPhones) {
  // The fixture has already opened a room on a taller phone, so that one is closed and the mode
  // begins again on the shorter screen.
  end();
  phone.unfold({375, 667});
  begin(GameType::Kill12, makerOf(GameType::Kill12));
  fillTable();
  stage(GameStep::Note, R"("voteSelectedSeatId": -1)");
  const HostView* choice = phone.find("投票");
  ASSERT_TRUE(choice);
  EXPECT_LT(choice->size().width, choice->parent()->size().width * 0.9) << "the head shows at both sides";
}

TEST_F(Werewolf6, showsTheNightToWhoeverEntersAsTheNextStageBegins) {
  phone.http.hold("v2/wolf/game/stageData");
  fillTable();
  stage(GameStep::Skill, R"("inNight": 1, "cannotSpeakList": ["7"])");
  // The stage has arrived with the number 1 and this answer has 0, so it comes too late. The night
  // has to show all the same.
  phone.http.answer(
      "v2/wolf/game/stageData",
      parseJson(R"({"ec": 0, "data": {"msgId": 0, "phaseType": 4, "phaseTime": 4, "countDown": 1, "inNight": 1}})"));
  phone.turn();
  EXPECT_TRUE(phone.findPicture("moon"));
}

TEST_F(Werewolf6, showsTheNightToWhoeverEntersWithoutAnAnswer) {
  // Without an answer the mode knows nothing of a night before, and the next stage alone has to
  // bring the moon.
  phone.http.fail("v2/wolf/game/stageData");
  fillTable();
  phone.advance(1);
  stage(GameStep::Skill, R"("inNight": 1, "cannotSpeakList": ["7"])");
  EXPECT_TRUE(phone.findPicture("moon"));
}

TEST_F(Werewolf6, asksAgainWhichStageRuns) {
  phone.http.fail("v2/wolf/game/stageData");
  fillTable();
  phone.advance(1);
  phone.http.on("v2/wolf/game/stageData", parseJson(R"({"ec": 0, "data": {"msgId": 9, "phaseType": 8, "phaseTime": 20,
      "countDown": 18, "speakSeatId": 4}})"));
  // A failed request is repeated by itself: nothing else happens in these five seconds, and the
  // speaker from the new answer has to show.
  phone.advance(5);
  EXPECT_TRUE(phone.shows("现在由[4]发言"));
}

TEST_F(Werewolf6, asksNothingMoreWhenADelayIsRefused) {
  phone.http.hold("v2/wolf/game/stageData");
  fillTable();
  const int asked = phone.http.count("v2/wolf/game/stageData");
  // A refused card changes nothing in the stage. A request is still open here as well, so a second
  // one would be visible in the count.
  push(DelayCardUsed, R"("ec": 500, "em": "no card")");
  EXPECT_EQ(phone.http.count("v2/wolf/game/stageData"), asked);
}

TEST_F(Werewolf6, findsTheStageThatItHasMissedAlsoWhenSomebodyUsesACard) {
  fillTable();
  stage(GameStep::Speak, R"("speakSeatId": 3, "cannotSpeakList": ["7"])");
  phone.http.on("v2/wolf/game/stageData", parseJson(R"({"ec": 0, "data": {"msgId": 9, "phaseType": 8,
      "phaseTime": 20, "countDown": 18, "speakSeatId": 4}})"));
  phone.http.delay = 2;
  mode->setupGameUserData({.roomInfo = store.getRoomInfo(), .messageType = RoomSync::Pushed});
  phone.advance(1);
  // The card belongs to seat 4, while the stage known so far has seat 3 speaking. This news comes
  // halfway through the request, and must not make the mode discard the answer that names the new
  // speaker.
  push(DelayCardUsed, R"("ec": 200, "kanuid": "4", "seatId": 4, "phaseTime": 40, "countDown": 38)");
  phone.advance(4);
  EXPECT_TRUE(phone.shows("现在由[4]发言"));
}

TEST_F(Werewolf6, believesTheLatestNews) {
  fillTable();
  phone.http.hold("v2/wolf/game/stageData");
  mode->setupGameUserData({.roomInfo = store.getRoomInfo(), .messageType = RoomSync::Pushed});
  // Arrives while the request is open and takes the number 1, so the answer numbered 0 must not
  // silence the user again.
  stage(GameStep::Speak, R"("speakSeatId": 1, "canSpeakList": ["7"])");
  phone.http.answer("v2/wolf/game/stageData",
                    parseJson(R"({"ec": 0, "data": {"msgId": 0, "phaseType": 8, "cannotSpeakList": ["7"]}})"));
  phone.turn();
  EXPECT_TRUE(phone.shows("按住说话")) << "the answer is older";
}

TEST_F(Werewolf6, wakesNobodyWhenTheRoomsRecordComes) {
  fillTable();
  stage(GameStep::Night, R"("inNight": 1, "cannotSpeakList": ["7"])");
  phone.http.hold("v2/wolf/game/stageData");
  mode->setupGameUserData({.roomInfo = store.getRoomInfo(), .messageType = RoomSync::Pushed});
  // The state of his seat would let him speak, but the night has silenced him and the answer is
  // still to come.
  mode->refreshUserMediaStatus("7");
  phone.turn();
  EXPECT_FALSE(phone.shows("按住说话")) << "the stage says who may speak";
}

TEST_F(Werewolf6, letsWhoeverComesBackSpeakOnlyWhenTheStageIsKnown) {
  constexpr const char* Stage = "v2/wolf/game/stageData";
  // Without a game, or with an answer that reports an error, he may speak again. A stage at night
  // which doesn't name him keeps him silent.
  const struct {
    const char* answer;
    bool maySpeak;
  } cases[] = {
      {R"({"ec": 0, "data": {"msgId": 1, "phaseType": 0}})", true},
      {R"({"ec": 1})", true},
      {R"({"ec": 0, "data": {"msgId": 2, "phaseType": 3, "phaseTime": 20, "countDown": 9, "inNight": 1}})", false}};
  for (const auto& [answer, maySpeak] : cases) {
    phone.http.hold(Stage);
    fillTable();
    mode->refreshUserMediaStatus("7");
    phone.turn();
    EXPECT_FALSE(phone.shows("按住说话")) << "it may be night";
    phone.http.answer(Stage, parseJson(answer));
    phone.turn();
    EXPECT_EQ(phone.shows("按住说话"), maySpeak) << answer;
  }
  // The four combinations of a lost or a late request with a stage that names him or doesn't. The
  // stage decides in each, so only isNamed appears in the expectation.
  for (const auto& [isLost, isNamed] : {std::pair(false, false), {false, true}, {true, false}, {true, true}}) {
    isLost ? phone.http.fail(Stage) : phone.http.hold(Stage);
    fillTable();
    phone.turn();
    mode->refreshUserMediaStatus("7");
    phone.turn();
    EXPECT_FALSE(phone.shows("按住说话")) << "it may be night";
    stage(GameStep::Skill, isNamed ? R"("canSpeakList": ["7"])" : "");
    EXPECT_EQ(phone.shows("按住说话"), isNamed) << "the next stage was quicker than the answer, lost or not";
    // Ends the game, so the next round starts again from a table where nothing is running.
    stage(GameStep::GameOver);
  }
}

TEST_F(Werewolf6, keepsWhoHasJustBeenSilenced) {
  fillTable();
  stage(GameStep::Speak, R"("speakSeatId": 1, "canSpeakList": ["7"])", 20);
  phone.http.hold("v2/wolf/game/stageData");
  mode->setupGameUserData({.roomInfo = store.getRoomInfo(), .messageType = RoomSync::Pushed});
  // Comes after the request and has no number of its own. The answer has the same number as the
  // stage, so numbers alone can't tell that its list of speakers is outdated.
  push(SpeakersChanged, R"("cannotSpeakList": ["7"])");
  phone.http.answer("v2/wolf/game/stageData", parseJson(R"({"ec": 0, "data": {"msgId": 1, "phaseType": 8,
      "countDown": 15, "phaseTime": 20, "canSpeakList": ["7"]}})"));
  phone.turn();
  EXPECT_FALSE(phone.shows("按住说话")) << "the answer is older";
}

TEST_F(Werewolf6, silencesWhoeverLosesHisSeatWhileHeSpeaks) {
  KXWolfRoomSoundManager sound(room);
  sound.joinChannel({.channelId = "100", .uid = 70, .role = HostMediaEngine::Speaker});
  fillTable();
  stage(GameStep::Speak, R"("speakSeatId": 1, "canSpeakList": ["7"])", 20);
  bool spoke = false;
  // Takes his seat away while the button is still held down. The microphone has to be open at that
  // moment, or its being closed at the end would prove nothing.
  phone.page().after(0.5, phone.page().life(), [&] {
    spoke = sound.getRtcMicStatus();
    mode->receivePushEventIMData(PlayersLeft, parseJson(R"({"leaveKanuId": ["7"]})"));
  });
  phone.press(phone.find("按住说话")->frameInWindow().center(), 5);
  EXPECT_TRUE(spoke);
  EXPECT_FALSE(mode->getInSeatStatus("7").inSeat);
  EXPECT_FALSE(sound.getRtcMicStatus());
}

TEST_F(Werewolf6, closesTheOthersMicrophones) {
  fillTable();
  stage(GameStep::Speak, R"("speakSeatId": 1)");
  // Each tap turns the word on the button over, so the second round finds the opposite: 3 closes
  // the microphones and 1 opens them.
  for (const auto& [word, status] : {std::pair("禁麦", 3), {"开麦", 1}}) {
    phone.tap(word);
    phone.advance(0.5);
    EXPECT_EQ(last("v2/wolf/mic/wolfAllControl")["status"].num(), status);
  }
  // After a refusal the word has to stay as it was, since nothing has changed on the server.
  phone.http.on("v2/wolf/mic/wolfAllControl", parseJson(R"({"errcode": 1})"));
  phone.tap("禁麦");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("禁麦"));
}

TEST_F(Werewolf, showsWhoIsHeard) {
  fillTable();
  // Three bars move for each speaker. The voices 20 and 30 belong to the users 2 and 3, so two
  // speakers give six, and muting one leaves three.
  const auto bars = [this] { return count(" 3.5x"); };
  mode->displayVoiceEffect({{20, 0.4}, {30, 0.2}});
  phone.turn();
  EXPECT_EQ(bars(), 6);
  mode->audioDidMute(true, 20);
  phone.turn();
  EXPECT_EQ(bars(), 3) << "the other goes on";
  mode->displayVoiceEffect({});
  phone.turn();
  EXPECT_EQ(bars(), 0);
}

// ---- In step with the server

TEST_F(Werewolf, takesEachStageOnce) {
  fillTable();
  stage(GameStep::Day, R"("day": 2)");
  // The next two stages get the numbers 0 and 1, after a first one with 1. One is old and the
  // other a repetition, so both are ignored and the second day stays.
  messages -= 2;
  stage(GameStep::Day, R"("day": 1)");
  stage(GameStep::Day, R"("day": 3)");
  EXPECT_TRUE(phone.shows("第2天 白天"));
  push(PlayerActed, R"("ec": 500, "em": "手慢了")");
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("手慢了"));

  const int asked = phone.http.count("v2/wolf/game/stageData");
  // With 5 seconds left, the next stage is overdue after 10 more. The mode asks at 15 seconds and
  // not before, as the two advances show.
  stage(GameStep::Night, "", 5);
  phone.http.on("v2/wolf/game/stageData",
                parseJson(R"({"ec": 0, "data": {"msgId": 9, "phaseType": 6, "day": 4, "countDown": 1}})"));
  phone.advance(14.9);
  EXPECT_EQ(phone.http.count("v2/wolf/game/stageData"), asked);
  phone.advance(0.2);
  EXPECT_TRUE(phone.shows("第4天 白天"));
  stage(GameStep::GameOver);
  // The first end of the game was numbered 3, below the 9 of the answer, so a clearly newer one
  // follows. After it the mode has to stop asking, even in a minute of silence.
  messages = 100;
  stage(GameStep::GameOver);
  phone.advance(60);
  EXPECT_EQ(phone.http.count("v2/wolf/game/stageData"), asked + 1);
}

// Such as after its restart, while this phone was not connected.
TEST_F(Werewolf6, followsAServerThatCountsItsStagesAnew) {
  fillTable();
  messages = 40;
  stage(GameStep::Day, R"("day": 3)");
  phone.http.on("v2/wolf/game/stageData",
                parseJson(R"({"ec": 0, "data": {"msgId": 1, "phaseType": 6, "day": 1, "countDown": 9}})"));
  // No stage arrives between this request and its answer. The answer may therefore replace number
  // 41 by number 1, and the stage numbered 2 has to be accepted after it.
  mode->setupGameUserData({.roomInfo = store.getRoomInfo(), .messageType = RoomSync::Pushed});
  phone.advance(1);
  EXPECT_TRUE(phone.shows("第1天 白天"));
  messages = 1;
  stage(GameStep::Day, R"("day": 2)");
  EXPECT_TRUE(phone.shows("第2天 白天"));
}

TEST_F(Werewolf, explainsTheRolesThatOnePlaysWith) {
  fillTable();
  // Only this stage names the roles, so they have to be remembered when the next one lacks them.
  // The hunter isn't among them, and the sheet must leave him out.
  stage(GameStep::Night, R"("roleConfig": [{"role": 1, "num": 3}, {"role": 8, "num": 1}, {"role": 9, "num": 1}])");
  stage(GameStep::Day);
  phone.tap("玩法说明");
  phone.advance(0.5);
  for (const char* const aim : {"带领好人投出狼人", "拯救好人获得胜利"}) EXPECT_TRUE(phone.shows(aim)) << aim;
  EXPECT_FALSE(phone.shows("猎人"));
}

TEST_F(Werewolf, keepsTheSeatsOfThoseWhoLeaveAGame) {
  fillTable();
  stage(GameStep::Day);
  mode->refreshUserSeatStatus("3", false, 1001, -1, {});
  // Somebody else on a seat that is kept for an absent player must not replace him during a game.
  mode->refreshUserSeatStatus("99", true, 1001, 3, parseJson(R"({"kanuid": "99"})"));
  phone.turn();
  EXPECT_TRUE(phone.shows("u3") && phone.findPicture("werewolf_left"));
  mode->refreshUserSeatStatus("3", true, 1001, 3, parseJson(R"({"kanuid": "3"})"));
  phone.turn();
  EXPECT_FALSE(phone.findPicture("werewolf_left"));
  // The server's own list is final and frees the seat even during the game, unlike his getting up
  // above.
  push(PlayersLeft, R"("leaveKanuId": ["3"])");
  phone.advance(0.3);
  EXPECT_FALSE(phone.shows("u3"));

  constexpr std::string_view Alone = R"({"game_info": [{"kanuid": "7", "position": 1}]})";
  // The room's record names only one player. In the game the others keep their seats, and after
  // its end the same record frees them.
  sync(Alone);
  EXPECT_TRUE(phone.shows("u4"));
  stage(GameStep::GameOver);
  sync(Alone);
  EXPECT_FALSE(phone.shows("u4")) << "he has left while this phone was not connected";
}

TEST_F(Werewolf, freesTheSeatsOfAGameWhoseEndWasLost) {
  constexpr const char* Stage = "v2/wolf/game/stageData";
  const auto sits = [this](const char* who) { return mode->getInSeatStatus(who).inSeat == 1; };
  const auto comesBack = [this](std::string_view record) {
    merge(record);
    mode->setupGameUserData({.roomInfo = store.getRoomInfo(), .messageType = RoomSync::Pushed});
  };
  fillTable();
  stage(GameStep::Skill, R"("inNight": 1, "cannotSpeakList": ["7"])");
  // Each user stands for a different case: 2 is missing from the record, 3 got up during the game,
  // and 4 is named but gets up afterwards. User 8 sits down after the record, so he must not be
  // freed with them.
  mode->refreshUserSeatStatus("3", false, 1001, -1, {});
  phone.http.hold(Stage);
  comesBack(R"({"game_info": [{"kanuid": "7", "position": 1, "mic_status": 1}, {"kanuid": "4", "position": 4}]})");
  mode->refreshUserSeatStatus("4", false, 1001, -1, {});
  mode->refreshUserSeatStatus("8", true, 1001, 8, parseJson(R"({"kanuid": "8"})"));
  EXPECT_FALSE(phone.shows("按住说话"));
  // Says that no game runs. Only with this are the kept seats given up and the microphone and the
  // button to be ready offered.
  phone.http.answer(Stage, parseJson(R"({"ec": 0, "data": {"phaseType": -1, "inNight": 0, "msgId": 9}})"));
  phone.turn();
  EXPECT_FALSE(sits("2") || sits("3") || sits("4"));
  EXPECT_TRUE(sits("7") && sits("8"));
  EXPECT_TRUE(phone.shows("按住说话") && phone.shows("游戏准备"));
}

TEST_F(Werewolf, takesTheButtonsFromWhomeverItTakesOffHisSeat) {
  fillTable();
  EXPECT_TRUE(phone.shows("游戏准备") && phone.shows("按住说话"));
  push(PlayersLeft, R"("leaveKanuId": ["7"])");
  // This has to look the same as if he had got up himself, though here only the server has told
  // it.
  phone.advance(0.3);
  EXPECT_FALSE(phone.shows("游戏准备") || phone.shows("按住说话"));
}

TEST_F(Werewolf, seatsWhoeverMovesWhereSomebodyHasLeft) {
  fillTable();
  // User 3 arrives on seat 5 while its player still counts as seated. The newcomer takes the seat
  // and the former player is dropped.
  mode->changeSeatInfo("3", 3, 5);
  phone.turn();
  EXPECT_EQ(mode->getInSeatStatus("5").inSeat, 0) << "nobody has told that he got up";
  EXPECT_EQ(mode->getInSeatStatus("3").inSeat, 1);
  // Names seat 3 as the start, which he has already left. Such a message is outdated and must not
  // drive anybody from seat 6.
  mode->changeSeatInfo("3", 3, 6);
  EXPECT_EQ(mode->getInSeatStatus("6").inSeat, 1) << "old news";
}

TEST_F(Werewolf, saysWhoMayWriteAndHow) {
  fillTable();
  // Joins two answers: the number for sending text, and the word closed when the keyboard may not
  // be shown.
  const auto asks = [this] {
    return std::to_string(mode->getSendTextPermission().second) +
           (mode->getShowKeyBroadPermission().first ? "" : " closed");
  };
  const struct {
    const char* name;
    GameStep step;
    const char* more;
    const char* answer;
  } cases[] = {
      {"by day", GameStep::Day, R"("inNight": 0, "cannotSpeakList": ["7"])", "1"},
      {"asleep", GameStep::Skill, R"("inNight": 1)", "1 closed"},
      {"an active wolf", GameStep::Skill, R"("inNight": 1, "canSpeakList": ["7"])", "1"},
      {"voting", GameStep::Note, R"("inNight": 0)", "1 closed"},
      {"dead", GameStep::Day, R"("inNight": 1, "cannotSpeakList": ["7"], "seatInfos": [{"seatId": 1, "dieType": 2}])",
       "2"},
  };
  for (const auto& each : cases) {
    stage(each.step, each.more);
    EXPECT_EQ(asks(), each.answer) << each.name;
  }
  // To a wolf, the messages of a companion get a coloured border. Another player at the table gets
  // an empty colour, and somebody who isn't seated gets no settings at all.
  stage(GameStep::Night, R"("selfRole": 1, "inNight": 1, "seatInfos": [{"seatId": 2, "role": 1}])");
  EXPECT_EQ(mode->dealChatSpecailConfig("2")["message_bubble_border"].text(), "#ff392c99");
  EXPECT_EQ(mode->dealChatSpecailConfig("3")["message_bubble_border"].text("none"), "");
  EXPECT_TRUE(mode->dealChatSpecailConfig("99").isNone());
  EXPECT_TRUE(mode->getIsKilling());
}

// Such as the one for the room's password.
TEST_F(Werewolf, closesNoOtherFieldThanThatOfTheChat) {
  fillTable();
  stage(GameStep::Skill, R"("selfRole": 1, "inNight": 1)");
  // Puts a field outside the mode into focus. The change from night to day ends the chat of the
  // pack, but it may not take the keyboard from this one.
  phone.window().add<HostEditText>().size(100, 40).showKeyboard();
  phone.advance(0.5);
  stage(GameStep::Day, R"("inNight": 0)");
  phone.advance(0.5);
  EXPECT_TRUE(phone.window().typing());
}

// ---- Cards

TEST_F(Werewolf, showsOneCardAfterTheOther) {
  fillTable();
  // With 15 of 20 seconds left the news is too old for a card, and with the full 20 it gets one.
  stage(GameStep::NoticeDead, R"("dieSeatIds": [2])", 15);
  EXPECT_FALSE(phone.shows("死亡")) << "too late";
  stage(GameStep::NoticeDead, R"("dieSeatIds": [2])", 20);
  EXPECT_TRUE(phone.shows("死亡"));
  // Two more cards wait behind the first. Each goes after 3 seconds, or sooner by a tap outside
  // it, as the next steps show.
  push(SheriffElected, R"("sheriffSeatId": 4)");
  push(VoteCounted, R"("voteKillId": 5)");
  EXPECT_FALSE(phone.shows("当选警长"));
  phone.advance(3);
  EXPECT_TRUE(phone.shows("当选警长"));
  phone.advance(0.5);
  phone.tap({187, 5});
  phone.turn();
  EXPECT_TRUE(phone.shows("出局"));

  // Opens a card that the end of the game has to push aside, since the result may not wait behind
  // it.
  push(SheriffElected, R"("sheriffSeatId": 4)");
  stage(GameStep::GameOver, R"("winnerGroup": 2, "seatInfos": [{"seatId": 1, "role": 1}, {"seatId": 2, "role": 3}])",
        20);
  EXPECT_TRUE(phone.shows("好人胜利"));
  push(SheriffElected, R"("sheriffSeatId": 4)");
  // Unlike the others the result stays until it is tapped away, and the card pushed meanwhile is
  // dropped.
  phone.advance(30);
  EXPECT_TRUE(phone.shows("狼人失败"));
  phone.tap({187, 5});
  phone.turn();
  EXPECT_FALSE(phone.shows("胜利") || phone.shows("当选警长"));
  EXPECT_EQ(count("werewolf_role_"), 2) << "the seats go on telling";
  stage(GameStep::GameOver,
        R"("seatInfos": [{"seatId": 1, "role": 3, "group": 2}, {"seatId": 2, "role": 5, "group": 2}])");
  push(ReadyChanged, R"("readyStatus": 1, "seat": 2)");
  EXPECT_EQ(count("werewolf_role_"), 2) << "and not of camps alone";
}

TEST_F(Werewolf, sellsRoles) {
  fillTable();
  // One offer of each kind: the first two cost a card, the third costs 30 coins, and the last has
  // no terms at all. The start time returns as the game's id in the request.
  constexpr const char* Offers = R"("robbedRole": 0, "gameStartTime": 77, "robRoles":
      [{"role": 1, "boardNum": 2, "cardNum": 1}, {"role": 3, "cardNum": 1}, {"role": 4, "price": 30}, {"role": 12}])";
  stage(GameStep::RobRole, Offers, 10);
  EXPECT_TRUE(phone.shows("x2") && phone.shows("抢身份(30缇币)") && phone.shows("消耗1张身份卡"));
  phone.http.on("v2/wolf/game/identityCard", parseJson(R"({"errcode": 501, "errmsg": "no coins"})"));
  phone.tap("抢身份(30缇币)");
  phone.advance(0.5);
  const Value& request = last("v2/wolf/game/identityCard");
  EXPECT_EQ(request["id"].text() + "/" + request["type"].text() + "/" + request["role"].text() + "/" +
                request["gameid"].text(),
            "3/3/4/77");
  phone.tap("取消");
  // The balance is taken over from the answer and not computed from the price.
  phone.http.on("v2/wolf/game/identityCard", parseJson(R"({"data": {"balance": 70}})"));
  phone.tap("抢身份(30缇币)");
  phone.advance(0.1);
  EXPECT_EQ(phone.host.user.balance, 70);
  // Another player's success leaves the offers open, and only the own one closes them and shows
  // the role.
  push(RoleGrabbed, R"("ec": 200, "kanuid": "2", "role": 4)");
  EXPECT_TRUE(phone.shows("抢身份"));
  push(RoleGrabbed, R"("ec": 200, "kanuid": "7", "role": 4)");
  EXPECT_TRUE(phone.shows("你的身份") && phone.shows("猎人"));
  phone.advance(3);
  stage(GameStep::RobRole, Offers, 6);
  // The clock jumps by an hour while the countdown has 6 seconds left. It has to run on
  // regardless, so the offers are still there after 5.9.
  phone.host.setUnixTime(phone.host.unixTime() + 3600);  // it has slept
  phone.advance(5.9);
  EXPECT_TRUE(phone.shows("抢身份"));
  phone.http.hold("v2/wolf/game/identityCard");
  phone.tap("抢身份(30缇币)");
  // The offers close before the answer has come. A refusal that arrives later therefore needs a
  // message of its own.
  phone.advance(0.2);
  EXPECT_FALSE(phone.findPicture("werewolf_role_3"));
  phone.http.answer("v2/wolf/game/identityCard", parseJson(R"({"errcode": 9, "errmsg": "too late"})"));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("too late")) << "he believes that he has it";
}

// Whoever enters in its last second is told that none is left.
TEST_F(Werewolf, sellsRolesOnlyInTheirStage) {
  fillTable();
  stage(GameStep::RobRole, R"("robbedRole": 0, "robRoles": [{"role": 3, "cardNum": 1}])", 0);
  // The countdown was at 0 from the start, yet the offers stay: the next stage closes them, not
  // the clock.
  phone.advance(2);
  EXPECT_TRUE(phone.shows("消耗1张身份卡"));
  stage(GameStep::GetRole, R"("robbedRole": 0, "selfRole": 3)");
  EXPECT_FALSE(phone.shows("消耗1张身份卡"));
  EXPECT_TRUE(phone.shows("你的身份"));

  phone.advance(4);
  // This card comes first, so the offers have to wait behind it. Their stage is over before it
  // closes, and they must not appear afterwards.
  push(SheriffElected, R"("sheriffSeatId": 4)");
  stage(GameStep::RobRole, R"("robbedRole": 0, "robRoles": [{"role": 3, "cardNum": 1}])", 0);
  stage(GameStep::Night);
  phone.advance(4);
  EXPECT_FALSE(phone.shows("消耗1张身份卡")) << "it waited behind another card";
}

// ---- Voices

TEST_F(Werewolf, letsNobodyInterruptTheJudge) {
  KXWolfRoomSoundManager sound(room);
  sound.joinChannel({.channelId = "100", .serverType = 1, .uid = 70, .role = HostMediaEngine::Speaker});
  phone.advance(1);
  // Tells whether a voice has started since the last call, by comparing the number of starts with
  // the one remembered in played.
  const auto heard = [this] {
    phone.advance(0.2);
    const int times = phone.count("media.playMusic");
    return std::exchange(played, times) != times;
  };
  fillTable();
  // The voice for a vote without a victim is protected, so that of the night waits for its end:
  // one start at once, none right after, and the second two seconds later.
  push(VoteCounted, R"("voteKillId": 0)");
  stage(GameStep::Night);
  EXPECT_TRUE(heard());
  EXPECT_FALSE(heard());
  phone.advance(2);
  EXPECT_TRUE(heard()) << "the night's voice has waited";
}

TEST_F(Werewolf, asksNobodyWhetherToExplodeAfterTheSpeeches) {
  fillTable();
  stage(GameStep::Speak, R"("speakSeatId": 1, "selfRole": 1, "canSpeakList": ["7"])", 20);
  phone.tap("自爆");
  phone.advance(0.5);
  // Another speaker's turn still allows a wolf to explode, so the question stays. The vote ends
  // that, and a confirmation there would come too late.
  stage(GameStep::Speak, R"("speakSeatId": 2)", 20);
  EXPECT_TRUE(phone.shows("你确定要自爆吗")) << "others speak, too";
  stage(GameStep::Note);
  EXPECT_FALSE(phone.shows("你确定要自爆吗"));
}

// ---- Whole games

TEST(WerewolfGames, arePlayedToTheirEnd) {
  const struct {
    const char* id;
    Point seat;
    const char* role;  // the second that is offered
    const char* line;  // the judge says it in this game
  } games[] = {{"1101", {49, 567}, "猎人", "游戏开始"},
               {"1102", {49, 567}, "守卫", "守卫"},
               {"1103", {49, 180}, "情圣", "情圣请"},
               {"1104", {49, 170}, "守卫", "猎人发动技能，射杀了"}};
  for (const auto& [id, seat, role, line] : games) {
    SCOPED_TRACE(id);
    TestHost phone;
    // The draw is fixed, so the service makes the same choice each time and the line about the
    // hunter's shot is sure to be reached.
    constexpr int HunterDies = 2;  // the number of an evening in which he does
    const auto service = service::serve(phone, {.crowd = true, .draw = [] { return HunterDies; }});
    service->room(id)->rules().remove("identity");
    addGameRoomPages(phone.host);
    phone.open("KXWolfMain.vela", Value::map({{"roomid", id}}));
    phone.advance(3);
    EXPECT_TRUE(phone.shows(std::string("· ") + role) || phone.shows(std::string("·") + role))
        << "above the table, which plays with it";
    phone.tap(seat);
    phone.advance(1);
    phone.tap("游戏准备");
    bool said = false;
    // Lets the game run second by second until the text shows, for 2000 seconds at most. On the
    // way it remembers whether the judge's line was visible, as that may be gone again when the
    // wait ends.
    const auto waitFor = [&](std::string_view text) {
      for (int i = 0; i < 2000 && !phone.shows(text); ++i) {
        phone.advance(1);
        said |= phone.shows(line);
      }
      return phone.shows(text);
    };
    EXPECT_TRUE(waitFor("选择你想要的身份"));
    phone.tap({275, 346});
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows("你的身份") && phone.shows(role));
    EXPECT_TRUE(waitFor("发言"));
    // Matches the losing side's line whichever camp wins, since only the words before it differ.
    EXPECT_TRUE(waitFor("人失败")) << "on the card with the result";
    phone.tap({187, 5});
    EXPECT_TRUE(waitFor("游戏准备")) << "for the next game";
    EXPECT_TRUE(said) << line;
    EXPECT_THAT(phone.errors, IsEmpty());
  }
}

// The user has taken a role, and is asked whom he chooses.
struct WerewolfChoice {
  WerewolfChoice(const char* id, const char* role, const char* choice) : id(id), choice(choice) {
    service->room(id)->rules().remove("identity");
    addGameRoomPages(phone.host);
    enter();
    EXPECT_TRUE(service->room(id)->sit("10001", {1001, 0}));
    phone.advance(1);
    phone.tap("游戏准备");
    // Roles are offered at random or late, so it waits for the picture. The button that takes the
    // role lies 107 below the picture's middle.
    for (int i = 0; i < 60 && !phone.findPicture(role); ++i) phone.advance(1);
    phone.tap(phone.findPicture(role)->frameInWindow().center() + Point{0, 107});
    for (int i = 0; i < 300 && !isAsked(); ++i) phone.advance(1);
  }
  void enter() {
    phone.open("KXWolfMain.vela", Value::map({{"roomid", id}}));
    phone.advance(3);
  }
  // Compares whole texts, so a longer line that merely contains the word doesn't count as the
  // choice.
  bool isAsked() const { return std::ranges::count(phone.texts(), choice) > 0; }

  const char *const id, *const choice;
  TestHost phone;
  // The members are made in this order, since the service needs the phone and the line needs both.
  // They go in the reverse order, so the line is gone before what it refers to.
  std::shared_ptr<service::GameService> service = service::serve(phone, {.crowd = true});
  UnsteadyLine line{phone, service};
};

// A link may open the room anew in the same stage.
TEST(WerewolfGames, askNobodyTwice) {
  const struct {
    const char *id, *role, *choice;
  } cases[] = {
      {"1101", "werewolf_role_3", "查验"}, {"1102", "werewolf_role_6", "守护"}, {"1101", "werewolf_role_1", "投票"}};
  for (const auto& [id, role, choice] : cases) {
    SCOPED_TRACE(choice);
    WerewolfChoice visit(id, role, choice);
    // Opening the room anew before the choice has to ask again, and doing so after it must not.
    // The answer can only come from the service, as the page has been built anew.
    visit.enter();
    ASSERT_TRUE(visit.isAsked()) << "he hasn't chosen yet";
    visit.phone.tap(choice);
    visit.phone.advance(1);
    visit.enter();
    EXPECT_FALSE(visit.isAsked());
  }
}

TEST(WerewolfGames, showASeerWhatHisLineHasLost) {
  WerewolfChoice visit("1101", "werewolf_role_3", "查验");
  const auto knows = [&phone = visit.phone] {
    return phone.findPicture("werewolf_good") || phone.findPicture("werewolf_role_1");
  };
  ASSERT_TRUE(visit.isAsked());
  // Delays the news, so the result of the check is still under way when the connection breaks and
  // is lost. Resetting the delay afterwards lets later stages come at once.
  visit.line.newsDelay = 0.5;
  visit.phone.tap("查验");
  visit.line.breakOff();
  visit.line.newsDelay = 0;
  visit.phone.advance(5);
  EXPECT_FALSE(knows());
  // The next stage has to bring what was lost, and the five seconds before show that it really had
  // been.
  visit.phone.advance(15);
  EXPECT_TRUE(knows()) << "with the next stage";
}

// By day all would read it.
TEST(WerewolfGames, keepWhatAWolfWritesToHisPack) {
  WerewolfChoice visit("1101", "werewolf_role_1", "击杀");
  TestHost& phone = visit.phone;
  const auto write = [&phone] {
    phone.tap("说点什么");
    phone.advance(1);
  };
  write();
  phone.type("三号是预言家");
  // Keeps the button's place during the night, so that the tap by day hits the same spot even if
  // the field has been closed.
  const Point send = phone.find("发送")->frameInWindow().center();
  for (int i = 0; i < 60 && !phone.shows("白天"); ++i) phone.advance(1);
  ASSERT_TRUE(phone.shows("白天"));
  phone.tap(send);
  phone.advance(1);
  EXPECT_FALSE(phone.shows("三号是预言家"));
  write();
  // The unsent words must be waiting in the field when he opens it again, and not be thrown away.
  EXPECT_EQ(phone.find<HostEditText>()->text(), "三号是预言家");
}

// In a window people write what they have to say, and the turn of whoever only listens ends after its first quarter.
TEST(WerewolfGames, giveTimeToWriteASpeech) {
  constexpr int Seat = 3;
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = true});
  addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1101"}}));
  phone.advance(3);
  ASSERT_TRUE(service->room("1101")->sit("10001", {1001, Seat}));
  phone.advance(1);
  phone.tap("游戏准备");
  const auto isHisTurn = [&phone] { return phone.shows("现在由[3]发言"); };
  for (int i = 0; i < 1000 && !isHisTurn(); ++i) phone.advance(1);
  ASSERT_TRUE(isHisTurn());
  // He neither speaks nor writes in these seconds, and his turn must not be passed on for that.
  phone.advance(20);
  EXPECT_TRUE(isHisTurn());
}

}  // namespace
}  // namespace kx::room
