#pragma once
#include <functional>
#include <map>
#include <random>
#include <string>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

constexpr int WerewolfRole = 1;

enum Campaign : int { Undecided = -1, Stays, Stands, Withdrawn };  // for sheriff

struct WerewolfPlayer {
  std::string user;
  int role = 0, death = 0, campaign = Stays;
  bool alive() const { return death == 0; }
};

// Who plays a werewolf game, and whom each has chosen in this stage. Seats count from 1; 0 is nobody.
struct WerewolfTable {
  using Fits = std::function<bool(const WerewolfPlayer&)>;

  WerewolfPlayer& at(int seat) { return players[std::size_t(seat - 1)]; }
  const WerewolfPlayer& at(int seat) const { return players[std::size_t(seat - 1)]; }
  std::vector<int> living() const;
  std::vector<int> standing() const;
  int seatOf(const WerewolfPlayer& player) const { return int(&player - players.data()) + 1; }
  int seatOf(int role) const;  // of a living player

  int counted() const;  // who has the most votes; nobody, when several have
  Value votes() const;  // as phones are told
  int pick(const Fits& fits);
  int agree(const Fits& fits);  // as those before him

  std::vector<WerewolfPlayer> players;  // by seat
  std::map<int, int> chosen;            // by whose seat
  std::mt19937 random;
  int day = 0;
};

}  // namespace kx::service
