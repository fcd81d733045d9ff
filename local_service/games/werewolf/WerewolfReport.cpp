/*
 * Gathers the events of a game as numbered entries, and closes them with everybody's score and the
 * best player. end() adds the winner as the last entry, so call it once, after all else is
 * reported.
 */
#include "local_service/games/werewolf/WerewolfReport.h"

namespace kx::service {

void WerewolfReport::add(Entry entry, const std::vector<int>& params) {
  Record list = Value::list();
  for (const int param : params) list.add(param);
  m_entries.add(Value::map({{"type", int(entry)}, {"params", list}}));
}

Value WerewolfReport::end(const WerewolfTable& table, int winner) {
  constexpr int ForWinning = 10, ForPlaying = 2, ForLiving = 3;
  add(Won, {winner});
  Record scores = Value::list();
  int best = 0, most = 0;
  for (const WerewolfPlayer& player : table.players) {
    // A living winner gets 13, a dead one 10, a living loser 5, a dead one 2.
    const int score = (player.camp() == winner ? ForWinning : ForPlaying) + (player.alive() ? ForLiving : 0);
    scores.add(Value::map({{"seatId", table.seatOf(player)}, {"score", score}}));
    // Among equals the lowest seat stays best.
    if (score > most) best = table.seatOf(player), most = score;
  }
  return Value::map({{"logs", m_entries}, {"scores", scores}, {"mvp", best}});
}

}  // namespace kx::service
