/*
 * Keeps one vote at a time as a record of choices and counts. start() replaces whatever was there,
 * the person's choose() and the paces of goOn() both add to it through count(), and end() empties
 * it and names the winners.
 */
#include "local_service/feed/RadioVote.h"

#include <algorithm>
#include <utility>

#include "platform/values/Text.h"

namespace kx::service {

// Options without words are places that nobody filled.
void RadioVote::start(std::string_view title, const Value& options) {
  Record choices = Value::list();
  for (const Value& option : options.items()) {
    if (!trimmed(option.text()).empty()) choices.add(Value::map({{"text", option}, {"chosenCount", 0}}));
  }
  m_vote = Value::map({{"id", ++m_held}, {"title", title}, {"totalCount", 0}, {"choices", choices}});
  m_paces = 0;
}

void RadioVote::count(int choice) {
  Record chosen = m_vote.part("choices").part(choice);
  chosen.set("chosenCount", chosen["chosenCount"].whole() + 1);
  m_vote.set("totalCount", m_vote["totalCount"].whole() + 1);
}

bool RadioVote::choose(int choice) {
  // The mark "mine" goes with the record, so a new start() lets him vote again.
  if (!m_vote["choices"][choice - 1] || m_vote.has("mine")) return false;
  m_vote.set("mine", choice);
  count(choice - 1);
  return true;
}

bool RadioVote::goOn(int voters) {
  constexpr int Lasts = 50;  // paces
  const int choices = m_vote["choices"].size();
  // Spreads the votes unevenly but without chance: for three choices the first five paces give 0,
  // 1, 2, 1, 0.
  if (choices > 0 && m_vote["totalCount"].num() < voters) count((m_paces * m_paces + m_paces / 2) % choices);
  return ++m_paces < Lasts;
}

std::vector<std::string> RadioVote::end() {
  std::vector<std::string> won;
  // Starting at 1 keeps out choices that nobody took.
  std::int64_t most = 1;
  for (const Value& choice : std::exchange(m_vote, {})["choices"].items()) {
    const std::int64_t chosen = choice["chosenCount"].whole();
    if (chosen > most) won.clear();
    if (chosen >= most) won.push_back(choice["text"].text());
    most = std::max(most, chosen);
  }
  return won;
}

}  // namespace kx::service
