#pragma once
#include <deque>
#include <functional>

#include "game_room/parts/chat/ChatLine.h"

namespace kx::room {

// Lines that wait to be shown. Special ones go first; a flood leaves the newest.
class WaitingLines {
 public:
  static constexpr int Most = 600, Kept = 300;

  void add(ChatLinePtr line, bool special);
  ChatLines take(int most);
  void remove(const std::function<bool(const ChatLine&)>& unwanted);
  bool empty() const { return m_special.empty() && m_normal.empty(); }

 private:
  std::deque<ChatLinePtr> m_special, m_normal;
};

}  // namespace kx::room
