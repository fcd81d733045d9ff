#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game_room/modes/GamePlayer.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillDefine.h"
#include "platform/values/Ids.h"

namespace kx::room {

struct KXWolfRoomModeKillPlayer : GamePlayer {
  // ---- As the stages reveal it. A new player inherits nothing.
  struct InGame {
    int dieType = 0;  // above 0: dead, and how
    RoleType role = RoleType::None;
    std::optional<int> group, campaignState;
    std::vector<int> skillReleasers;  // the wolves who want to kill him, by their seats
  } game;
  bool stageSpeak = false;     // has spoken in this stage
  bool showFirstIcon = false;  // can't be killed in the first night

  bool isAlive() const { return isHaveSeatUser() && game.dieType <= 0; }
  bool stands() const { return game.campaignState == Stands; }
  void update(const Value& record) override;
  void updateSeatInfo(const Value& stage);
};

// The table and the game on it, as this phone knows them.
struct KXWolfRoomModeKillDataPool : RoundTable<KXWolfRoomModeKillPlayer> {
  using Player = KXWolfRoomModeKillPlayer;
  KXWolfRoomModeKillDataPool(const KillVariant& played, std::string self)
      : RoundTable(played.seats, std::move(self)), variant(played), roles(played.roles) {}

  const KillVariant& variant;
  std::string roles;  // with which one plays, as a line; the usual ones until the server names others

  GameStep step = GameStep::None;
  RoleType myRole = RoleType::None;
  bool inNight = false;
  int phaseTime = 0, countDown = 0;  // of the stage: as a whole, and what is left
  int sheriffSeat = 0;               // 0: there is none
  Value msgId, gameStartTime;        // name the stage and the game in requests
  Value delayCard = Value::map();

  bool isRunning() const { return step > GameStep{} && step != GameStep::GameOver; }
  bool isSpeech() const;  // one player has the word
  int mySeat() const { return own() ? own()->position : 0; }
  bool isLivingWolf() const { return myRole == RoleType::wereWolf && !(own() && own()->game.dieType > 0); }

  void takeStage(const Value& message);
};

}  // namespace kx::room
