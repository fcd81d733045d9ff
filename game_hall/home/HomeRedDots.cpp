/*
 * Collects the times and flags of what is new, from pushes and list replies, and compares them
 * with the marks stored on the phone to decide on one dot. The marks are only read here, so the
 * dot goes out once other code has stored a later look.
 */
#include "game_hall/home/HomeRedDots.h"

#include <algorithm>
#include <iterator>

#include "platform/services/TextStore.h"

namespace kx::hall {

// Pairs each stored mark with the member that holds the newest time. A new time counter that
// follows the same rule needs only a row here.
const HomeRedDots::News HomeRedDots::Times[] = {
    {"KX_WOLF_SAVE_RELATION_KEY", "0", &HomeRedDots::m_friends},
    {"friendShipApplyListTime", "0", &HomeRedDots::m_applies},
    {"friendShipMessageListTime", "0", &HomeRedDots::m_messages},
    {"KX_WOLF_SAVE_Time_Car_KEY", "0", &HomeRedDots::m_cars},
    {"KX_WOLF_SAVE_Time_Family_KEY", "-1", &HomeRedDots::m_family},
};

bool HomeRedDots::isShown() const {
  const auto mark = [this](std::string_view key, std::string_view otherwise) {
    return Value(m_preferences.get(key, otherwise)).num(Value(otherwise).num());
  };
  const double seenLevel = mark("KX_WOLF_SAVE_Nobility_time", "0");
  // A mark of 0 means the level was never looked at, so a positive level counts as new as soon as
  // any time for it has come. Otherwise the mark must be older than that time.
  const bool newLevel = m_level.num() > 0 && !m_levelTime.isNone() && (seenLevel == 0 || seenLevel < m_levelTime.num());
  const bool newTime = std::ranges::any_of(Times, [&](const News& news) {
    return this->*news.time > 0 && mark(news.mark, news.otherwise) < double(this->*news.time);
  });
  // The last mark works the other way round: the dot stays until the phone has stored a 1, so a
  // fresh install shows it.
  return newLevel || newTime || m_messageType == 4 || m_familyTask == 1 || m_teacherTask == 1 || m_sword == 1 ||
         mark("KX_WOLF_SAVE_Time_FamilyFirst_KEY", "0") != 1;
}

void HomeRedDots::pushed(const Value& push) {
  const std::int64_t time = push["timestamp"].whole();
  const int shown = int(push["is_show"].num());
  // Only the type of the latest push is kept, so the dot for type 4 lasts until another push or
  // appeared().
  m_messageType = int(push["type"].num());
  switch (m_messageType) {
    case 2: m_friends = time; break;
    case 5: m_cars = time; break;
    case 8: m_family = time; break;
    case 9: m_familyTask = shown; break;
    // Applications and messages never go back with a push: after 200 a late 150 leaves 200. The
    // times above simply take the new value.
    case 10: m_applies = std::max(m_applies, time); break;
    case 11: m_messages = std::max(m_messages, time); break;
    case 12: m_teacherTask = shown; break;
    case 13: m_sword = shown; break;
    default: break;
  }
}

void HomeRedDots::listCame(const Value& data) {
  if (const Value nobility = data["nobility"]) {
    m_level = nobility["before_level"].num();
    m_levelTime = nobility["timestamp"].num();
  }
  // Without this part the earlier times and flags stay. With it they are replaced even by smaller
  // values, except m_sword, which only a push sets.
  const Value dots = data["red_dot"];
  if (!dots) return;
  m_friends = dots["friend_time"].whole();
  m_cars = dots["car_time"].whole();
  m_family = dots["family_time"].whole();
  m_familyTask = int(dots["family_task_red_dot"].num());
  m_teacherTask = int(dots["teacher_task_red_dot"].num());
  m_applies = dots["friend_apply_time"].whole();
  m_messages = dots["friend_record_time"].whole();
}

void HomeRedDots::levelCame(const Value& level) {
  // A missing or zero field leaves the earlier value alone.
  if (level["timestamp"].num() > 0) m_levelTime = level["timestamp"].num();
  if (level["before_level"].num() > 0) m_level = level["before_level"].num();
}

}  // namespace kx::hall
