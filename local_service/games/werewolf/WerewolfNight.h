#pragma once
#include <vector>

#include "local_service/games/werewolf/WerewolfReport.h"
#include "local_service/games/werewolf/WerewolfTable.h"
#include "platform/values/Value.h"

namespace kx::service {

// What the roles do in the nights of a werewolf game, and who is dead in the morning. Whoever has a phone acts himself;
// for the others they sleep again when they have done what fits them.
class WerewolfNight {
 public:
  enum Potion : int { Poison = 1, Rescue = 2, Lost = 3 };  // of the witch

  WerewolfNight(WerewolfTable& table, WerewolfReport& report) : m_table(table), m_report(report) {}

  void beginGame(int immune);  // whom the wolves can't kill in the first night
  int immune() const { return m_immune; }
  void begin();

  // ---- Whom the person may choose, as phones are told
  Value targets() const;  // absent where he has nobody to choose, and is advised
  Value potions() const;
  Value victims() const;  // for the saint
  bool mayKill(int seat) const;

  // ---- What he chooses
  void check(int seat) { m_checked = seat; }
  void guard(int seat) { m_guarded = seat; }
  void give(Potion potion, int seat);

  // ---- What is over
  void packSleeps();  // with the seer and the savior
  void witchSleeps();
  void saintSleeps();
  bool bearRoars();
  std::vector<int> end();  // the dead

  int killed() const { return m_killed; }

 private:
  bool isMine(int role) const { return m_table.mySeat && m_table.seatOf(role) == m_table.mySeat; }
  void seerSleeps();
  void saviorSleeps();

  WerewolfTable& m_table;
  WerewolfReport& m_report;
  int m_killed = 0, m_killedHow = WerewolfPlayer::ByWolves;
  int m_checked = 0, m_guarded = 0, m_lastGuarded = 0, m_poisoned = 0, m_rescued = 0;
  int m_immune = 0;
  bool m_hasPoisoned = false, m_hasRescued = false;
};

}  // namespace kx::service
