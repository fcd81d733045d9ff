/*
 * Chooses what somebody answers to a meaning. Questions about a fact go to introduce(), which
 * reads the person's record, and everything else is drawn from lists of texts, one SmallTalk for
 * each. All draws pass through exactly(), so the memory of the latest answers is shared by the
 * lists.
 */
#include "local_service/feed/Replies.h"

#include <algorithm>

#include "local_service/feed/Meanings.h"
#include "platform/values/Text.h"

namespace kx::service {
namespace {

constexpr std::string_view Facts[] = {"city", "age", "sign", "sex", "likes"};

// The words before what he tells; empty when nobody knows it.
std::string told(std::string_view before, const std::string& fact) {
  return fact.empty() ? "" : std::string(before) + fact;
}

std::string ageOf(const Value& person) { return person["age"].whole() > 0 ? person["age"].text() + "岁" : ""; }
std::string tagsOf(const Value& person) { return replaced(person["tags"].text(), ",", "、"); }

}  // namespace

std::string introduce(const Value& person, std::string_view asked) {
  const std::string desc = person["desc"].text(), city = person["profile"]["city"].text();
  const bool isHidden = person["maskState"].whole() == 1;
  if (asked == "who") {
    std::string introduction = person["name"].text() + told("。", desc);
    // Someone masked gives only his name and description. Others add age, city and tags just when
    // they have no description.
    if (isHidden || !desc.empty()) return introduction;
    for (const std::string& fact : {ageOf(person), told("在", city), tagsOf(person)}) introduction += told("，", fact);
    return introduction;
  }
  if (isHidden) return "";
  if (asked == "city") return told("我在", city);
  if (asked == "age") return ageOf(person);
  if (asked == "sign") return person["constellation"].text();
  if (asked == "sex") return person["sex"].text() == "F" ? "女生" : person["sex"].text() == "M" ? "男生" : "";
  if (!desc.empty()) return "主页上写着呢：" + desc;
  const std::string tags = tagsOf(person);
  return tags.empty() ? "" : tags + "，这就是我";
}

Replies::Replies(const Value& lists, unsigned draw) {
  // Each list gets a draw of its own, so that they aren't shuffled alike.
  for (const auto& [meaning, answers] : lists.entries()) m_lists.try_emplace(std::string(meaning), answers, draw++);
}

std::string Replies::to(std::string_view meaning) {
  // From the meaning itself to the most general list. For what is no question "told" is tried
  // twice, which does no harm.
  for (const std::string_view list :
       {meaning, std::string_view(isQuestion(meaning) ? "asked" : "told"), std::string_view("told")}) {
    if (std::string answer = exactly(list); !answer.empty()) return answer;
  }
  return "";
}

std::string Replies::to(std::string_view meaning, const Value& person) {
  if (std::ranges::count(Facts, meaning) == 0) return replaced(to(meaning), "%", introduce(person));
  const std::string answer = introduce(person, meaning);
  // A fact that he doesn't show is answered like a question about himself.
  return answer.empty() ? to("yours") : answer;
}

// Several lists may have the same words.
std::string Replies::exactly(std::string_view meaning) {
  constexpr int Remembered = 10;
  const auto found = m_lists.find(meaning);
  if (found == m_lists.end()) return "";
  std::string answer = found->second.next();
  // Ends after ten tries, because a list may have nothing but remembered texts. Then one of them
  // comes again.
  for (int tries = 0; tries < Remembered && std::ranges::count(m_latest, answer) > 0; ++tries)
    answer = found->second.next();
  m_latest.push_back(answer);
  if (m_latest.size() > Remembered) m_latest.pop_front();
  return answer;
}

}  // namespace kx::service
