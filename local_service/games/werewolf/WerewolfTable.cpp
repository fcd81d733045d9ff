/*
 * Holds the state that the other parts of a werewolf game share, and answers questions about it:
 * who leads a vote, who fits a condition, who lives, who has won, and what a phone may see. Votes
 * and night choices both go through the map of choices, so counted() and agree() speak of the
 * stage under way. A player's seat is worked out from his address in the list, so seatOf() needs a
 * reference into players, not a copy.
 */
#include "local_service/games/werewolf/WerewolfTable.h"

#include <algorithm>

namespace kx::service {

int WerewolfTable::counted() const {
  std::map<int, int> counts;
  for (const auto& [from, to] : chosen) {
    if (to) ++counts[to];
  }
  int best = 0, most = 0;
  for (const auto& [seat, count] : counts) {
    // A tie for the lead clears the seat until a higher count comes. Two votes each for seats 2
    // and 5 give 0; one each for 2 and 5 and two for 7 give 7.
    if (count == most) best = 0;
    if (count > most) best = seat, most = count;
  }
  return best;
}

int WerewolfTable::pick(const Fits& fits) {
  std::vector<int> seats;
  for (std::size_t i = 0; i < players.size(); ++i) {
    if (fits(players[i])) seats.push_back(int(i) + 1);
  }
  // Callers must expect 0 when nobody fits.
  return seats.empty() ? 0 : seats[random() % seats.size()];
}

int WerewolfTable::agree(const Fits& fits) {
  const int leader = counted();
  if (leader && fits(at(leader))) return leader;
  // With no fitting leader, any fitting player whom somebody has already chosen will do, and
  // failing that, whoever fits.
  const int joined = pick([&](const WerewolfPlayer& player) {
    const auto isChosen = [seat = seatOf(player)](const auto& choice) { return choice.second == seat; };
    return fits(player) && std::ranges::any_of(chosen, isChosen);
  });
  return joined ? joined : pick(fits);
}

std::vector<int> WerewolfTable::living() const {
  std::vector<int> seats;
  for (std::size_t i = 0; i < players.size(); ++i) {
    if (players[i].alive()) seats.push_back(int(i) + 1);
  }
  return seats;
}

std::vector<int> WerewolfTable::standing() const {
  std::vector<int> seats = living();
  std::erase_if(seats, [this](int seat) { return at(seat).campaign != Stands; });
  return seats;
}

int WerewolfTable::winner() const {
  int wolves = 0, villagers = 0, gods = 0;
  for (const WerewolfPlayer& player : players) {
    if (player.alive())
      ++(player.role == WerewolfPlayer::Wolf ? wolves : player.role == WerewolfPlayer::Villager ? villagers : gods);
  }
  // The wolves win as soon as either the villagers or those with a skill are all dead: 2 wolves, 0
  // villagers and 3 others is theirs. Their own end is tested first, so if nobody lives the good
  // men win.
  return !wolves ? GoodMen : !villagers || !gods ? Wolves : 0;
}

Value WerewolfTable::seats(Sight sight) const {
  const bool isWolf = me() && me()->role == WerewolfPlayer::Wolf;
  Record list = Value::list();
  for (const WerewolfPlayer& player : players) {
    const int seat = seatOf(player);
    const bool isOwn = seat == mySeat || (isWolf && player.role == WerewolfPlayer::Wolf);
    // NoRoles hides even the person's own role, and 0 is sent in its place.
    const bool isKnown = sight == All || (sight != NoRoles && isOwn);
    Record info = Value::map({{"seatId", seat},
                              {"dieType", player.death},
                              {"role", isKnown ? player.role : 0},
                              {"campaignState", player.campaign}});
    if (isWolf && sight == OwnPack) info.set("skillReleasers", wolvesOn(seat));
    // Players not yet checked have checkedBy 0, which would match a person without a seat but for
    // the first test.
    if (mySeat && player.checkedBy == mySeat) info.set("group", player.camp());
    list.add(info);
  }
  return list;
}

Value WerewolfTable::wolvesOn(int seat) const {
  Record wolves = Value::list();
  for (const auto& [from, to] : chosen) {
    if (to == seat && at(from).role == WerewolfPlayer::Wolf) wolves.add(from);
  }
  return wolves;
}

Value WerewolfTable::votes() const {
  Record votes = Value::list();
  // Those who chose nobody stay in the list, with vid 0.
  for (const auto& [from, to] : chosen) votes.add(Value::map({{"vid", to}, {"kid", from}}));
  return votes;
}

int WerewolfTable::seatOf(int role) const {
  // Goes by seat, so of several holders the lowest living one is found; 0 when all are dead or the
  // role isn't in the game.
  for (const int seat : living()) {
    if (at(seat).role == role) return seat;
  }
  return 0;
}

}  // namespace kx::service
