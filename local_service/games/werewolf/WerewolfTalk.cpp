#include "local_service/games/werewolf/WerewolfTalk.h"

#include <algorithm>
#include <string>

#include "local_service/core/fill.h"

namespace kx::service {

Value WerewolfTalk::speech(int seat, std::string_view occasion, bool isEarly) {
  const int today = accusedTodayBy(seat), named = today && mayAccuse(seat, today) ? today : suspect(seat);
  const bool isAfterVote = m_table.lastVote > 0 && m_table.lastVote == m_table.day - 1;
  const bool speaksAsBear = occasion != "last" && m_table.bearRoared && isBesideBear(seat, named);
  Record lines = m_speeches[speaksAsBear ? "bear" : occasion].copy();
  const auto addThose = [&](std::string_view fitting) {
    for (const Value& line : m_speeches[std::string(occasion).append(fitting)].items()) lines.add(line);
  };
  if (!speaksAsBear) {
    addThose(isEarly ? "_early" : "_late");
    if (isAfterVote) addThose("_after_vote");
    if (!m_table.bearRoared) addThose("_quiet");
  }
  const Value line = m_phrases.next(lines, m_table.random());
  if (line.isMap()) accuse(seat, named);
  return fill(line, Value::map({{"suspect", named}}));
}

void WerewolfTalk::voted() {
  for (const auto& [seat, other] : m_table.chosen) {
    if (other) accuse(seat, other);
  }
}

// Whoever has named somebody today votes for him, but for a few who let themselves be talked round. Most of the others
// go with the talk of the day, so that somebody is voted out.
int WerewolfTalk::voteOf(int seat, int sheriff) {
  constexpr unsigned All = 10, WithTheirWord = 9, WithTheTalk = 9;
  if (const int wolf = wolfKnownTo(seat)) return wolf;
  const auto isOpen = [&](int other) { return other && m_table.at(other).alive() && mayAccuse(seat, other); };
  const unsigned mood = unsigned(m_table.random() % All);
  const Named own = namedBy(seat);
  if (own.day == m_table.day && isOpen(own.seat) && mood < WithTheirWord) return own.seat;
  const int talked = talkedAbout(sheriff);
  return isOpen(talked) && mood < WithTheTalk ? talked : suspect(seat);
}

int WerewolfTalk::accusedBy(int seat) const {
  const int named = namedBy(seat).seat;
  return named && m_table.at(named).alive() ? named : 0;
}

int WerewolfTalk::accusedTodayBy(int seat) const { return namedBy(seat).day == m_table.day ? accusedBy(seat) : 0; }

int WerewolfTalk::shotOf(int hunter) {
  const int named = accusedBy(hunter);
  return named ? named : suspect(hunter);
}

int WerewolfTalk::heirOf(int sheriff) {
  const int distrusted = namedBy(sheriff).seat;
  return m_table.pick(
      [&](const WerewolfPlayer& player) { return player.alive() && m_table.seatOf(player) != distrusted; });
}

WerewolfTalk::Named WerewolfTalk::namedBy(int seat) const {
  const auto named = m_named.find(seat);
  return named == m_named.end() ? Named() : named->second;
}

// Whom most have named today. Between two the sheriff's word decides, and the bear's over all when she has roared.
int WerewolfTalk::talkedAbout(int sheriff) const {
  const Named bears = namedBy(m_table.seatOf(WerewolfPlayer::Bear));
  if (m_table.bearRoared && bears.day == m_table.day) return bears.seat;
  constexpr int One = 2;  // so that the sheriff's is more than one word, and less than two
  std::map<int, int> words;
  int most = 0;
  for (const auto& [speaker, named] : m_named) {
    if (named.day != m_table.day) continue;
    words[named.seat] += speaker == sheriff ? One + 1 : One;
    if (words[named.seat] >= words[most]) most = named.seat;
  }
  return most;
}

// Some go with the others, more of them at a large table, and the rest have listened well. So both sides win as often.
int WerewolfTalk::suspect(int seat) {
  constexpr unsigned All = 10;
  const unsigned followers = unsigned(m_table.players.size() - 4) / 2;  // of ten
  const auto others = [&](const WerewolfPlayer& player) {
    return player.alive() && mayAccuse(seat, m_table.seatOf(player));
  };
  const auto wolves = [&](const WerewolfPlayer& player) { return others(player) && player.camp() == Wolves; };
  if (const int wolf = wolfKnownTo(seat)) return wolf;
  if (const int neighbour = m_table.bearRoared ? bearsSuspect(seat) : 0) return neighbour;
  if (m_table.random() % All < followers) {
    const int talked = talkedAbout(0);
    return talked && others(m_table.at(talked)) ? talked : m_table.agree(others);
  }
  const int found = m_table.pick(wolves);
  return found ? found : m_table.pick(others);
}

bool WerewolfTalk::isBesideBear(int seat, int other) const {
  return m_table.at(seat).role == WerewolfPlayer::Bear && std::ranges::count(m_table.besideBear, other) > 0;
}

// Whom she has named yesterday, as long as he lives.
int WerewolfTalk::bearsSuspect(int bear) {
  const auto fits = [&](const WerewolfPlayer& player) {
    return player.alive() && isBesideBear(bear, m_table.seatOf(player));
  };
  const int named = namedBy(bear).seat;
  return named && fits(m_table.at(named)) ? named : m_table.pick(fits);
}

int WerewolfTalk::wolfKnownTo(int seat) {
  return m_table.pick([seat](const WerewolfPlayer& player) {
    return player.alive() && player.checkedBy == seat && player.camp() == Wolves;
  });
}

// A wolf knows better than to name his own, a seer whom he has found to be a good man, and a silent bear who sits
// beside her.
bool WerewolfTalk::mayAccuse(int seat, int other) const {
  const WerewolfPlayer &accuser = m_table.at(seat), &accused = m_table.at(other);
  const bool isTrusted = accused.camp() == Wolves ? accuser.camp() == Wolves : accused.checkedBy == seat;
  const bool isCleared = !m_table.bearRoared && isBesideBear(seat, other);
  return seat != other && !isTrusted && !isCleared;
}

}  // namespace kx::service
