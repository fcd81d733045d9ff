/*
 * Plays out one night of a werewolf game, from the wolves' choice to the list of the dead. begin()
 * clears the night, packSleeps() takes the victim from the table's choices, and the saint and the
 * witch may then change him. bearRoars() and end() read what is left of this, so they come last.
 * Choices made on a phone arrive through check(), guard() and give(), or in the table's choices;
 * for roles without a phone the methods choose themselves. Each step is also written to the
 * report.
 */
#include "local_service/games/werewolf/WerewolfNight.h"

#include <algorithm>
#include <utility>

namespace kx::service {

using Player = WerewolfPlayer;

void WerewolfNight::beginGame(int immune) {
  m_immune = immune;
  // begin() moves this into m_lastGuarded, so clearing it here frees the savior from his last
  // choice in the game before.
  m_guarded = 0;
  m_hasPoisoned = m_hasRescued = false;
}

void WerewolfNight::begin() {
  // Must be carried over before the new night, since the savior may not guard the same seat twice
  // running.
  m_lastGuarded = std::exchange(m_guarded, 0);
  m_killed = m_checked = m_poisoned = m_rescued = 0;
  m_killedHow = Player::ByWolves;
  m_table.bearRoared = false;
  m_table.besideBear = {};
}

// ---- Whom the person may choose

bool WerewolfNight::mayKill(int seat) const {
  // The immune seat is spared on day 1 only. The seat must be a real one, as at(0) lies outside
  // the list.
  const Player& player = m_table.at(seat);
  return player.alive() && player.role != Player::Wolf && (m_table.day > 1 || seat != m_immune);
}

Value WerewolfNight::targets() const {
  const Player* me = m_table.me();
  // The dead and those without a seat get role 0, and so no targets.
  const int role = me && me->alive() ? me->role : 0;
  if (role != Player::Wolf && role != Player::Seer && role != Player::Savior) return {};
  Record targets = Value::list();
  for (const int seat : m_table.living()) {
    const bool fits = role == Player::Wolf   ? mayKill(seat)
                      : role == Player::Seer ? seat != m_table.mySeat
                                             : seat != m_lastGuarded;
    if (fits) targets.add(Value::map({{"seatId", seat}}));
  }
  return targets;
}

// She has one potion of each kind. Without the good one she doesn't hear who has been killed, and herself she can save
// in the first night alone.
Value WerewolfNight::potions() const {
  Record targets = Value::list();
  if (!isMine(Player::Witch)) return targets;
  const auto offer = [&targets](int seat, Potion type) {
    targets.add(Value::map({{"seatId", seat}, {"type", int(type)}}));
  };
  // If she is the victim herself, in seat 5 say, day 1 offers {5, Rescue} and day 2 {5, Lost}.
  if (!m_hasRescued) offer(m_killed, m_killed == m_table.mySeat && m_table.day > 1 ? Lost : Rescue);
  for (const int seat : m_hasPoisoned ? std::vector<int>() : m_table.living()) {
    // While she can still rescue she knows the victim, and he isn't offered for poison. Later he
    // must be in the list like the others, or his absence would give him away.
    if (seat != m_table.mySeat && (seat != m_killed || m_hasRescued)) offer(seat, Poison);
  }
  return targets;
}

Value WerewolfNight::victims() const {
  return isMine(Player::LoveSaint) ? Value::list({Value::map({{"seatId", m_killed}})}) : Value::list();
}

void WerewolfNight::give(Potion potion, int seat) {
  if (potion == Poison) m_poisoned = seat, m_hasPoisoned = true;
  // The seat is ignored here: it is the night's victim who is rescued. With m_killed at 0, end()
  // finds nobody for the wolves.
  if (potion == Rescue) m_rescued = std::exchange(m_killed, 0), m_hasRescued = true;
}

// ---- What is over

void WerewolfNight::packSleeps() {
  // Needs the wolves' choices still on the table. A tie counts as 0, and nobody is killed.
  m_killed = m_table.counted();
  m_report.add(WerewolfReport::WolvesChose, {m_killed});
  if (m_table.seatOf(Player::Seer)) seerSleeps();
  if (m_table.seatOf(Player::Savior)) saviorSleeps();
}

// He checks somebody whom he doesn't know yet.
void WerewolfNight::seerSleeps() {
  const int seer = m_table.seatOf(Player::Seer);
  if (!isMine(Player::Seer)) {
    // Gives 0 once he has checked everybody else alive; the report then gets seat 0 and camp 0.
    m_checked = m_table.pick([&](const Player& player) {
      return player.alive() && player.checkedBy != seer && m_table.seatOf(player) != seer;
    });
  }
  // This mark is how the seer's later talk and votes know the camp.
  if (m_checked) m_table.at(m_checked).checkedBy = seer;
  m_report.add(WerewolfReport::SeerChecked, {m_checked, m_checked ? m_table.at(m_checked).camp() : 0});
}

void WerewolfNight::saviorSleeps() {
  if (!isMine(Player::Savior)) {
    m_guarded =
        m_table.pick([&](const Player& player) { return player.alive() && m_table.seatOf(player) != m_lastGuarded; });
  }
  m_report.add(WerewolfReport::SaviorGuarded, {m_guarded});
}

// Without a phone she rescues the first who is killed, unless there is a saint, who comes first.
void WerewolfNight::witchSleeps() {
  // Doesn't look whether a witch lives, so call it only while one does.
  const bool waits = isMine(Player::Witch) || m_hasRescued || m_table.seatOf(Player::LoveSaint);
  if (m_killed && !waits) give(Rescue, m_killed);
  if (m_rescued) m_report.add(WerewolfReport::WitchGave, {Rescue, m_rescued});
  // When she has used neither potion, poison for seat 0 is reported, so that each call leaves an
  // entry.
  if (m_poisoned || !m_rescued) m_report.add(WerewolfReport::WitchGave, {Poison, m_poisoned});
}

// Whom he saves, he dies for. Without a phone he does so for those who have a skill.
void WerewolfNight::saintSleeps() {
  const int saint = m_table.seatOf(Player::LoveSaint);
  // Needs a living saint and a victim: at(0) lies outside the list, and a missing choice reads as
  // 0, which would match an empty m_killed.
  const bool saves =
      isMine(Player::LoveSaint) ? m_table.chosen[saint] == m_killed : m_table.at(m_killed).role != Player::Villager;
  m_report.add(WerewolfReport::SaintSaved, {saves ? m_killed : 0});
  if (saves) m_killed = saint, m_killedHow = Player::BySaving;
}

// Before she is heard it is clear who dies tonight, and those don't count.
bool WerewolfNight::bearRoars() {
  const int bear = m_table.seatOf(Player::Bear), count = int(m_table.players.size());
  const auto isLeft = [this](int seat) {
    // Must agree with end(): the savior's guard helps against the wolves, but not against poison.
    const bool dies = seat == m_poisoned || (seat == m_killed && seat != m_guarded);
    return m_table.at(seat).alive() && !dies;
  };
  const auto nearest = [&](int step) {
    int seat = bear;
    // Seats go round in a circle, and adding count keeps the remainder from being negative. Of 8
    // seats, 1 after seat 8 gives 16 % 8 + 1 = 1, and 1 before seat 1 gives 7 % 8 + 1 = 8. The
    // walk ends at the bear herself when nobody else is left, so she must be alive and have a
    // seat.
    do seat = (seat - 1 + step + count) % count + 1;
    while (seat != bear && !isLeft(seat));
    return seat;
  };
  m_table.besideBear = {nearest(1), nearest(-1)};
  m_table.bearRoared =
      std::ranges::any_of(m_table.besideBear, [this](int seat) { return m_table.at(seat).role == Player::Wolf; });
  m_report.add(m_table.bearRoared ? WerewolfReport::BearRoared : WerewolfReport::BearWasSilent);
  return m_table.bearRoared;
}

std::vector<int> WerewolfNight::end() {
  std::vector<int> dead;
  // If seat 3 is both killed and guarded, the first pair becomes 0, but poison for 3 still counts.
  for (const auto& [seat, death] :
       {std::pair(m_killed == m_guarded ? 0 : m_killed, m_killedHow), {m_poisoned, int(Player::ByPoison)}}) {
    // Somebody killed and poisoned in one night is dead by the second pair, so he is listed once
    // and keeps the first cause.
    if (!seat || !m_table.at(seat).alive()) continue;
    m_table.at(seat).death = death;
    dead.push_back(seat);
  }
  m_report.add(WerewolfReport::Died, dead);
  return dead;
}

}  // namespace kx::service
