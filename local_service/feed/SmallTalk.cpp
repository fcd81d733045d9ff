/*
 * Deals texts from a shuffled round and refills it from the whole list when it is used up.
 */
#include "local_service/feed/SmallTalk.h"

#include <algorithm>
#include <utility>

namespace kx::service {

std::string SmallTalk::next() {
  if (m_left.empty()) {
    for (const Value& text : m_texts.items()) m_left.push_back(text.text());
    if (m_left.empty()) return "";
    std::ranges::shuffle(m_left, m_chance);
    // Otherwise a new round could open with the text just said.
    if (m_left.back() == m_said) std::swap(m_left.front(), m_left.back());
  }
  m_said = std::move(m_left.back());
  m_left.pop_back();
  return m_said;
}

}  // namespace kx::service
