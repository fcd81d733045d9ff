#pragma once
#include <functional>
#include <string>
#include <vector>

#include "local_service/games/werewolf/WerewolfNight.h"
#include "local_service/games/werewolf/WerewolfReport.h"
#include "local_service/games/werewolf/WerewolfRoles.h"
#include "local_service/games/werewolf/WerewolfTable.h"
#include "local_service/games/werewolf/WerewolfTalk.h"
#include "local_service/room/SeatedGame.h"

namespace kx::service {

// A werewolf game as the server leads it: it deals the roles, goes from stage to stage, counts the votes, and plays for
// everybody who has no phone. Each stage is told as the person may see it.
class WerewolfGame : public SeatedGame {
 public:
  static constexpr int DelayPrice = 9;  // coins, for who has no card for it

  // `roles` are for `WerewolfRoles`, `speeches` for `WerewolfTalk`.
  WerewolfGame(Place place, const Value& roles, const Value& speeches);

  bool start() override;  // false: a seat is free, or somebody is not ready
  Value stageData() const;
  void heard(const Value& command) override;
  bool takeRole(int role);      // before the roles are dealt
  bool prolong(bool withCard);  // the person's own speech
  void muteOthers(bool mute);   // while he has the word
  bool isRunning() const override { return m_phase > 0; }
  bool isQuiet(std::string_view user) const override;
  void leaves(std::string_view user) override;

 protected:
  int others() const override { return m_roles.players() - 1; }
  void tableReady() override;
  bool needsAll() const override { return true; }

 private:
  enum Phase : int {
    StartGame = 1,
    RobRole,
    GetRole,
    Night,
    Skill,
    Day,
    NoticeDead,
    Speak,
    Note,
    LastWords,
    ConfirmCampaign,
    CampaignSpeak,
    CampaignVote,
    TransferBadge,
    GameOver = 100
  };
  using Player = WerewolfPlayer;
  using Role = Player::Role;
  using enum Player::Role;
  using Then = std::function<void()>;

  void offerRoles();
  void enter(Phase phase, double seconds, const Value& more, Then then);
  WerewolfTable::Sight sight() const;
  Value speakers(int speaker, bool allowed) const;

  void night();
  void wake(Role role, double seconds, const Value& targets, Then then);  // the person may act if he has it
  void witchWakes();
  void saintWakes();
  void bearListens();
  void morning();
  void elect();
  void elected(int sheriff);
  void speeches(Phase phase, std::vector<int> seats, Then then, bool isFirst = true);
  void vote();
  void putOut(int seat);
  void hunterShoots(int hunter, Then then);
  void passBadge(Then then);
  void goOn(Then then);  // unless one side has won
  void finish(int winner);
  void record(const char* outcome);  // on the card of the person

  void playForOthers(Phase phase);
  void speak(Phase phase);
  int targetOf(int seat, Phase phase);
  int packLeadersChoice() const;
  void settleTie();
  bool mayDo(int operate, int seat);
  void acted(int seat, int target, int operate = 0, const Value& more = Value::map());
  void skillUsed(int seat);
  void explode();
  void endStage();
  int delayCards() const;
  int potionFor(int seat) const;  // as it was offered; others than the witch have none
  Player& at(int seat) { return m_table.at(seat); }
  const Player& at(int seat) const { return m_table.at(seat); }
  std::vector<int> living() const { return m_table.living(); }
  Player* me() { return m_table.me(); }

  const Value m_speeches;
  Record m_own;  // of the person: what she pays time with
  WerewolfRoles m_roles;
  WerewolfTable m_table;
  WerewolfTalk m_talk;
  WerewolfReport m_report;
  WerewolfNight m_night{m_table, m_report};
  Record m_message = Value::map();
  double m_phaseEnd = 0;
  Then m_next;
  int m_phase = 0, m_speaker = 0, m_sheriff = 0;
  int m_toSpeak = 0;                             // so many after the speaker
  bool m_inNight = false, m_hasEscaped = false;  // the person, from this game
  int m_messages = 1;                            // what is told before the first game counts as one, too
  int m_games = 0, m_order = 0;
  int m_waited = 0;  // for the person, who leads, to begin
  Lifetime m_stage;
};

std::shared_ptr<Game> beginWerewolf(const GamePlace& place);
std::span<const Operation> werewolfOperations();

}  // namespace kx::service
