#pragma once
#include <cstdint>
#include <memory>
#include <set>
#include <string>

#include "foundation/question/Sale.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillBaseHostButton.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillDataPool.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class HostAlert;
}  // namespace kx

namespace kx::room {

class KXWolfRoomModeKillAlertPresenter;
class KXWolfRoomModeKillBaseMainUI;
struct ModeServices;

std::string stageText(const Value& message, int sheriffSeat);  // what the banner says of a stage

// What the player sees and may do at each step of the game, and what he asks the server for.
class KXWolfRoomModeKillGameLogicPresenter {
 public:
  KXWolfRoomModeKillGameLogicPresenter(const ModeServices& services, KXWolfRoomModeKillDataPool& game,
                                       KXWolfRoomModeKillBaseMainUI& board, KXWolfRoomModeKillAlertPresenter& alerts);

  ~KXWolfRoomModeKillGameLogicPresenter();

  // ---- What the server tells
  void stageChanged(const Value& message);
  void playerActed(const Value& result);
  void wolvesAgreed(const Value& result);
  void voteCounted(const Value& result);
  void sheriffElected(const Value& result);
  void roleGrabbed(const Value& result);
  void delayCardUsed(const Value& result);
  void readyChanged(const Value& result);
  void tempHostChanged(const Value& result);
  void playersLeft(const Value& result);
  void firstKillVoid(const Value& result);

  // ---- What the mode tells
  void updateOperateBtnStatus();  // before the game and at its end
  void updateGameStartStatus();
  void updateDayNightShow();
  void updateFirstIconStatus(int seat);

  // ---- What the player does
  void seatChosen(int seat);
  void stepChosen(int value);
  void useDelayCard();

 private:
  enum class Card : std::uint8_t { Dead, Note, Captain, CaptainVote, Win };  // each kind opens once in a while
  using Player = KXWolfRoomModeKillPlayer;

  void takeStage(const Value& message);
  bool mayOpen(Card card);
  void clearRoles();
  void startGame(const Value& message);
  void offerRoles(const Value& message);
  void tellRole(const Value& message);
  void offerSkill(const Value& message);
  void noticeDead(const Value& message);
  void speak(const Value& message);
  void campaignSpeech(const Value& message);
  void offerBadge(const Value& message);
  void gameOver(const Value& message);

  void offerTargets(int except);
  void offerVotes(const Value& voted, bool forSheriff);
  void wolfChose(const Value& result, bool isMe);
  void acted(const Value& result, bool isMe);
  void moveWolfVote(int wolf, int target);
  void clearWolfVotes();

  void hideOperations();
  void showStep(StepState state, bool hasQuit = false);
  void startSpeech(int seat);
  void quarterGone(int left);
  void takeDelayCardAway();
  void toggleMicrophones();
  void askToExplode();
  void send(int seat, int operate = 0);
  bool isMe(const Value& event) const;
  void redraw();

  const ModeServices& m_services;
  KXWolfRoomModeKillDataPool& m_game;
  KXWolfRoomModeKillBaseMainUI& m_board;
  KXWolfRoomModeKillAlertPresenter& m_alerts;
  int m_order = 1;         // counts the player's choices within a stage
  bool m_isMuted = false;  // the speaker has silenced the others
  Value m_targets;         // of the own skill: {"seatId", "type"}
  std::set<Card> m_shown;  // kinds that opened a moment ago
  std::unique_ptr<HostAlert> m_question;
  Sale m_delay;  // of the own speech
  Lifetime m_life;
};

}  // namespace kx::room
