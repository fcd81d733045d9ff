#include "local_service/feed/Replies.h"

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

std::string Replies::exactly(std::string_view meaning) {
  const auto found = m_lists.find(meaning);
  return found == m_lists.end() ? "" : found->second.next();
}

}  // namespace kx::service
