#pragma once
#include <array>
#include <functional>
#include <map>
#include <random>
#include <string>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

enum WerewolfCamp : int { Wolves = 1, GoodMen = 2 };
enum Campaign : int { Undecided = -1, Stays, Stands, Withdrawn };  // for sheriff

struct WerewolfPlayer {
  enum Role : int { Wolf = 1, Villager, Seer, Hunter, Witch, Savior, Bear = 8, LoveSaint };
  enum Death : int { BySaving = 1, ByWolves = 2, ByHunter = 3, ByVote = 4, ByPoison = 5, ByExplosion = 6 };

  std::string user;
  int role = 0, death = 0, campaign = Stays;
  int checkedBy = 0;  // the seat of a seer, who knows his camp
  bool alive() const { return death == 0; }
  int camp() const { return role == Wolf ? Wolves : GoodMen; }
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
  WerewolfPlayer* me() { return mySeat ? &at(mySeat) : nullptr; }
  const WerewolfPlayer* me() const { return mySeat ? &at(mySeat) : nullptr; }

  int counted() const;  // who has the most votes; nobody, when several have
  int winner() const;   // one of the camps, or 0 while both can still win

  // As the person's phone is told. Wolves know each other, and at night also whom each of them chooses.
  enum Sight { NoRoles, OwnSide, OwnPack, All };
  Value seats(Sight sight) const;
  Value votes() const;

  int pick(const Fits& fits);
  int agree(const Fits& fits);  // as those before him; when they don't, with one of them

  std::vector<WerewolfPlayer> players;  // by seat
  std::map<int, int> chosen;            // by whose seat
  std::mt19937 random;
  int mySeat = 0;                   // of whoever has a phone; 0 when he only leads or looks on
  int day = 0, lastVote = 0;        // and on which day that was
  bool bearRoared = false;          // this morning: one of these is a wolf
  std::array<int, 2> besideBear{};  // the nearest at both sides who live

 private:
  Value wolvesOn(int seat) const;
};

}  // namespace kx::service
