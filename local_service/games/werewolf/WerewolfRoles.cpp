/*
 * Deals the roles of a game and lets the person trade hers for another. deal() gives a shuffled
 * list, offer() needs those roles already on the table's players, and take() uses the offers kept
 * from that call to settle plates and cards. The set of roles itself stays unchanged from game to
 * game.
 */
#include "local_service/games/werewolf/WerewolfRoles.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace kx::service {
namespace {

using Player = WerewolfPlayer;

constexpr std::string_view Plates = "role_plates", Cards = "role_cards";

}  // namespace

Value WerewolfRoles::counts() const {
  Record counts = Value::map(), list = Value::list();
  // Roles serve as text keys while counting and become numbers again below: 1, 1, 2 gives two of
  // role 1 and one of role 2.
  for (const Value& role : m_roles.items()) counts.set(role.text(), counts[role.text()].whole() + 1);
  for (const auto& [role, count] : counts.entries())
    list.add(Value::map({{"role", Value(role).whole()}, {"num", count}}));
  return list;
}

std::vector<int> WerewolfRoles::deal(std::mt19937& random) {
  std::vector<int> roles;
  for (const Value& role : m_roles.items()) roles.push_back(int(role.whole()));
  std::ranges::shuffle(roles, random);
  m_taken = 0;
  return roles;
}

// The wolf, and whoever can do the most of the others: there is room for four. Plates bring the first role, cards the
// second, as long as there are any.
Value WerewolfRoles::offer(const WerewolfTable& table) {
  constexpr int Most = 4, FirstPlates = 2, FirstCards = 1;
  const std::int64_t plates = m_own[Plates].whole(FirstPlates), cards = m_own[Cards].whole(FirstCards);
  Record offers = Value::list();
  const auto offer = [&](int role) {
    const int number = offers.size();
    // A role is offered only if somebody holds it, since take() has to swap with a holder.
    if (number == Most || std::ranges::find(table.players, role, &Player::role) == table.players.end()) return;
    offers.add(Value::map({{"role", role},
                           {"boardNum", number == 0 ? plates : 0},
                           {"cardNum", number == 1 ? cards : 0},
                           {"price", Price}}));
  };
  if (table.me()) offer(Player::Wolf);  // who only leads or looks on takes none
  // Higher role numbers come first. With wolf, villager, seer, hunter and witch dealt, the offers
  // are wolf, witch, hunter and seer, and the villager finds no room.
  for (int role = Player::LoveSaint; role > Player::Wolf && table.me(); --role) offer(role);
  return m_offers = offers;
}

bool WerewolfRoles::take(int role, WerewolfTable& table) {
  const auto holder = std::ranges::find(table.players, role, &Player::role);
  if (!table.me() || holder == table.players.end()) return false;
  // Swapping only the roles keeps each player in his seat and the number of each role as dealt.
  std::swap(holder->role, table.me()->role);
  for (const Value& offer : m_offers.items()) {
    if (offer["role"].whole() != role) continue;
    // Reckoned from the offer, not from what is left now, so taking the same offer again doesn't
    // subtract twice.
    if (const std::int64_t plates = offer["boardNum"].whole()) m_own.set(Plates, plates - 1);
    if (const std::int64_t cards = offer["cardNum"].whole()) m_own.set(Cards, cards - 1);
  }
  m_taken = role;
  return true;
}

}  // namespace kx::service
