#pragma once
#include <vector>

#include "local_service/games/werewolf/WerewolfTable.h"
#include "platform/values/Value.h"

namespace kx::service {

// The roles of a werewolf game: who gets which, and which of them the person may take before the others do.
class WerewolfRoles {
 public:
  static constexpr int Price = 30;  // coins, for who has no card for it

  // `roles` are dealt anew for each game; the person has her cards among her `own` things.
  WerewolfRoles(const Value& roles, const Record& own) : m_roles(roles), m_own(own) {}

  int players() const { return m_roles.size(); }
  Value counts() const;  // phones show them, also before the game

  std::vector<int> deal(std::mt19937& random);
  Value offer(const WerewolfTable& table);
  bool take(int role, WerewolfTable& table);
  int taken() const { return m_taken; }  // in this game; 0: none

 private:
  const Value m_roles;
  Record m_own;
  Value m_offers;
  int m_taken = 0;
};

}  // namespace kx::service
