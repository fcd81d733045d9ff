/*
 * Checks the board for each stage, the conditions for a start, and the summary of a vote. The data
 * is written as JSON and goes through the same parsing and seat updates that the functions under
 * test rely on. Each test makes its own data, so the order in which they run doesn't matter.
 */
#include "game_room/modes/undercover/SpyBoard.h"

#include <gtest/gtest.h>

#include "game_room/modes/undercover/spyResults.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

using Button = KXSpyControlButtonStyle;

// Writes counts as "3:1", and "-" when the board leaves them as they were.
std::string roles(const SpyBoard& board) {
  return board.roles ? std::to_string(board.roles->civilians) + ":" + std::to_string(board.roles->undercover) : "-";
}

TEST(SpyBoard, tellsEachPlayerWhatHeMayDo) {
  constexpr int None = StageChange::None;
  // In the expected texts "-" means that the field is absent and what was shown stays, while an
  // empty string means that it is set to nothing. The ready cases expect an empty word, for
  // example, because the old one has to go; a later speech expects "-".
  const struct Case {
    std::string name, seats;  // user "7" sits on seat 2 unless the entry says otherwise
    // None is somebody who has just come in. Together with the ready stage it makes boardOf fill
    // in roles and word even when info lacks them.
    int from;
    std::string info, title, text, roles, word;
    int seconds;  // -1: no end of its own
    int button;   // 0: hidden
  } cases[] = {
      {"nobody's game", "", None, "{}", "准备阶段", "待开始", "0:0", "", -1, int(Button::Ready)},
      {"a ready player", R"("readyStatus": 1)", 0, "{}", "准备阶段", "待开始", "0:0", "", -1, int(Button::CancelReady)},
      {"the host of a table that waits", R"("isTempHost": 1)", 0, "{}", "准备阶段", "待开始", "0:0", "", -1,
       int(Button::HostCantStart)},
      {"the words are dealt", "", 0,
       R"({"stageType": 1, "round": 1, "roleInfos": [{"type": 1, "num": 3}, {"type": 2, "num": 1}],
           "seatInfos": [{"seatId": 2, "kanuid": "7", "roleType": 2, "word": {"badWord": "包子"}}]})",
       "第一轮", "分配词条", "3:1", "包子", -1, 0},
      {"the own speech", "", 1, R"({"stageType": 2, "round": 10, "currentVoiceSeatId": 2, "countDown": 30})", "第十轮",
       "请描述你的词条", "-", "-", 30, int(Button::Skip)},
      {"another speech, in a PK", "", 2, R"({"stageType": 4, "round": 11, "currentVoiceSeatId": "3", "countDown": 9})",
       "第11轮", "3号玩家发言", "-", "-", 9, 0},
      {"a speech after a vote that he has missed", "", 2,
       R"({"stageType": 2, "round": 2, "currentVoiceSeatId": 3, "roleInfos": [{"type": 1, "num": 2}, {"type": 2, "num": 1}]})",
       "第二轮", "3号玩家发言", "2:1", "-", -1, 0},
      {"somebody comes late", "", None,
       R"({"stageType": 2, "round": 2, "currentVoiceSeatId": 3, "roleInfos": [{"type": 1, "num": 4}],
           "seatInfos": [{"seatId": 2, "kanuid": "7", "roleType": 1, "word": {"goodWord": "饺子"}}]})",
       "第二轮", "3号玩家发言", "4:0", "饺子", -1, 0},
      {"a vote without him", "", 2, R"({"stageType": 3, "round": 1, "countDown": 5})", "第一轮", "投票进行中", "-", "-",
       5, 0},
      {"his vote", "", 2,
       R"({"stageType": 5, "round": 1, "seatInfos": [{"seatId": 2, "canVote": 1, "voteStatus": 2}]})", "第一轮",
       "请开始投票", "-", "-", -1, 0},
      {"he has voted", "", 3,
       R"({"stageType": 3, "round": 1, "seatInfos": [{"seatId": 2, "canVote": 1, "voteStatus": 1, "voteSeat": 4}]})",
       "第一轮", "你投给了4号", "-", "-", -1, 0},
      {"the votes are counted", "", 3, R"({"stageType": 6, "roleInfos": [{"type": 2, "num": 1}]})", "-", "-", "0:1",
       "-", -1, 0},
      {"somebody comes while they are counted", "", None, R"({"stageType": 6, "round": 1, "countDown": 4})", "第一轮",
       "投票进行中", "0:0", "-", -1, 0},
      {"he may guess", "", 6,
       R"({"stageType": 7, "round": 2, "countDown": 20, "seatInfos": [{"seatId": 2, "roleType": 2}]})", "第二轮",
       "请你进行猜词", "-", "-", 20, 0},
      {"undercover wins", "", 7, R"({"stageType": 8, "winType": 2})", "游戏结束", "卧底胜利", "-", "-", -1, 0},
      {"nobody wins", "", 7, R"({"stageType": 8, "winType": 0})", "-", "-", "-", "-", -1, 0},
  };
  for (const Case& each : cases) {
    SCOPED_TRACE(each.name);
    // A new table for each case, so that no vote or role is carried into the next one.
    KXWolfRoomModeSpyDataPool game("7");
    // The seats text is added inside the braces: "readyStatus": 1 gives a record with kanuid "7",
    // seatId 2 and readyStatus 1.
    game.upSeatUpdate(
        parseJson(R"({"kanuid": "7", "seatId": 2)" + (each.seats.empty() ? "" : ", " + each.seats) + "}"));
    const Value info = parseJson(each.info);
    // Must come before boardOf, which reads votes and the own role from the seats and not from
    // info. Entries without a kanuid apply to whoever sits there, here user "7" on seat 2.
    game.updateSeatInfos(info["seatInfos"]);
    // enteredStage is dereferenced unchecked, so every case needs a stage that it knows; an empty
    // object counts as the ready stage.
    const SpyBoard board = boardOf({each.from, int(*enteredStage(info)), StageChange::Begun, info}, game);
    // An absent field is turned into "-" here, which keeps it apart from an empty one.
    EXPECT_EQ(board.title.value_or("-") + "/" + board.text.value_or("-"), each.title + "/" + each.text);
    EXPECT_EQ(roles(board) + "/" + board.word.value_or("-"), each.roles + "/" + each.word);
    EXPECT_EQ(board.seconds.value_or(-1), each.seconds);
    EXPECT_EQ(board.button ? int(*board.button) : 0, each.button);
  }
  // An unknown stage type gives no stage at all, so there is nothing to build a board from.
  EXPECT_FALSE(enteredStage(parseJson(R"({"stageType": 9})")));
}

// Follows one table from three players to a start. User "7" never sits down, so the results rest
// on the others alone.
TEST(SpyTable, beginsWithFourWhoAreReady) {
  KXWolfRoomModeSpyDataPool game("7");
  const auto sit = [&game](int seat, const char* more) {
    // For seat 1 with a ready state this builds kanuid "u1", seatId 1 and readyStatus 1.
    game.upSeatUpdate(
        parseJson(R"({"kanuid": "u)" + std::to_string(seat) + R"(", "seatId": )" + std::to_string(seat) + more + "}"));
  };
  for (const int seat : {1, 2, 5}) sit(seat, R"(, "readyStatus": 1)");
  // Three are ready, one fewer than Enough, so the table is neither full nor able to start.
  EXPECT_FALSE(game.canStart() || game.checkSeatIsFull(0));
  sit(6, "");
  EXPECT_TRUE(game.checkSeatIsFull(0));
  // The fourth player fills the table, but his record says nothing of being ready, and that still
  // holds up the start.
  EXPECT_FALSE(game.canStart());
  // The entry for seat 6 lacks readyStatus, so updateSeatInfo stores -1, which no longer blocks
  // the start. Nobody sits on seat 3, so its 0 is passed over.
  game.updateSeatInfos(parseJson(R"([{"seatId": 6, "kanuid": "u6"}, {"seatId": 3, "readyStatus": 0}])"));
  EXPECT_TRUE(game.canStart()) << "whose state was never told keeps nobody waiting";
  // Seat 1 belongs to "u1", so the entry of another id is ignored; had it been applied, its 0
  // would have blocked the start.
  game.updateSeatInfos(parseJson(R"([{"seatId": 1, "kanuid": "somebody else", "readyStatus": 0}])"));
  EXPECT_TRUE(game.canStart());
}

// The number of names in outOrPkUsers decides: one is out, two are tied and describe again, three
// are too many and the next round begins. The last number is how many players are shown, which is
// 0 for three tied players although the push names them.
TEST(SpyVote, saysWhatCameOfIt) {
  for (const auto& [push, text, shown] : {
           std::tuple(R"({"outOrPkUsers": [{"seatId": 4, "role": "卧底"}]})", "4号【卧底】出局", 1),
           {R"({"outOrPkUsers": [{"seatId": 2}, {"seatId": 5}]})", "2号 5号  票数相同 请再次进行描述", 2},
           {R"({"outOrPkUsers": [{"seatId": 1}, {"seatId": 2}, {"seatId": 5}]})", "此轮平票人数过多,直接进入下一轮", 0},
           {R"({"waivers": [1, 2]})", "全员弃票直接进入下一轮", 0},
           {"{}", "投票数据为空！", 0},
       }) {
    const VoteResult result = voteResult(parseJson(push));
    EXPECT_EQ(result.text.plain(), text);
    EXPECT_EQ(int(result.players.size()), shown);
  }
}

}  // namespace
}  // namespace kx::room
