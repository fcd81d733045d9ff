/*
 * Checks the parts of the werewolf mode that can be called without a page: the plan of the seats,
 * the buttons of a stage, the covers of dead players, the texts made from records, and the judge.
 * Most expectations compare plain strings, so a case reads as a message and what comes of it.
 * Table supplies a seated game for those that need one, and its hear method turns a Judgement into
 * a flat list of texts.
 */
#include <gmock/gmock.h>

#include <string>
#include <vector>

#include "game_room/core/defs/GameMode.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillBaseMainUI.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillUtils.h"
#include "game_room/modes/werewolf/judge.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Texts = std::vector<std::string>;

// Six players, "user1" on seat 1 and so on; the own user sits on seat 1.
struct Table : KXWolfRoomModeKillDataPool {
  // Seats the players through upSeatUpdate, as news of a seat would. Six are seated whatever the
  // variant, so in larger games the remaining seats stay empty.
  explicit Table(GameType type = GameType::Kill6) : KXWolfRoomModeKillDataPool(killVariant(type), "1") {
    for (int seat = 1; seat <= 6; ++seat) {
      const std::string id = std::to_string(seat);
      upSeatUpdate(Value::map({{"kanuid", id}, {"name", "user" + id}, {"seatId", seat}}));
    }
  }
  // Gives the chat lines first and the voices after them, each in their own order. The toast and
  // the atOnce mark are left out, so a case can't notice a change in those. The default cut takes
  // the first characters of a name.
  Texts hear(
      int event, std::string_view push,
      const CutName& cut = [](int length, std::string_view name) { return firstCharacters(name, length); }) {
    const Judgement said = judge(event, parseJson(push), *this, cut);
    Texts texts;
    // A line has either plain text or styled runs; the runs are joined to plain text, so colours
    // aren't compared.
    for (const ChatLinePtr& line : said.lines) texts.push_back(line->text.empty() ? line->styled.plain() : line->text);
    for (const Cue& cue : said.cues) texts.push_back((cue.isProtected ? "protected " : "") + std::string(cue.file));
    return texts;
  }
};

TEST(WerewolfBoard, givesSeatsTheRoomThereIs) {
  // For six players the free height is split into four equal gaps, one above each of the three
  // seats in a column and one below: (578 - 3 * 98) / 4 = 71, and (246 - 3 * 67) / 4 = 11.25.
  // Where seats shrink, the head keeps its share, as in 54 * 50 / 78.
  const struct {
    GameType type;
    double height, scale;
    Size seat;
    double head, gap;
  } cases[] = {
      {GameType::Kill6, 578, 1, {78, 98}, 60, 71},  {GameType::Kill6, 246, 320. / 375, {53, 67}, 35, 11.25},
      {GameType::Kill10, 600, 1, {78, 77}, 50, 33}, {GameType::Kill10, 400, 1, {54, 54}, 54 * 50. / 78, 20},
      {GameType::Kill12, 578, 1, {78, 77}, 50, 11},
  };
  for (const auto& each : cases) {
    const SeatPlan plan = planSeats(killVariant(each.type), each.height, each.scale);
    EXPECT_EQ(plan.seat, each.seat);
    EXPECT_DOUBLE_EQ(plan.head, each.head);
    EXPECT_DOUBLE_EQ(plan.gap, each.gap);
  }
  const SeatPlan plan = planSeats(killVariant(GameType::Kill6), 578, 1);
  // Seat 3 is the last of the left column: 71 + 2 * (98 + 71) = 409. Seat 4 begins the right one
  // at the top, with the same margin of 10: 375 - 10 - 78 = 287.
  EXPECT_EQ(plan.placeOf(3, 6, 375), (Point{10, 409}));
  EXPECT_EQ(plan.placeOf(4, 6, 375), (Point{287, 71}));
}

TEST(WerewolfButtons, offerWhatTheStateAllows) {
  // Writes each choice as its text, its picture and a space. A button without either therefore
  // leaves a single space, while a row without buttons gives an empty string, and the cases tell
  // the two apart.
  const auto row = [](KillVariant::StepButtons buttons, const StepFacts& facts) {
    std::string words;
    for (const StepChoice& choice : stepChoices(buttons, facts))
      words += std::string(choice.text) + std::string(choice.picture) + " ";
    return words;
  };
  using enum StepState;
  // Only wolves get the button to blow themselves up, and in their last words not even they.
  // Withdrawing disappears for whoever has quit already, which leaves somebody who listens without
  // a button.
  const struct {
    KillVariant::StepButtons buttons;
    StepFacts facts;
    const char* words;
  } cases[] = {
      {KillVariant::Single, {.state = GetReady}, "游戏准备 "},
      {KillVariant::Single, {.state = CancelReady}, "werewolf_ready "},
      {KillVariant::Single, {.state = Start}, "werewolf_wait "},
      {KillVariant::Single, {.state = Start, .canStart = true}, "开始游戏 "},
      {KillVariant::Single, {.state = Badge}, " "},
      {KillVariant::WithMicrophone, {.state = PassMic, .step = GameStep::Speak}, "过麦 禁麦 "},
      {KillVariant::WithMicrophone, {.state = PassMic, .step = GameStep::Speak, .isMuted = true}, "过麦 开麦 "},
      {KillVariant::WithMicrophone, {.state = PassMic, .step = GameStep::LastWords}, "过麦 "},
      {KillVariant::WithCampaign, {.state = PassMic, .step = GameStep::Speak, .isWolf = true}, "自爆 过麦 "},
      {KillVariant::WithCampaign, {.state = PassMic, .step = GameStep::LastWords, .isWolf = true}, "过麦 "},
      {KillVariant::WithCampaign, {.state = StepState::Explode}, "自爆 "},
      {KillVariant::WithCampaign, {.state = AnswerCampaign}, "参与 放弃 "},
      {KillVariant::WithCampaign, {.state = OwnCampaignSpeech, .isWolf = true}, "自爆 过麦 退水 "},
      {KillVariant::WithCampaign, {.state = OwnCampaignSpeech, .hasQuit = true}, "过麦 "},
      {KillVariant::WithCampaign, {.state = OtherCampaignSpeech}, "退水 "},
      {KillVariant::WithCampaign, {.state = OtherCampaignSpeech, .hasQuit = true}, ""},
      {KillVariant::WithCampaign, {.state = BadgeSpeech}, "过麦 放弃 "},
      {KillVariant::WithCampaign, {.state = Badge}, "放弃 "},
  };
  for (const auto& each : cases) EXPECT_EQ(row(each.buttons, each.facts), each.words);
}

TEST(WerewolfBoard, offersADelayInTheLaterPartOfASpeech) {
  // The server sends the permission as a number or as text, and both have to count. Without a
  // number of cards the button names a price in coins.
  const Value cards = parseJson(R"({"canPhaseDelay": 1, "cardNum": 2})"),
              coins = parseJson(R"({"canPhaseDelay": "1"})");
  // Of 60 seconds, 46 left are few enough for the offer and 47 are not.
  EXPECT_EQ(delayCardText(cards, 60, 46), "延时卡(剩2)");
  EXPECT_EQ(delayCardText(cards, 60, 47), "");
  EXPECT_EQ(delayCardText(coins, 60, 10), "延时卡(9缇币)");
  EXPECT_EQ(delayCardText(Value::map(), 60, 10), "");
}

TEST(WerewolfBoard, tellsHowSomebodyDiedOnlyToThoseWhoMayKnow) {
  // Puts the death on seat 2 while the own user sits on seat 1, so the result is what a bystander
  // with the given role sees.
  const auto cover = [](GameType type, RoleType own, int death, int status = Online) {
    Table table(type);
    table.myRole = own;
    table.player(2)->game.dieType = death;
    table.player(2)->user_status = status;
    return coverOf(*table.player(2), table);
  };
  using enum GameType;
  // In the advanced game a villager sees only that somebody is dead, while the witch recognizes
  // her poison. The simple game shows the cause to a villager as well. Being shot stays hidden
  // even from the witch, but a vote is public.
  EXPECT_EQ(cover(Kill6Advanced, RoleType::villager, Poisoned), "werewolf_dead");
  EXPECT_EQ(cover(Kill6Advanced, RoleType::witch, Poisoned), "werewolf_poisoned");
  EXPECT_EQ(cover(Kill6, RoleType::villager, Poisoned), "werewolf_poisoned");
  EXPECT_EQ(cover(Kill6, RoleType::villager, KilledByWolves), "werewolf_torn");
  EXPECT_EQ(cover(Kill6, RoleType::villager, Shot), "werewolf_shot");
  EXPECT_EQ(cover(Kill12, RoleType::witch, Shot), "werewolf_dead");
  EXPECT_EQ(cover(Kill12, RoleType::villager, VotedOut), "werewolf_voted_out");
  // Somebody who is alive but away gets a cover of his own, and one who is present gets none.
  EXPECT_EQ(cover(Kill12, RoleType::villager, 0, Away), "werewolf_left");
  EXPECT_EQ(cover(Kill12, RoleType::villager, 0), "");
}

// ---- Records

TEST(WerewolfRecords, keepTheNumberOfASeatWhosePlayerHasLeft) {
  Table table;
  table.underSeatByKanuId("3");
  const Value votes = convertVoteRecords(table, parseJson(R"([{"vid": 3, "kid": 3}])"));
  // The same seat is both target and voter, so 3 + 3 shows that both numbers survive although the
  // pool has no player there.
  EXPECT_EQ(votes[0]["seatInfo"]["seatid"].num() + votes[0]["record"][0]["seatid"].num(), 6);
  EXPECT_THAT(table.hear(SheriffElected, R"({"voteResult": [{"vid": 3, "kid": 1}]})"),
              testing::Contains("出现平票，警徽流失!"));
}

TEST(WerewolfRecords, readAsSentences) {
  const Table table;
  // Seat numbers come as numbers or as text, and an entry without vid is a vote for nobody.
  Record votes = parseJson(R"([{"vid": 1, "kid": 3}, {"kid": "2"}, {"vid": "1", "kid": 5}])");
  const Value result = convertVoteRecords(table, votes);
  ASSERT_EQ(result.size(), 2);
  // Votes are grouped by their target: seats 3 and 5 both chose 1, though another vote stands
  // between them.
  EXPECT_EQ(result[0]["seatInfo"]["kanuid"].text() + "<" + result[0]["record"][0]["kanuid"].text() +
                result[0]["record"][1]["kanuid"].text(),
            "1<35");
  EXPECT_EQ(result[1]["seatInfo"]["seatid"].num(), 0);
  // Fifteen votes now, of which the first twelve count: three from above and nine of the new ones.
  // The group for seat 6 stands at index 1, so the vote for nobody has moved behind it.
  for (int i = 0; i < 12; ++i) votes.add(Value::map({{"vid", 6}, {"kid", 6}}));
  EXPECT_EQ(convertVoteRecords(table, votes)[1]["record"].size(), 9) << "twelve are read";

  // Each type of entry has its own sentence. A missing list or a seat of 0 reads as nobody, and of
  // the two entries of type 8 only one yields a line.
  EXPECT_EQ(convertGameLogs(
                parseJson(R"([{"type": 102, "params": [1]}, {"type": 1, "params": [2]}, {"type": 2, "params": [3, 1]},
      {"type": 8, "params": [1, 4]}, {"type": 8, "params": [3, 4]}, {"type": 103, "params": [2, 4]}, {"type": 103}, {"type": 104, "params": [0]},
      {"type": 104, "params": ["5"]}, {"type": 105, "params": [0]}, {"type": 106, "params": [6, 2]}, {"type": 200, "params": [2]}])")),
            "\n第1天晚上\n狼人: 刀了【2】\n预言家: 验了【3】狼人\n女巫: 毒了【4】\n\n死亡信息: 【2】【4】 "
            "死亡\n死亡信息: 无人死亡\n公投信息: 无人出局\n"
            "公投信息:【5】被公投出局\n\n狼人:【6】狼人自爆失败\n\n好人胜利");
  EXPECT_EQ(convertDieSeatIds(parseJson("[1, 4]")), "[1]、[4]");
  Record roles = parseJson(R"([{"role": 1, "num": 2}, {"role": 3, "num": 1}, {"role": 4}, {"role": 2, "num": 2}])");
  EXPECT_EQ(convertRoleInfo(roles), "狼人[2] · 预言家 · 猎人 · 村民[2]");
  // With six entries the dots lose the spaces around them, which four entries still have. A count
  // is written only above one.
  roles.add(roles[1]).add(roles[2]);
  EXPECT_EQ(convertRoleInfo(roles), "狼人[2]·预言家·猎人·村民[2]·预言家·猎人");
  EXPECT_EQ(convertScoreLog(parseJson(R"([{"seatId": 1, "score": 3}, {"seatId": 4, "score": 9}])"), 4).runs().size(),
            6u);
}

// ---- The judge

TEST(WerewolfJudge, opensEachStage) {
  Table table;
  // The judge can't change the game it is given, so one table serves these cases. The own user
  // sits on seat 1, which is why a death there adds the line for the dead.
  const struct {
    const char* message;
    Texts says;
  } cases[] = {
      {R"({"phaseType": 1, "voidFirstDavoRureId": 2})", {"开始游戏", "user2 当前魅力值最高获得下一局免首刀特权!"}},
      {R"({"phaseType": 3, "selfRole": 4})", {"你本局的身份是猎人", "kx_game_start.mp3"}},
      {R"({"phaseType": 4, "selfRole": 3})", {"天黑啦", "kx_night_seer_skill.mp3"}},
      {R"({"phaseType": 4})", {"天黑啦", "狼人请睁眼并杀人", "kx_night_wolf_skill.mp3"}},
      {R"({"phaseType": 5, "selfRole": 2, "day": 1})", {}},
      {R"({"phaseType": 5, "selfRole": 2, "day": 1, "canReleaseSkill": 1})",
       {"村民在晚上是不能做任何操作的，静静等待天亮吧"}},
      {R"({"phaseType": 5, "selfRole": 5, "canReleaseSkill": 1, "skillRoles": [1, 5, 4], "targetSeatList": [{"type": 1, "seatId": 3}, {"type": 2, "seatId": 4}]})",
       {"女巫请睁眼并选择用药", "注意：女巫只能第一晚自救", "今晚[4]被杀了，你要救吗?", "kx_night_witch_skill_v2.mp3"}},
      {R"({"phaseType": 5, "selfRole": 1, "skillRoles": [9]})", {"情圣请睁眼，请选择你要拯救的玩家"}},
      {R"({"phaseType": 7, "day": 2})", {"昨晚是平安夜", "kx_night_no_kill.mp3"}},
      {R"({"phaseType": 7, "dieSeatIds": [1, 3], "seatInfos": [{}, {}, {"dieType": 1}]})",
       {"昨晚[1]、[3]死亡", "情圣因救人而死", "你已经死了，你可以继续观看直到游戏结束，或者退出房间重新开始一局游戏",
        "kx_day_has_kill.mp3"}},
      {R"({"phaseType": 12, "speakSeatId": 2, "speakStartSeatId": 2})", {"开始警长竞选发言", "[2]开始发言"}},
      {R"({"phaseType": 100, "winnerGroup": 3})", {"游戏结束，好人胜利"}},
      {R"({"phaseType": 100, "winnerGroup": 1})", {"游戏结束，狼人胜利", "protected kx_game_end_wolf_success.mp3"}},
  };
  // An exact comparison, so a case with an empty list proves that the judge stays silent.
  for (const auto& each : cases) EXPECT_EQ(table.hear(StageChanged, each.message), each.says) << each.message;
}

TEST(WerewolfJudge, tellsWhatPlayersDo) {
  using enum GameStep;
  // Many acts are told only to those concerned: a vote to the voter himself, a kill to the pack, a
  // rescue to the witch. The steps matter too, since the same explosion is announced in a speech
  // but not at night.
  const struct {
    GameStep step;
    RoleType own;
    const char* result;
    Texts says;
  } cases[] = {
      {Note, RoleType::villager, R"({"kanuid": 2, "seatId": 3})", {}},
      {Note, RoleType::villager, R"({"kanuid": 1, "seatId": 3})", {"你投了[3]"}},
      {Speak, RoleType::villager, R"({"kanuid": 2, "operaterSeatId": 2})", {"[2]放弃发言", "kx_speak_jump.mp3"}},
      {Speak,
       RoleType::villager,
       R"({"operate": 5, "operateState": 1, "seatId": 2, "operaterSeatId": 2})",
       {"[2]狼人自爆了\n自爆成功，直接进入黑夜", "[2]撕毁了警徽"}},
      {CampaignSpeak,
       RoleType::villager,
       R"({"operate": 5, "operateState": 1, "seatId": 2, "operaterSeatId": 2})",
       {"[2]狼人自爆了\n自爆成功，警徽流失，直接进入黑夜"}},
      {Night, RoleType::villager, R"({"operate": 5, "operateState": 1, "seatId": 2})", {}},
      {Skill, RoleType::wereWolf, R"({"kanuid": "2", "operaterSeatId": 2, "seatId": 4})", {"[2]选择杀[4]"}},
      {Skill, RoleType::seer, R"({"kanuid": "1", "seatId": 4, "group": 2})", {"你查验了[4]，他的身份是[好人]"}},
      {Skill, RoleType::villager, R"({"operaterRole": 5, "operate": 1, "seatId": 4})", {}},
      {Skill, RoleType::witch, R"({"operaterRole": 5, "operate": 2, "seatId": 4})", {"你选择了救[4]"}},
      {Skill,
       RoleType::villager,
       R"({"operaterRole": 8, "operate": 4})",
       {"熊没有咆哮", "protected kx_day_bear_no_skill.mp3"}},
      {TransferBadge, RoleType::villager, R"({"operate": 7, "operaterSeatId": 2})", {"[2]放弃移交警徽，警徽流失"}},
      {None, RoleType::villager, R"({"kanuid": 1})", {}},
  };
  for (const auto& each : cases) {
    // A new table for each case, as step and role differ. The sheriff sits on seat 2, so a wolf
    // who explodes there during the speeches also tears up the badge.
    Table table;
    table.step = each.step;
    table.myRole = each.own;
    table.sheriffSeat = 2;
    EXPECT_EQ(table.hear(PlayerActed, each.result), each.says) << each.result;
  }
}

TEST(WerewolfJudge, announcesResults) {
  Table table;
  // The first line has neither text nor styled words here, hence the empty string in front.
  EXPECT_THAT(table.hear(VoteCounted, R"({"voteResult": [], "voteKillId": 0})"),
              ElementsAre("", "由于无人投票或平票，无人被公决出局", "protected kx_vote_no_kill.mp3"));
  // A vote for seat 0 is an abstention, so one such entry still counts as nobody having voted.
  EXPECT_THAT(table.hear(SheriffElected, R"({"voteResult": [{"vid": 0, "kid": 2}]})"),
              ElementsAre("", "无人投票，警徽流失", "protected kx_campaign_end.mp3"));
  EXPECT_THAT(table.hear(SheriffElected, R"({"campaignSeats": [1, 2]})"), ElementsAre("参与警长竞选玩家: [1]、[2]"));
  // If everybody at the table stands for election, nobody is left to vote, and the badge is lost.
  // Two of six are merely listed.
  EXPECT_THAT(table.hear(SheriffElected, R"({"campaignSeats": [1, 2, 3, 4, 5, 6]})"),
              ElementsAre("所有人参与警长竞选，警徽流失", "protected kx_campaign_end.mp3"));
  EXPECT_THAT(table.hear(TempHostChanged, R"({"tempHostId": 2})"), ElementsAre("user2成为了当前房间的临时房主"));
  constexpr std::string_view Delay = R"({"ec": 200, "kanuid": "2"})";
  // The default cut shortens user2 to four characters, and the variant below passes the name
  // through whole, so the judge has to use the function it is given.
  EXPECT_THAT(table.hear(DelayCardUsed, Delay), ElementsAre("user使用了发言延时卡"));
  const auto whole = [](int, std::string_view name) { return std::string(name); };
  EXPECT_THAT(table.hear(DelayCardUsed, Delay, whole), ElementsAre("user2使用了发言延时卡"))
      << "old phones cut nothing";
  EXPECT_THAT(table.hear(TempHostChanged, "{}"), IsEmpty());
  // A new temporary host is news only outside a running game; with the step Day the same message
  // says nothing.
  table.step = GameStep::Day;
  EXPECT_THAT(table.hear(TempHostChanged, R"({"tempHostId": 2})"), IsEmpty());
}

}  // namespace
}  // namespace kx::room
