#pragma once
#include <cstdint>
#include <string_view>

#include "game_room/core/defs/GameMode.h"
#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

// The words and numbers of the werewolf game. Numbers are the server's own.
namespace kx::room {

enum class GameStep : int {
  None = -1,  // no game runs
  StartGame = 1,
  RobRole,
  GetRole,
  Night,
  Skill,
  Day,
  NoticeDead,
  Speak,
  Note,  // who is put out
  LastWords,
  ConfirmCampaign,
  CampaignSpeak,
  CampaignVote,
  TransferBadge,
  GameOver = 100,
};
GameStep gameStep(const Value& number);

enum class RoleType : int { None, wereWolf, villager, seer, hunter, witch, savior, idiot, bear, loveSaint };
RoleType roleType(const Value& number);  // None for what is no role

enum RoleGroup : int { Wolves = 1, GoodMen = 2 };
enum DieType : int { Rescuing = 1, KilledByWolves, Shot, VotedOut, Poisoned, SelfExploded };
enum CampaignState : int { Undecided = -1, Declined = 0, Stands = 1, Withdrawn = 2 };

// What a player asks for beside a seat, and what the result of it says.
enum KillOperate : int {
  GiveUp = 0,
  Poison,
  Rescue,
  BearRoars,
  BearIsSilent,
  Explode,
  Withdraw,
  PassBadge,
  StandForSheriff
};

enum KillEvent : int {
  StageChanged = 10000,
  Command = 10001,
  PlayerActed = 10002,
  WolvesAgreed = 10004,
  VoteCounted = 10006,
  GameLog = 10008,
  SheriffElected = 10010,
  RoleGrabbed = 10012,
  DelayCardUsed = 10014,
  ReadyChanged = 11000,
  TempHostChanged = 11001,
  PlayersLeft = 11002,
  SpeakersChanged = 11003,
  FirstKillVoid = 11004,  // somebody can't be killed in the first night
};

struct KillRole {
  std::string_view name;
  std::string_view shortAim;  // where the role is offered
  std::string_view ground;    // of the judge's lines for this role; colours end with their alpha
  Color color;
  std::string_view skill;     // on a seat that the role may choose; empty: it chooses none
  std::string_view buttonId;  // under which such a choice is counted
};
const KillRole& killRole(RoleType role);
std::string_view roleAim(RoleType role);  // on its own card: two lines

// One game for each number of players.
struct KillVariant {
  enum StepButtons : std::uint8_t { Single, WithMicrophone, WithCampaign };
  GameType type = GameType::None;
  int seats = 6;
  double gap = 0;  // the least between seats; 0: large seats, which share the height
  std::string_view roles;
  int roleCount = 4;
  StepButtons buttons = Single;
  bool isSmall() const { return seats > 6; }
};
const KillVariant& killVariant(GameType type);

// Before the game, and while it is day or night in it.
enum class KillLook : std::uint8_t { Before = 1, Day, Night };

// Recorded voices, on the host for resources.
namespace cue {
inline constexpr std::string_view Folder = "custom/kx_kill_audio_effect/", Project = "KillAudio";
inline constexpr std::string_view DayHasKill = "kx_day_has_kill.mp3", RobRole = "kx_game_robrole.mp3",
                                  GameStart = "kx_game_start.mp3",
                                  GameEndPersonSuccess = "kx_game_end_person_success.mp3",
                                  GameEndWolfSuccess = "kx_game_end_wolf_success.mp3",
                                  NightNoKill = "kx_night_no_kill.mp3", DayHunterSkill = "kx_day_hunter_skill.mp3",
                                  DayHunterHasKill = "kx_day_hunter_has_kill_v3.mp3",
                                  NightLovessaintSkill = "kx_night_lovesaint_skill.mp3",
                                  NightSaviorSkill = "kx_night_savior_skill.mp3",
                                  NightSeerSkill = "kx_night_seer_skill.mp3",
                                  NightWolfSkill = "kx_night_wolf_skill.mp3",
                                  NightWitchSkill = "kx_night_witch_skill_v2.mp3", Speak5s = "kx_speak_5s.mp3",
                                  SpeakJump = "kx_speak_jump.mp3", VoteStart = "kx_vote_start.mp3",
                                  VoteNoKill = "kx_vote_no_kill.mp3", VoteHasKill = "kx_vote_has_kill.mp3",
                                  CampaignStart = "kx_campaign_start.mp3", CampaignEnd = "kx_campaign_end.mp3",
                                  DayBearSpeak = "kx_day_bear_skill.mp3", DayBearNoSpeak = "kx_day_bear_no_skill.mp3";
inline constexpr std::string_view All[] = {DayHasKill,           RobRole,          GameStart,      GameEndPersonSuccess,
                                           GameEndWolfSuccess,   NightNoKill,      DayHunterSkill, DayHunterHasKill,
                                           NightLovessaintSkill, NightSaviorSkill, NightSeerSkill, NightWolfSkill,
                                           NightWitchSkill,      Speak5s,          SpeakJump,      VoteStart,
                                           VoteNoKill,           VoteHasKill,      CampaignStart,  CampaignEnd,
                                           DayBearSpeak,         DayBearNoSpeak};
}  // namespace cue

}  // namespace kx::room
