#pragma once
#include <string>
#include <string_view>

#include "platform/values/Value.h"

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

  void pushed(const Value& push);      // "type", and "timestamp" or "is_show"
  void listCame(const Value& data);    // "nobility" and "red_dot"
  void levelCame(const Value& level);  // "timestamp" and "before_level"
  void appeared() { m_messageType = 0; }

 private:
  struct News {
    std::string_view mark;       // what the phone keeps of the last look
    std::string_view otherwise;  // before the first
    std::int64_t HomeRedDots::*time;
  };
  static const News Times[];

  TextStore& m_preferences;
  int m_messageType = 0;
  Value m_level, m_levelTime;
  std::int64_t m_friends = 0, m_cars = 0, m_family = 0, m_applies = 0, m_messages = 0;
  int m_familyTask = 0, m_teacherTask = 0, m_sword = 0;
};

}  // namespace kx::hall
