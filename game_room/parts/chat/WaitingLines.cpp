/*
 * Keeps two queues that are trimmed separately, so a flood of normal lines cannot push out special
 * ones. Within a queue the order of arrival is kept.
 */
#include "game_room/parts/chat/WaitingLines.h"

#include <algorithm>
#include <utility>

namespace kx::room {

void WaitingLines::add(ChatLinePtr line, bool special) {
  auto& lines = special ? m_special : m_normal;
  lines.push_back(std::move(line));
  // The 601st line triggers the cut: the oldest 301 go and 300 stay.
  if (lines.size() > Most) lines.erase(lines.begin(), lines.end() - Kept);
}

ChatLines WaitingLines::take(int most) {
  ChatLines taken;
  for (auto* lines : {&m_special, &m_normal}) {
    // The second queue gets only what the first left of `most`: with 10 special lines, take(20)
    // adds up to 10 normal ones.
    const auto end = lines->begin() + std::min(std::ptrdiff_t(lines->size()), most - std::ptrdiff_t(taken.size()));
    taken.insert(taken.end(), lines->begin(), end);
    lines->erase(lines->begin(), end);
  }
  return taken;
}

void WaitingLines::remove(const std::function<bool(const ChatLine&)>& unwanted) {
  for (auto* lines : {&m_special, &m_normal})
    std::erase_if(*lines, [&](const ChatLinePtr& line) { return unwanted(*line); });
}

}  // namespace kx::room
