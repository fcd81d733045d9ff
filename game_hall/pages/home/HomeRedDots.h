#pragma once
#include <string>
#include <string_view>

#include "game_hall/core/RedDotNews.h"

namespace kx {
class TextStore;
}

namespace kx::hall {

// What is new for the user, from pushes and from the replies of the lists. Times are seconds, as the server counts
// them.
class HomeRedDots {
 public:
  explicit HomeRedDots(TextStore& preferences) : m_preferences(preferences) {}

  // Whether the "more" button of the home page has its dot.
  bool isShown() const;

  void pushed(const Value& push) { m_news.pushed(push); }
  void listCame(const Value& data);    // "nobility" and "red_dot"
  void levelCame(const Value& level);  // "timestamp" and "before_level"
  void appeared() { m_news.messageType = 0; }

 private:
  struct News {
    std::string_view mark;       // what the phone keeps of the last look
    std::string_view otherwise;  // before the first
    std::int64_t RedDotNews::*time;
  };
  static const News Times[];

  TextStore& m_preferences;
  RedDotNews m_news;
  Value m_level, m_levelTime;
};

}  // namespace kx::hall
