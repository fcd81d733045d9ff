#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "local_service/SeatedGame.h"

namespace kx::service {

// A werewolf game as the server leads it: it deals the roles, goes from stage to stage, counts the votes, and plays for
// everybody who has no phone. Each stage is told as the person may see it.
class WerewolfGame : public SeatedGame {
 public:
  // `roles` are dealt in the order of the seats; each further game moves them on by one.
  WerewolfGame(Place place, const Value& roles);

  bool start() override;  // false: a seat is free, or somebody is not ready
  Value stageData() const;
  void receive(const Value& command);  // of the person
  bool takeRole(int role);             // before the roles are dealt
  bool prolong();                      // the person's own speech
  void muteOthers(bool mute);          // while he has the word
  bool isRunning() const override { return m_phase > 0; }

 protected:
  int others() const override { return m_roles.size() - 1; }
  void tableReady() override;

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
  enum Role : int { Wolf = 1, Villager, Seer, Hunter, Witch, Savior, Bear = 8, LoveSaint };
  enum Death : int { BySaving = 1, ByWolves = 2, ByHunter = 3, ByVote = 4, ByPoison = 5, ByExplosion = 6 };
  struct Player {
    std::string user;
    int role = 0, death = 0, campaign = 0;
    bool alive() const { return death == 0; }
  };
  using Then = std::function<void()>;

  void offerRoles();
  void log(int type, const std::vector<int>& params);  // for the summary at the end
  void enter(Phase phase, double seconds, const Value& more, Then then);
  Value seatInfos(bool openly) const;
  Value speakers(int speaker, bool allowed) const;

  void night();
  void witchWakes();
  void saintWakes();
  void bearListens();
  void morning();
  void elect();
  void electSheriff();
  void speeches(Phase phase, std::vector<int> seats, Then then);
  void vote();
  void putOut(int seat);
  void hunterShoots(int hunter, Then then);
  void passBadge(Then then);
  void goOn(Then then);  // unless one side has won
  void finish(int winner);

  void playForOthers(Phase phase);
  void othersActed(int seat, int target);
  void acted(int operate, int seat, const Value& more = Value::map());
  void skillUsed(int operate, int seat);
  int counted() const;                                         // who has the most votes; 0: nobody, or several
  int choose(const std::function<bool(const Player&)>& fits);  // as most others, or by himself
  int pick(const std::function<bool(const Player&)>& fits);
  std::vector<int> living() const;
  bool mayDie(int seat) const { return m_day > 1 || seat != m_immune; }
  int seatOf(int role) const;  // of a living player; 0: there is none
  Player* me() { return m_mySeat ? &m_players[std::size_t(m_mySeat - 1)] : nullptr; }

  const Value m_roles;
  std::vector<Player> m_players;  // by seat
  std::map<int, int> m_votes;     // whom each seat has chosen in this stage
  Record m_message = Value::map(), m_log = Value::list();
  double m_phaseEnd = 0;
  Then m_next;
  int m_phase = 0, m_day = 0, m_mySeat = 0, m_speaker = 0, m_sheriff = 0;
  int m_killed = 0, m_guarded = 0, m_poisoned = 0;
  Death m_killedHow = ByWolves;
  int m_immune = 0;  // whom the wolves can't kill in the first night
  bool m_inNight = false, m_rescued = false;
  int m_messages = 0, m_games = 0, m_picks = 0, m_order = 0;
  Lifetime m_stage;
};

}  // namespace kx::service
