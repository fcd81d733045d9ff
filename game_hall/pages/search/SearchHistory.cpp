/*
 * Stores a user's searched numbers as one JSON list in the preferences and reads it afresh on each
 * call, so nothing is cached here.
 */
#include "game_hall/pages/search/SearchHistory.h"

#include "platform/services/TextStore.h"
#include "platform/values/Json.h"

namespace kx::hall {

SearchHistory::SearchHistory(TextStore& preferences, std::string_view user)
    : m_preferences(preferences), m_key("savesearchlistKey" + std::string(user)) {}

std::vector<std::string> SearchHistory::read() const {
  std::vector<std::string> numbers;
  const Value kept = parseJson(m_preferences.get(m_key, ""));
  // Text that holds no JSON list counts as no history, so add() starts over.
  if (!kept.isList()) return numbers;
  for (const Value& number : kept.items()) numbers.push_back(number.text());
  return numbers;
}

void SearchHistory::add(std::string_view number) const {
  std::vector<std::string> numbers = read();
  std::erase(numbers, number);
  // Comes after the erase, so a known number moves to the end without pushing another one out.
  if (numbers.size() >= Most) numbers.erase(numbers.begin());
  Record kept = Value::list();
  for (const std::string& other : numbers) kept.add(other);
  m_preferences.set(m_key, toJson(kept.add(number)));
}

void SearchHistory::clear() const { m_preferences.set(m_key, ""); }

}  // namespace kx::hall
