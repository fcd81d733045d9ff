/*
 * Files a pushed notice under the field that its type number selects, and leaves the other times
 * and flags as they were.
 */
#include "game_hall/core/RedDotNews.h"

#include <algorithm>

namespace kx::hall {

void RedDotNews::pushed(const Value& push) {
  const std::int64_t time = push["timestamp"].whole();
  const int shown = int(push["is_show"].num());
  messageType = int(push["type"].num());
  switch (messageType) {
    case 2: friends = time; break;
    case 5: cars = time; break;
    case 8: family = time; break;
    case 9: familyTask = shown; break;
    // A late push can't turn this back: 120 after 150 leaves 150.
    case 10: applies = std::max(applies, time); break;
    case 11: messages = std::max(messages, time); break;
    case 12: teacherTask = shown; break;
    case 13: sword = shown; break;
    default: break;
  }
}

}  // namespace kx::hall
