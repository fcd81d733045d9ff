/*
 * Deals texts from the back of m_left into m_said, and refills from there when a round ends.
 */
#include "local_service/core/SmallTalk.h"

#include <algorithm>
#include <utility>

namespace kx::service {

SmallTalk::SmallTalk(const Value& texts, unsigned draw) : m_chance(draw + 1) {
  m_chance.discard(2);  // which hardly differ from those of the next draw
  for (const Value& text : texts.items()) m_left.push_back(text.text());
  std::ranges::shuffle(m_left, m_chance);
}

std::string SmallTalk::next() {
  if (m_left.empty()) {
    // Reversed, so what was said first comes first again: a, b, c, d becomes d, c, b, a, and a and
    // b stay in the half dealt first.
    m_left.assign(m_said.rbegin(), m_said.rend());
    m_said.clear();
    const auto middle = m_left.begin() + std::ptrdiff_t(m_left.size() / 2);
    std::shuffle(m_left.begin(), middle, m_chance);
    std::shuffle(middle, m_left.end(), m_chance);
  }
  if (m_left.empty()) return "";
  m_said.push_back(std::move(m_left.back()));
  m_left.pop_back();
  return m_said.back();
}

}  // namespace kx::service
