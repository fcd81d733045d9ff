/*
 * Turns one push of the game into what the judge says: chat lines, sound cues and perhaps a toast.
 * judge() makes a Judge for the push, picks the method for its event from a table and hands back
 * the collected Judgement; nothing is shown or played here. Stage changes branch further by phase,
 * and players' actions by the step the game is in. The wording often depends on the reader's own
 * role, taken from the push for stages and from the game's data for actions.
 */
#include "game_room/modes/werewolf/judge.h"

#include <algorithm>
#include <utility>

#include "game_room/core/state/RoomInfo.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillDataPool.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillUtils.h"

namespace kx::room {
namespace {

using enum RoleType;

std::string mark(int seat) { return "[" + std::to_string(seat) + "]"; }

// Lives for a single push and holds references to the push, the game and the name cutter, so it
// must not outlast the call that made it. Methods add to result in the order in which the lines
// are to appear.
class Judge {
 public:
  Judge(const Value& event, const KXWolfRoomModeKillDataPool& running, const CutName& cutName)
      : push(event), game(running), cut(cutName) {}

  void stage();
  void playerActed();
  void wolvesAgreed() { say("狼人杀人投票结果：" + (num("seat") > 0 ? std::to_string(num("seat")) : "无"), wereWolf); }
  void voteCounted();
  void gameLog();
  void sheriffElected();
  void delayCardUsed();
  void tempHostChanged();

  Judgement result;

 private:
  int num(std::string_view key) const { return asInt(push[key]); }
  // The role sets only the background of the line. Whether the reader should get the line at all
  // must be decided before the call.
  void say(StyledText text, RoleType to = None) {
    result.lines.push_back(judgeLine(std::move(text), "#FFFFFF", killRole(to).ground));
  }
  void say(std::string_view text, RoleType to = None) { say(StyledText(text), to); }
  void note(const std::string& text) { result.lines.push_back(chatLine(ChatSystemMessage{.text = text})); }
  void play(std::string_view file, bool isProtected = false) { result.cues.push_back({file, isProtected}); }

  // ---- Stages
  void start();
  void night();
  void skill();
  void loveSaintWakes();
  void hunterWakes();
  void witchWakes();
  void tellVictim();
  void allWake();
  void day();
  void noticeDead();
  void adviseForDay();
  void campaignSpeech();
  void over();

  // ---- What players do
  std::string actor() const { return isSelf() ? "你" : mark(num("operaterSeatId")); }
  bool isSelf() const { return sameId(push["kanuid"], game.self); }
  void exploded();
  void skillUsed();
  void passed() {
    say(actor() + "放弃发言");
    play(cue::SpeakJump);
  }

  const Value& push;
  const KXWolfRoomModeKillDataPool& game;
  const CutName& cut;
  // The fields below are read from push as the object is built, so they must stay declared after
  // it.
  const RoleType role = roleType(push["selfRole"]);
  const bool isFirstDay = num("day") == 1, canAct = num("canReleaseSkill") == 1;
};

// ---- Stages

void Judge::stage() {
  switch (gameStep(push["phaseType"])) {
    case GameStep::StartGame: return start();
    case GameStep::RobRole: return play(cue::RobRole);
    case GameStep::GetRole:
      play(cue::GameStart);
      if (role != None) say("你本局的身份是" + std::string(killRole(role).name));
      return;
    case GameStep::Night: return night();
    case GameStep::Skill: return skill();
    case GameStep::Day: return day();
    case GameStep::NoticeDead: return noticeDead();
    case GameStep::Speak:
      if (num("speakSeatId") > 0) say(mark(num("speakSeatId")) + "开始发言");
      return;
    case GameStep::Note: play(cue::VoteStart); return say("开始处决投票");
    case GameStep::ConfirmCampaign: play(cue::CampaignStart); return say("你是否参与警长竞选？");
    case GameStep::CampaignSpeak: return campaignSpeech();
    case GameStep::CampaignVote: play(cue::VoteStart); return say("开始竞选警长投票");
    // The push isn't asked who loses the badge; the seat comes from the game's data and is 0 when
    // there is no sheriff.
    case GameStep::TransferBadge:
      if (game.sheriffSeat > 0) say(mark(game.sheriffSeat) + "死亡并移交警徽");
      return;
    case GameStep::GameOver: return over();
    default: return;
  }
}

void Judge::start() {
  say("开始游戏");
  const auto* immune = game.player(num("voidFirstDavoRureId"));
  if (immune) note(immune->name + " 当前魅力值最高获得下一局免首刀特权!");
}

void Judge::night() {
  say("天黑啦");
  // The seer and the savior hear their own cue and get no line about the wolves. All other roles,
  // and readers without one, get the wolves' cue and line.
  if (role == seer) return play(cue::NightSeerSkill);
  if (role == savior) return play(cue::NightSaviorSkill);
  play(cue::NightWolfSkill);
  say("狼人请睁眼并杀人");
}

// The stage serves several roles. The first of these on its list says whose it is; without them it is everybody's.
void Judge::skill() {
  // The list's order decides, not the order of the cases: villager, witch, hunter leads to the
  // witch. The bear ends the search without a word.
  for (const Value& each : push["skillRoles"].items()) {
    switch (roleType(each)) {
      case loveSaint: return loveSaintWakes();
      case hunter: return hunterWakes();
      case witch: return witchWakes();
      case bear: return;
      default: break;
    }
  }
  allWake();
}

void Judge::loveSaintWakes() {
  const bool isMe = role == loveSaint;
  say("情圣请睁眼，请选择你要拯救的玩家", isMe ? loveSaint : None);
  // The others read that the stage has come, but the cue and the hint are for this role alone. The
  // hunter's and the witch's cues, by contrast, are played to everybody.
  if (!isMe) return;
  say("注意：选择拯救玩家后，自己会代替其死亡；如果没有可选择的对象，则今晚是平安夜或者你死亡了", loveSaint);
  play(cue::NightLovessaintSkill);
}

void Judge::hunterWakes() {
  const bool isMe = role == hunter;
  say("猎人发动技能", isMe ? hunter : None);
  if (isMe) say("根据大家发言，分析出谁是狼人，如果你死了，你可以开枪杀死一个玩家，请慎重选择带走的对象", hunter);
  play(cue::DayHunterSkill);
}

void Judge::witchWakes() {
  const bool isMe = role == witch;
  say("女巫请睁眼并选择用药", isMe ? witch : None);
  play(cue::NightWitchSkill);
  if (!isMe) return;
  say("注意：女巫只能第一晚自救", witch);
  // A witch who can't act now isn't told about the victim.
  if (canAct) tellVictim();
}

// The first target of either type settles the answer, and seat 0 in it means that nobody was
// killed. If no target has one of these types, the witch is told that without the antidote she
// can't learn the victim. A list of type 1 seat 4 and type 2 seat 5 gives "今晚[5]被杀了".
void Judge::tellVictim() {
  constexpr int Saveable = 2, Lost = 3;
  for (const Value& target : push["targetSeatList"].items()) {
    const int type = asInt(target["type"]), seat = asInt(target["seatId"]);
    if (type != Saveable && type != Lost) continue;
    return say(seat == 0 ? "今晚无人被杀" : "今晚" + mark(seat) + "被杀了，你要救吗?", witch);
  }
  say("注意：没有解药时无法获知今晚谁被杀", witch);
}

void Judge::allWake() {
  constexpr struct {
    RoleType role;
    bool onlyFirstDay, onlyActing;
    std::string_view text;
  } advice[] = {
      {witch, true, false, "女巫可以在夜晚用药毒杀或者救治一名玩家，在没有分析清楚局势前，请谨慎用药"},
      {bear, true, false, "在夜晚如果熊的两侧有狼人，那么熊就会咆哮，白天通过分析带领好人找出狼人"},
      {wereWolf, false, true, "注意：你在夜晚的文字和语音只会发送给狼队友"},
      {wereWolf, false, true, "狼人在夜晚可以杀一个人，和狼队友一起确定击杀目标吧"},
      {seer, false, true, "预言家请睁眼并查验身份"},
      {seer, true, true, "预言家是非常重要的角色，你可以在夜晚查验一个人的身份，快帮大家找出狼人吧"},
      {savior, false, true, "守卫请睁眼并选择守卫的玩家"},
      {savior, false, true, "注意：守卫不能连续两晚守卫同一个玩家"},
      {savior, true, true, "守卫每晚可以守护一个人，选择你认为是好人的玩家进行守护"},
      {villager, true, true, "村民在晚上是不能做任何操作的，静静等待天亮吧"},
      {hunter, true, true, "猎人在夜晚无法做任何操作，静静等待天亮吧"},
  };
  for (const auto& each : advice) {
    // Both flags must be met if set. A seer who can act gets two lines on the first day and only
    // the first of them on the second; a witch gets her line on the first day even when she can't
    // act.
    if (each.role == role && (isFirstDay || !each.onlyFirstDay) && (canAct || !each.onlyActing)) say(each.text, role);
  }
}

void Judge::day() {
  say("天亮啦");
  if (canAct && role == wereWolf) say("注意：你现在的文字和语音会发送给所有玩家", wereWolf);
}

void Judge::noticeDead() {
  const Value dead = push["dieSeatIds"];
  if (dead.empty()) {
    say("昨晚是平安夜");
    play(cue::NightNoKill);
    // With nobody dead the advice follows at once; the checks below need a list of the dead.
    return adviseForDay();
  }
  say("昨晚" + convertDieSeatIds(dead) + "死亡");
  play(cue::DayHasKill);
  const auto seats = dead.items();
  // seatInfos is ordered by seat and counts from 0, so seat 3 is found at index 2.
  const bool rescuerDied = std::ranges::any_of(
      seats, [&](const Value& seat) { return asInt(push["seatInfos"][asInt(seat) - 1]["dieType"]) == Rescuing; });
  // The one who died by rescuing isn't told this line.
  if (rescuerDied && role != loveSaint) say("情圣因救人而死");
  // Somebody without a seat has 0 here, which must not match a seat number missing from the list.
  const bool amDead =
      game.mySeat() > 0 && std::ranges::any_of(seats, [&](const Value& seat) { return asInt(seat) == game.mySeat(); });
  // The dead get this instead of the day's advice, which is for those who still play.
  if (amDead) return say("你已经死了，你可以继续观看直到游戏结束，或者退出房间重新开始一局游戏");
  adviseForDay();
}

void Judge::adviseForDay() {
  if (!isFirstDay) return;
  switch (role) {
    case wereWolf:
      return say(game.variant.isSmall() ? "白天你需要隐藏自己的身份避免被投票出局，杀光所有村民或者神职便获得胜利"
                                        : "白天你需要隐藏自己的身份避免被投票出局，杀光所有的好人便获得胜利",
                 role);
    case seer:
      return say("如果在夜晚查验到狼人，你可以跳出来告诉大家你的身份和查验结果，如果没有查到，你可以选择隐藏你的身份",
                 role);
    case savior: return say("在白天，你可以根据大家的发言，分析出谁是狼人", role);
    case villager: return say("很庆幸你没有被狼人杀死，现在你可以根据大家的发言，找出谁是狼人", role);
    case hunter:
      return say("根据大家发言，分析出谁是狼人，如果你死了，你可以开枪杀死一个玩家，请慎重选择带走的对象", role);
    case witch: return say("听大家在白天的发言，判断谁是狼人，谁是好人，用你的药来带领好人走向胜利吧", role);
    case bear: return say("作为熊，你需要在白天根据大家的发言，分析出谁是狼人", role);
    default: return;
  }
}

void Judge::campaignSpeech() {
  const int speaker = num("speakSeatId");
  if (speaker <= 0) return;
  // The opening line comes only with the first speaker: if the start seat is 4, it appears when 4
  // speaks and not when 5 follows.
  if (speaker == num("speakStartSeatId")) say("开始警长竞选发言");
  say(mark(speaker) + "开始发言");
}

void Judge::over() {
  const int winner = num("winnerGroup");
  if (winner <= 0) return;
  say(std::string("游戏结束，") + (winner == Wolves ? "狼人" : "好人") + "胜利");
  // The cue goes in directly because play() can't set its third flag.
  if (winner <= GoodMen)
    result.cues.push_back({winner == Wolves ? cue::GameEndWolfSuccess : cue::GameEndPersonSuccess, true, true});
}

// ---- What players do

void Judge::playerActed() {
  const int operate = num("operate"), seat = num("seatId");
  // This must come before the switch: in a speech stage the same push would otherwise be reported
  // as passing.
  if (operate == Explode) return exploded();
  switch (game.step) {
    case GameStep::Skill: return skillUsed();
    case GameStep::Speak: return passed();
    case GameStep::Note:
    case GameStep::CampaignVote:
      // A vote is confirmed only to the one who cast it; the others see it when the votes are
      // counted.
      if (isSelf()) say(seat > 0 ? "你投了" + mark(seat) : "你放弃了投票");
      return;
    case GameStep::LastWords: return say(mark(num("operaterSeatId")) + "放弃遗言");
    case GameStep::ConfirmCampaign:
      if (isSelf()) say(seat > 0 ? "你决定参与竞选警长" : "你决定放弃竞选警长");
      return;
    case GameStep::CampaignSpeak:
      if (operate == GiveUp) return passed();
      if (operate == Withdraw) say(actor() + "退出竞选警长");
      return;
    case GameStep::TransferBadge:
      if (operate == GiveUp) return passed();
      // Passing to seat 0 means that the badge goes to nobody, so the line names the one who gave
      // it up.
      if (operate == PassBadge)
        say(seat > 0 ? mark(seat) + "获得警徽" : mark(num("operaterSeatId")) + "放弃移交警徽，警徽流失");
      return;
    default: return;
  }
}

void Judge::exploded() {
  const bool inCampaign = game.step == GameStep::CampaignSpeak, succeeded = num("operateState") == 1;
  // Exploding counts only in an ordinary or a campaign speech; at any other step nothing is said.
  if (!inCampaign && game.step != GameStep::Speak) return;
  const std::string wolf = mark(num("seatId"));
  say(wolf + "狼人自爆了\n" +
      (!succeeded   ? "自爆失败，这就尴尬了"
       : inCampaign ? "自爆成功，警徽流失，直接进入黑夜"
                    : "自爆成功，直接进入黑夜"));
  // In a campaign the line above already says that the badge is lost, so this is for a sheriff who
  // explodes in an ordinary speech.
  if (succeeded && !inCampaign && game.sheriffSeat == num("operaterSeatId")) say(wolf + "撕毁了警徽");
}

// The first switch goes by the role that acted: hunter and bear are announced to everybody, and
// the witch's choice only to a witch. What is left goes by the reader's role, so a villager learns
// nothing of a kill, a check or a guard.
void Judge::skillUsed() {
  const int operate = num("operate"), seat = num("seatId");
  const std::string target = mark(seat);
  switch (roleType(push["operaterRole"])) {
    case hunter:
      if (seat <= 0) return;
      say("猎人发动技能，射杀了" + target, game.myRole == hunter ? hunter : None);
      return play(cue::DayHunterHasKill, true);
    case bear:
      if (operate != BearRoars && operate != BearIsSilent) return;
      say(operate == BearRoars ? "熊咆哮了" : "熊没有咆哮");
      return play(operate == BearRoars ? cue::DayBearSpeak : cue::DayBearNoSpeak, true);
    case witch:
      if (game.myRole != witch) return;
      // Seat 0 means no target, whatever potion the push names, so it is settled before the
      // operation is read.
      if (seat == 0) return say("你今晚放弃了行动", witch);
      if (operate == Poison) say("你选择毒杀了" + target, witch);
      if (operate == Rescue) say("你选择了救" + target, witch);
      return;
    default: break;
  }
  switch (game.myRole) {
    // Wolves see each other's choices: seat 3 picking 5 reads "[3]选择杀[5]" to the others and
    // "你选择杀[5]" to seat 3.
    case wereWolf: return say(actor() + (seat == 0 ? "放弃了杀人" : "选择杀" + target), wereWolf);
    case seer:
      return say(seat == 0 ? "你放弃了查验"
                           : "你查验了" + target + "，他的身份是[" + (num("group") == Wolves ? "狼人]" : "好人]"),
                 seer);
    case savior: return say(seat == 0 ? "你放弃了守卫" : "[你]守卫了" + target, savior);
    default: return;
  }
}

// ---- Results

void Judge::voteCounted() {
  // The record goes in before the verdict, so that people read who voted for whom and then the
  // outcome.
  result.lines.push_back(voteLine(convertVoteRecords(game, push["voteResult"])));
  const int out = num("voteKillId");
  say(out > 0 ? mark(out) + "被公决出局" : "由于无人投票或平票，无人被公决出局");
  if (out > 0) return play(cue::VoteHasKill);
  play(cue::VoteNoKill, true);
}

void Judge::gameLog() {
  result.lines.push_back(logLine(convertGameLogs(push["logs"])));
  result.lines.push_back(scoreLine(convertScoreLog(push["scores"], num("mvp"))));
}

// Votes, if there are any, decide the wording. Without votes the number of candidates does: one
// elected unopposed, none, some, or all. With 9 players, 3 candidates are listed and go on to
// speak, while 9 of 9 lose the badge because nobody is left to vote.
void Judge::sheriffElected() {
  const int sheriff = num("sheriffSeatId");
  const Value candidates = push["campaignSeats"];
  if (!push["voteResult"].empty()) {
    const Value votes = convertVoteRecords(game, push["voteResult"]);
    result.lines.push_back(voteLine(votes));
    // convertVoteRecords() puts all abstainers into one entry with seat 0, so a single entry with
    // that seat means that nobody was chosen.
    const bool nobodyVoted = votes.size() == 1 && asInt(votes[0]["seatInfo"]["seatid"]) == 0;
    say(sheriff > 0 ? mark(sheriff) + "获得警徽" : nobodyVoted ? "无人投票，警徽流失" : "出现平票，警徽流失!");
  } else if (sheriff > 0) {
    say("只有" + mark(sheriff) + "参与警长竞选，自动当选警长");
  } else if (candidates.empty()) {
    say("无人参与警长竞选，警徽流失");
  } else if (candidates.size() < int(game.players().size())) {
    // The campaign isn't over yet, so this returns before the closing cue.
    return say("参与警长竞选玩家: " + convertDieSeatIds(candidates));  // who now speak
  } else {
    say("所有人参与警长竞选，警徽流失");
  }
  play(cue::CampaignEnd, true);
}

void Judge::delayCardUsed() {
  // The toast is for the user of the card, while the chat line names the player to everybody. A
  // player who isn't found or has no name gets no line.
  if (isSelf()) result.toast = "使用延时卡成功";
  const auto* player = game.getItemByKanuId(push["kanuid"].text());
  if (player && !player->name.empty()) say(cut(4, player->name) + "使用了发言延时卡");
}

void Judge::tempHostChanged() {
  // The key must be present: a missing number reads as 0, and 0 announces that the host has taken
  // a seat. While a game runs, the change isn't announced.
  if (game.isRunning() || !push.has("tempHostId")) return;
  const int seat = num("tempHostId");
  if (seat == 0) return note("房间主持人上座，房间临时房主失效");
  if (const auto* host = game.player(seat)) note(cut(6, host->name) + "成为了当前房间的临时房主");
}

}  // namespace

// An event that isn't in the table gives an empty judgement, so callers may pass any event.
Judgement judge(int eventId, const Value& push, const KXWolfRoomModeKillDataPool& game, const CutName& cut) {
  constexpr std::pair<int, void (Judge::*)()> says[] = {
      {StageChanged, &Judge::stage},
      {PlayerActed, &Judge::playerActed},
      {WolvesAgreed, &Judge::wolvesAgreed},
      {VoteCounted, &Judge::voteCounted},
      {GameLog, &Judge::gameLog},
      {SheriffElected, &Judge::sheriffElected},
      {DelayCardUsed, &Judge::delayCardUsed},
      {TempHostChanged, &Judge::tempHostChanged},
  };
  Judge speaker(push, game, cut);
  for (const auto& [event, speak] : says) {
    if (event == eventId) (speaker.*speak)();
  }
  // A member isn't moved out on return by itself; without the move the whole judgement would be
  // copied.
  return std::move(speaker.result);
}

}  // namespace kx::room
