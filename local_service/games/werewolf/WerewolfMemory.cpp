/*
 * Keeps the last night's dead, the last vote and the result of a werewolf game, and turns them
 * into named facts for whoever asks. Nights, votes and the end hand in their outcome; the rest is
 * read from the table and the talk at the time of asking. facts() starts one record and passes it
 * on to tellOfPlayers() and tellOfVotes(), which rely on a copied Record sharing its entries.
 */
#include "local_service/games/werewolf/WerewolfMemory.h"

#include "local_service/games/GameTalk.h"

namespace kx::service {
namespace {

// Indexed by WerewolfPlayer::Role, so the order must follow that enum. The empty name at 7 keeps
// the place of a number without a role, so that 8 still finds the bear.
constexpr const char* RoleNames[] = {"", "狼人", "平民", "预言家", "猎人", "女巫", "守卫", "", "熊", "情圣"};

std::string called(const std::vector<int>& seats, const WerewolfMemory::CallSeat& call) {
  std::vector<std::string> names;
  for (const int seat : seats) names.push_back(call(seat));
  return listed(names);
}

}  // namespace

void WerewolfMemory::beginGame() {
  m_isRunning = true;
  m_dead.clear();
  m_votes.clear();
  m_out = 0;
}

void WerewolfMemory::voted(int out) {
  m_out = out;
  // A copy, because the table holds the choices of the current stage only.
  m_votes = m_table.chosen;
}

void WerewolfMemory::gameEnded(int winner, int best) {
  m_isRunning = false;
  m_winner = winner;
  m_best = best;
}

Record WerewolfMemory::facts(std::string_view user, const CallSeat& call) const {
  Record known = Value::map({{"hasRoles", ""}});
  if (m_winner) known.set("winner", m_winner == Wolves ? "狼人" : "好人");
  if (m_table.day > 0) known.set(m_dead.empty() ? "nobodyDied" : "dead", called(m_dead, call));
  if (m_isRunning && m_table.day > 0) {
    // Whoever has no seat can't be out, and counts among those who talk.
    const bool isOut = m_table.me() && !m_table.me()->alive();
    known.set(isOut ? "youAreOut" : "talks", "").set("day", m_table.day).set("living", m_table.living().size());
    if (m_table.seatOf(WerewolfPlayer::Bear)) known.set(m_table.bearRoared ? "roared" : "silent", "");
  }
  tellOfPlayers(known, user, call);
  tellOfVotes(known, user, call);
  return known;
}

void WerewolfMemory::tellOfPlayers(Record known, std::string_view user, const CallSeat& call) const {
  std::vector<int> wolves;
  for (const WerewolfPlayer& player : m_table.players) {
    const int seat = m_table.seatOf(player);
    if (player.role == WerewolfPlayer::Wolf) wolves.push_back(seat);
    if (!m_isRunning) known.set(RoleNames[player.role], call(seat));
    if (player.user != user) continue;
    known.set("role", m_isRunning ? "好人" : RoleNames[player.role]);
    if (!m_isRunning) continue;
    known.set("plays", "");
    // Seat 0 comes back when he has named nobody today or the one he named is dead; then there is
    // no suspect to tell.
    if (const int suspect = m_talk.accusedTodayBy(seat)) known.set("suspect", call(suspect));
  }
  if (m_isRunning || wolves.empty()) return;
  known.set("guilty", called(wolves, call));
  if (m_best) known.set("best", call(m_best));
}

void WerewolfMemory::tellOfVotes(Record known, std::string_view user, const CallSeat& call) const {
  if (m_out) known.set("out", call(m_out));
  std::vector<int> against;
  for (const auto& [voter, seat] : m_votes) {
    // Abstentions are left out. This also keeps a person without a seat, whose mySeat is 0, from
    // seeming to be voted against.
    if (!seat) continue;
    if (m_table.at(voter).user == user) known.set("vote", call(seat));
    if (seat == m_table.mySeat) against.push_back(voter);
  }
  if (!against.empty()) known.set("againstYou", called(against, call));
}

}  // namespace kx::service
