#include "local_service/feed/Replies.h"

#include <algorithm>

#include "local_service/feed/Meanings.h"

namespace kx::service {

std::string introduce(const Value& person) { return person["name"].text() + "。" + person["desc"].text(); }

Replies::Replies(const Value& lists, unsigned draw) {
  for (const auto& [meaning, answers] : lists.entries()) m_lists.try_emplace(std::string(meaning), answers, draw++);
}

std::string Replies::to(std::string_view meaning) {
  for (const std::string_view list :
       {meaning, std::string_view(isQuestion(meaning) ? "asked" : "told"), std::string_view("told")}) {
    if (std::string answer = exactly(list); !answer.empty()) return answer;
  }
  return "";
}

// Several lists may have the same words.
std::string Replies::exactly(std::string_view meaning) {
  constexpr int Remembered = 10;
  const auto found = m_lists.find(meaning);
  if (found == m_lists.end()) return "";
  std::string answer = found->second.next();
  for (int tries = 0; tries < Remembered && std::ranges::count(m_latest, answer) > 0; ++tries)
    answer = found->second.next();
  m_latest.push_back(answer);
  if (m_latest.size() > Remembered) m_latest.pop_front();
  return answer;
}

}  // namespace kx::service
