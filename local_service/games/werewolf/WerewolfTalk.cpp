#include "local_service/games/werewolf/WerewolfTalk.h"

#include "local_service/fill.h"

namespace kx::service {

Value WerewolfTalk::speech(int seat, std::string_view occasion) {
  const int named = suspect(seat);
  const Value line = m_phrases.next(m_speeches[occasion], m_table.random());
  if (line.isMap()) m_named[seat] = named;
  return fill(line, Value::map({{"suspect", named}}));
}

// Most of them go with the talk of the day, so that somebody is voted out. Of the others some keep their own word.
int WerewolfTalk::voteOf(int seat, int sheriff) {
  constexpr unsigned All = 10, WithTheTalk = 6, WithTheirWord = 8;
  const unsigned mood = unsigned(m_table.random() % All);
  const auto own = m_named.find(seat);
  const int named = mood < WithTheTalk                             ? talkedAbout(sheriff)
                    : mood < WithTheirWord && own != m_named.end() ? own->second
                                                                   : 0;
  return named && m_table.at(named).alive() && mayAccuse(seat, named) ? named : suspect(seat);
}

// Whom most have named. The sheriff's word counts twice.
int WerewolfTalk::talkedAbout(int sheriff) const {
  std::map<int, int> words;
  int most = 0;
  for (const auto& [speaker, named] : m_named) {
    words[named] += speaker == sheriff ? 2 : 1;
    if (words[named] >= words[most]) most = named;
  }
  return most;
}

// Some go with the others, some have listened well, more of them each day, and the rest guess.
int WerewolfTalk::suspect(int seat) {
  constexpr unsigned All = 10, Followers = 4;
  const unsigned listeners = 4 + 2 * unsigned(m_table.day);
  const auto others = [&](const WerewolfPlayer& player) {
    return player.alive() && mayAccuse(seat, m_table.seatOf(player));
  };
  const auto wolves = [&](const WerewolfPlayer& player) { return others(player) && player.role == WerewolfRole; };
  const unsigned mood = unsigned(m_table.random() % All);
  if (mood < Followers) return m_table.agree(others);
  const int found = mood < Followers + listeners ? m_table.pick(wolves) : 0;
  return found ? found : m_table.pick(others);
}

// A wolf knows better than to name his own.
bool WerewolfTalk::mayAccuse(int seat, int other) const {
  return seat != other && !(m_table.at(seat).role == WerewolfRole && m_table.at(other).role == WerewolfRole);
}

}  // namespace kx::service
