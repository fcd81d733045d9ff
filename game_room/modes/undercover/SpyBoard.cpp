/*
 * Works out what the table shows from a stage change and the seats, without changing either.
 * boardOf deals with the ready stage first, then fills in roles and word, and then picks title,
 * text, seconds and button by stage. Votes, roles and ready states are read from the seats, so
 * these must be updated before the call.
 */
#include "game_room/modes/undercover/SpyBoard.h"

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {
namespace {

// A type that isn't listed counts 0: a list with only one undercover player gives 0 civilians and
// 1 undercover.
SpyBoard::Roles rolesOf(const Value& list) {
  SpyBoard::Roles roles;
  for (const Value& each : list.items()) {
    const int type = asInt(each["type"]);
    if (type == Civilian) roles.civilians = asInt(each["num"]);
    if (type == Undercover) roles.undercover = asInt(each["num"]);
  }
  return roles;
}

std::optional<KXSpyControlButtonStyle> readyButton(const KXWolfRoomModeSpyDataPool& game) {
  using enum KXSpyControlButtonStyle;
  const KXSpyGamePlayer* me = game.own();
  // Somebody without a seat gets no button.
  if (!me) return std::nullopt;
  if (me->leads) return game.canStart() ? HostStart : HostCantStart;
  return me->readyStatus == 1 ? CancelReady : Ready;
}

std::string voteText(const KXSpyGamePlayer* me) {
  if (!me || !me->game.canVote) return "投票进行中";
  // A status of Voted without a seat above 0 doesn't count as a vote, and the text still asks for
  // one.
  const bool hasVoted = me->game.voteStatus == KXSpyGamePlayer::Voted && me->game.voteSeat > 0;
  return hasVoted ? "你投给了" + std::to_string(me->game.voteSeat) + "号" : "请开始投票";
}

}  // namespace

std::optional<std::string> ownWord(const Value& info, const std::string& self) {
  std::optional<std::string> word;
  for (const Value& seat : info["seatInfos"].items()) {
    // With several entries for the user the last one counts.
    if (sameId(seat["kanuid"], self)) word = wordOf(seat["word"], asInt(seat["roleType"]));
  }
  return word;
}

bool isTurnSelfSpeak(const Value& info, const KXWolfRoomModeSpyDataPool& game) {
  return game.own() && game.own()->position == asInt(info["currentVoiceSeatId"]);
}

std::string winnerText(const Value& result) {
  const int winner = asInt(result["winType"]);
  // Any positive value other than CiviliansWon is a win for undercover.
  return winner <= 0 ? "" : winner == CiviliansWon ? "平民胜利" : "卧底胜利";
}

SpyBoard boardOf(const StageChange& change, const KXWolfRoomModeSpyDataPool& game) {
  const SpyStage stage = SpyStage(change.to);
  const Value& info = change.info;
  // Roles and word are set to zero and empty, not left absent, so that those of the last game
  // disappear.
  if (stage == SpyStage::Ready)
    return {.title = "准备阶段", .text = "待开始", .roles = SpyBoard::Roles{}, .word = "", .button = readyButton(game)};

  SpyBoard board;
  // Whoever comes into a running game has heard of neither roles nor word.
  const bool isLate = change.from == StageChange::None || change.from == int(SpyStage::Ready);
  // A latecomer without roleInfos gets 0:0, where anybody else keeps the old counts.
  if (isLate || info.has("roleInfos")) board.roles = rolesOf(info["roleInfos"]);
  if (isLate || stage == SpyStage::Start) board.word = ownWord(info, game.self);

  // Whoever has followed the vote keeps its title and text; a latecomer has none yet and goes on
  // below.
  if (stage == SpyStage::VotingResult && !isLate) return board;
  if (stage == SpyStage::GameResult) {
    // Without a winner the title and text of the stage before remain.
    if (const std::string winner = winnerText(info); !winner.empty()) board.title = "游戏结束", board.text = winner;
    return board;
  }
  board.title = roundTitle(asInt(info["round"]));
  if (stage == SpyStage::Start) {
    board.text = "分配词条";
    return board;
  }
  if (stage == SpyStage::VotingResult) {
    board.text = voteText(game.own());
    return board;
  }
  // Start and VotingResult have returned by now, so their countDown is never shown.
  if (info.has("countDown")) board.seconds = asInt(info["countDown"]);
  const KXSpyGamePlayer* me = game.own();
  if (stage == SpyStage::Voting) {
    board.text = voteText(me);
  } else if (stage == SpyStage::GuessWord) {
    board.text = me && me->game.roleType == Undercover ? "请你进行猜词" : "等待卧底猜词";
  } else if (isTurnSelfSpeak(info, game)) {
    // The remaining stages are speeches, and only the speaker gets the button to skip.
    board.text = "请描述你的词条";
    board.button = KXSpyControlButtonStyle::Skip;
  } else {
    board.text = std::to_string(asInt(info["currentVoiceSeatId"])) + "号玩家发言";
  }
  return board;
}

}  // namespace kx::room
