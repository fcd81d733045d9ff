#include "local_service/games/werewolf/WerewolfTable.h"

namespace kx::service {

int WerewolfTable::counted() const {
  std::map<int, int> counts;
  for (const auto& [from, to] : chosen) {
    if (to) ++counts[to];
  }
  int best = 0, most = 0;
  for (const auto& [seat, count] : counts) {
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
  return seats.empty() ? 0 : seats[random() % seats.size()];
}

int WerewolfTable::agree(const Fits& fits) {
  const int leader = counted();
  return leader && fits(at(leader)) ? leader : pick(fits);
}

// Some go with the others, some have listened well, more of them each day, and the rest guess.
int WerewolfTable::suspect(int seat, const Fits& fits) {
  constexpr unsigned All = 10, Followers = 4;
  const unsigned listeners = 4 + 2 * unsigned(day);
  const auto others = [&](const WerewolfPlayer& player) {
    return fits(player) && mayAccuse(seat, int(&player - players.data()) + 1);
  };
  const auto wolves = [&](const WerewolfPlayer& player) { return others(player) && player.role == WerewolfRole; };
  const unsigned mood = unsigned(random() % All);
  if (mood < Followers) return agree(others);
  const int found = mood < Followers + listeners ? pick(wolves) : 0;
  return found ? found : pick(others);
}

bool WerewolfTable::mayAccuse(int seat, int other) const {
  return seat != other && !(at(seat).role == WerewolfRole && at(other).role == WerewolfRole);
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

Value WerewolfTable::votes() const {
  Record votes = Value::list();
  for (const auto& [from, to] : chosen) votes.add(Value::map({{"vid", to}, {"kid", from}}));
  return votes;
}

int WerewolfTable::seatOf(int role) const {
  for (const int seat : living()) {
    if (at(seat).role == role) return seat;
  }
  return 0;
}

}  // namespace kx::service
