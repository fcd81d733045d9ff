/*
 * Turns the server's lists of votes, log entries, deaths, roles and scores into text or values for
 * display. The functions keep no state; only the vote records look into the game's data, to add
 * the players' details to bare seat numbers. Game logs go entry by entry through generateLog(),
 * which first tries the table of deeds and then a switch for the entries with a wording of their
 * own.
 */
#include "game_room/modes/werewolf/KXWolfRoomModeKillUtils.h"

#include <algorithm>
#include <map>

#include "game_room/core/state/RoomInfo.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillDataPool.h"

namespace kx::room {
namespace {

constexpr int MostVotes = 12, MostSeats = 12, CrowdedLine = 6;
constexpr Color Best{255, 82, 81};

std::string seatMark(const Value& seat) { return "【" + std::to_string(asInt(seat)) + "】"; }
std::string campOf(int group) { return group == Wolves ? "狼人" : "好人"; }

// An empty seat still gets an entry, with its number alone, so that its votes aren't lost.
Value seatEntry(const KXWolfRoomModeKillDataPool& game, int seat) {
  const KXWolfRoomModeKillPlayer* player = game.player(seat);
  if (!player) return Value::map({{"seatid", seat}});
  return Value::map({{"seatid", seat},
                     {"kanuid", player->kanuid},
                     {"avatar", player->avatar},
                     {"age", player->age},
                     {"sex", player->sex},
                     {"maskState", player->maskState}});
}

// Those entries that name what somebody did to a seat.
struct Deed {
  int type;
  std::string_view who, before, after, otherwise;
};
// Each row reads as who + before + seat + after, or who + otherwise when the seat is 0. Type 4
// with seat 5 gives "情圣: 救了【5】". The last row has its space in "otherwise", so none stands before
// a seat.
constexpr Deed deeds[] = {
    {1, "狼人: ", "刀了", "", "没有操作"},
    {3, "守卫: ", "守卫了", "", "没有操作"},
    {4, "情圣: ", "救了", "", "没有操作"},
    {5, "猎人: ", "发动技能, 带走", "", "没有操作"},
    {104, "公投信息:", "", "被公投出局", " 无人出局"},
};

std::string witchLog(int potion, int seat) {
  if (potion <= 0 || seat <= 0) return "女巫: 没有操作";
  // Beyond this line the potion is between 1 and Rescue, so what isn't Poison reads as a rescue.
  if (potion > Rescue) return "";
  return std::string("女巫: ") + (potion == Poison ? "毒了" : "救了") + seatMark(seat);
}

std::string deathLog(const Value& seats) {
  std::string dead;
  for (const Value& seat : seats.items()) dead += seatMark(seat);
  return "死亡信息: " + (dead.empty() ? "无人死亡" : dead + " 死亡");
}

std::string generateLog(int type, const Value& params) {
  const int first = asInt(params[0]), second = asInt(params[1]);
  const auto deed = std::ranges::find(deeds, type, &Deed::type);
  if (deed != std::end(deeds)) {
    const std::string what = first > 0 ? std::string(deed->before) + seatMark(first) + std::string(deed->after)
                                       : std::string(deed->otherwise);
    return std::string(deed->who) + what;
  }
  switch (type) {
    case 2: return first > 0 ? "预言家: 验了" + seatMark(first) + campOf(second) : "预言家: 没有操作";
    case 6: return "熊: 熊咆哮了";
    case 7: return "熊: 熊没有咆哮";
    case 8: return witchLog(first, second);
    case 101: return "\n第" + std::to_string(first) + "天白天";
    case 102: return "\n第" + std::to_string(first) + "天晚上";
    case 103: return deathLog(params);
    case 105: return first > 0 ? "警长竞选:" + seatMark(first) + "当选警长" : "";
    case 106: return first > 0 ? "狼人:" + seatMark(first) + (second == 1 ? "狼人自爆成功" : "狼人自爆失败") : "";
    case 200: return first == Wolves ? "\n狼人胜利" : first == GoodMen ? "\n好人胜利" : "\n游戏结束";
    default: return "";
  }
}

}  // namespace

// The map sorts by chosen seat, so seat 0, the abstainers, would come first; it is skipped in the
// loop and added at the end. If seats 1 and 4 vote for 3 and seat 2 for 0, the result is 3 with
// [1, 4], then 0 with [2]. Votes past the twelfth and choices outside 0 to 12 are dropped.
Value convertVoteRecords(const KXWolfRoomModeKillDataPool& game, const Value& votes) {
  std::map<int, Record> voters;  // by the seat that they chose
  for (int i = 0; i < std::min(votes.size(), MostVotes); ++i) {
    Record& list = voters[asInt(votes[i]["vid"])];
    list.add(seatEntry(game, asInt(votes[i]["kid"])));
  }
  Record result = Value::list();
  for (const auto& [seat, record] : voters) {
    if (seat > 0 && seat <= MostSeats)
      result.add(Value::map({{"seatInfo", seatEntry(game, seat)}, {"record", record}}));
  }
  if (voters.contains(0)) result.add(Value::map({{"seatInfo", Value::map({{"seatid", 0}})}, {"record", voters[0]}}));
  return result;
}

std::string convertGameLogs(const Value& logs) {
  std::string text;
  for (int i = 0; i < logs.size(); ++i)
    text += (i ? "\n" : "") + generateLog(asInt(logs[i]["type"]), logs[i]["params"]);
  return text;
}

std::string convertDieSeatIds(const Value& seats) {
  std::string text;
  for (const Value& seat : seats.items()) text += (text.empty() ? "[" : "、[") + std::to_string(asInt(seat)) + "]";
  return text;
}

std::string convertRoleInfo(const Value& roles) {
  // The list's entries count here, not the players: from six entries on, the dots lose their
  // spaces to save width.
  const std::string_view between = roles.size() < CrowdedLine ? " · " : "·";
  std::string text;
  for (const Value& role : roles.items()) {
    if (!text.empty()) text += between;
    text += killRole(roleType(role["role"])).name;
    if (const int count = asInt(role["num"]); count > 1) text += "[" + std::to_string(count) + "]";
  }
  return text;
}

StyledText convertScoreLog(const Value& scores, int bestSeat) {
  constexpr double TextSize = 12;
  StyledText text;
  for (const Value& each : scores.items()) {
    const int seat = asInt(each["seatId"]);
    // A missing best seat reads as 0; without the first check it would match a score whose seat is
    // missing too.
    const bool isBest = bestSeat > 0 && seat == bestSeat;
    text.add("[" + std::to_string(seat) + "]得分: " + std::to_string(asInt(each["score"])) + "分",
             isBest ? Best : white(), TextSize);
    if (isBest) text.add(" ").addPicture("mvp", {28, 12});
    text.add("\n");
  }
  return text;
}

}  // namespace kx::room
