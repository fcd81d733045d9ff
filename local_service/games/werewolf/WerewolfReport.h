#pragma once
#include <vector>

#include "local_service/games/werewolf/WerewolfTable.h"
#include "platform/values/Value.h"

namespace kx::service {

// What has happened in a werewolf game. Phones read it out when the game is over.
class WerewolfReport {
 public:
  enum Entry : int {
    WolvesChose = 1,  // whom; 0 is nobody, here and below
    SeerChecked,      // whom, and his camp
    SaviorGuarded,
    SaintSaved,
    HunterShot,
    BearRoared,
    BearWasSilent,
    WitchGave,  // which potion, and whom
    DayBegan = 101,
    NightBegan,
    Died,  // all who did in this night
    PutOut,
    SheriffElected,
    WolfExploded,  // who, and 1
    Won = 200      // which camp
  };

  void add(Entry entry, const std::vector<int>& params = {});
  Value end(const WerewolfTable& table, int winner);  // with everybody's score

 private:
  Record m_entries = Value::list();
};

}  // namespace kx::service
