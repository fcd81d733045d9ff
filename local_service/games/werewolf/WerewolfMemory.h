#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "local_service/games/werewolf/WerewolfTable.h"
#include "local_service/games/werewolf/WerewolfTalk.h"
#include "platform/values/Value.h"

namespace kx::service {

// What the people at a table remember of their game, and tell whoever asks. Who is what they say only when it is over;
// until then all are good men.
class WerewolfMemory {
 public:
  using CallSeat = std::function<std::string(int seat)>;  // as whoever tells it does

  WerewolfMemory(const WerewolfTable& table, const WerewolfTalk& talk) : m_table(table), m_talk(talk) {}

  void beginGame();
  void nightEnded(const std::vector<int>& dead) { m_dead = dead; }
  void voted(int out);  // as the table has chosen
  void gameEnded(int winner, int best);

  Record facts(std::string_view user, const CallSeat& call) const;  // for `GameTalk`

 private:
  void tellOfPlayers(Record known, std::string_view user, const CallSeat& call) const;
  void tellOfVotes(Record known, std::string_view user, const CallSeat& call) const;

  const WerewolfTable& m_table;
  const WerewolfTalk& m_talk;
  bool m_isRunning = false;
  std::vector<int> m_dead;  // of the last night
  int m_out = 0;            // by the last vote
  std::map<int, int> m_votes;
  int m_winner = 0, m_best = 0;
};

}  // namespace kx::service
