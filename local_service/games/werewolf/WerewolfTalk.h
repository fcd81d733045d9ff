#pragma once
#include <map>
#include <string_view>

#include "local_service/Phrases.h"
#include "local_service/games/werewolf/WerewolfTable.h"

namespace kx::service {

// What the players without a phone say of each other, and whom they vote for after it.
class WerewolfTalk {
 public:
  // `speeches` are what people say, "first" of all, "later", as candidates for the "badge" and as their "last" words.
  WerewolfTalk(WerewolfTable& table, const Value& speeches) : m_table(table), m_speeches(speeches) {}

  void forget() { m_named.clear(); }  // what was said yesterday
  Value speech(int seat, std::string_view occasion);
  int voteOf(int seat, int sheriff);

 private:
  int suspect(int seat);
  int talkedAbout(int sheriff) const;
  bool mayAccuse(int seat, int other) const;

  WerewolfTable& m_table;
  const Value m_speeches;
  std::map<int, int> m_named;  // by the speaker's seat
  Phrases m_phrases;
};

}  // namespace kx::service
