#pragma once
#include <map>
#include <string_view>

#include "local_service/core/Phrases.h"
#include "local_service/games/werewolf/WerewolfTable.h"

namespace kx::service {

// What the players without a phone say of each other, and whom they vote for after it.
class WerewolfTalk {
 public:
  // `speeches` are what people say, "first" of all, "later", as candidates for the "badge" and as their "last" words.
  // Some fit only the first half of a round ("later_early"), the second ("later_late"), the day after a vote
  // ("later_after_vote"), or a morning without news ("later_quiet"). A "bear" who has roared says so.
  WerewolfTalk(WerewolfTable& table, const Value& speeches) : m_table(table), m_speeches(speeches) {}

  void beginGame() { m_named.clear(); }
  void accuse(int seat, int other) { m_named[seat] = {other, m_table.day}; }
  void voted();  // as the table has chosen, and last words go on about the same
  Value speech(int seat, std::string_view occasion, bool isEarly);
  int voteOf(int seat, int sheriff);
  int accusedBy(int seat) const;       // whom he has named last, if he lives
  int accusedTodayBy(int seat) const;  // the same, but nobody of yesterday
  int shotOf(int hunter);              // the same, or somebody else
  int heirOf(int sheriff);             // nobody whom he has named

 private:
  int suspect(int seat);
  int wolfKnownTo(int seat);
  int bearsSuspect(int bear);
  bool isBesideBear(int seat, int other) const;  // nobody is, when somebody else sits there
  int talkedAbout(int sheriff) const;
  bool mayAccuse(int seat, int other) const;

  WerewolfTable& m_table;
  const Value m_speeches;
  struct Named {
    int seat = 0, day = 0;
  };
  Named namedBy(int seat) const;

  std::map<int, Named> m_named;  // the last, by the speaker's seat
  Phrases m_phrases;
};

}  // namespace kx::service
