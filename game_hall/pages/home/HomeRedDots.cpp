/*
 * Weighs what pushes and list replies have reported against the marks that the preferences keep of
 * the last look, and answers whether the dot is due. The state is filled from three sides, and the
 * last writer wins for a level. Marks are only read here, so a newer mark takes effect at the next
 * question.
 */
#include "game_hall/pages/home/HomeRedDots.h"

#include <algorithm>
#include <iterator>

#include "platform/services/TextStore.h"

namespace kx::hall {

const HomeRedDots::News HomeRedDots::Times[] = {
    {"KX_WOLF_SAVE_RELATION_KEY", "0", &RedDotNews::friends},    {"friendShipApplyListTime", "0", &RedDotNews::applies},
    {"friendShipMessageListTime", "0", &RedDotNews::messages},   {"KX_WOLF_SAVE_Time_Car_KEY", "0", &RedDotNews::cars},
    {"KX_WOLF_SAVE_Time_Family_KEY", "-1", &RedDotNews::family},
};

bool HomeRedDots::isShown() const {
  const auto mark = [this](std::string_view key, std::string_view otherwise) {
    // Text that is no number falls back to the same default as a missing mark.
    return Value(m_preferences.get(key, otherwise)).num(Value(otherwise).num());
  };
  const double seenLevel = mark("KX_WOLF_SAVE_Nobility_time", "0");
  // A missing mark reads as 0 and makes a timed level new; with time 9, mark 5 shows the dot and
  // mark 9 does not.
  const bool newLevel = m_level.num() > 0 && !m_levelTime.isNone() && (seenLevel == 0 || seenLevel < m_levelTime.num());
  const bool newTime = std::ranges::any_of(Times, [&](const News& news) {
    return m_news.*news.time > 0 && mark(news.mark, news.otherwise) < double(m_news.*news.time);
  });
  // This last mark must be exactly 1: until then the dot shows without any news.
  return newLevel || newTime || m_news.messageType == 4 || m_news.familyTask == 1 || m_news.teacherTask == 1 ||
         m_news.sword == 1 || mark("KX_WOLF_SAVE_Time_FamilyFirst_KEY", "0") != 1;
}

void HomeRedDots::listCame(const Value& data) {
  if (const Value nobility = data["nobility"]) {
    m_level = nobility["before_level"].num();
    m_levelTime = nobility["timestamp"].num();
  }
  const Value dots = data["red_dot"];
  // A reply without this part leaves the times from pushes standing.
  if (!dots) return;
  m_news.friends = dots["friend_time"].whole();
  m_news.cars = dots["car_time"].whole();
  m_news.family = dots["family_time"].whole();
  m_news.familyTask = int(dots["family_task_red_dot"].num());
  m_news.teacherTask = int(dots["teacher_task_red_dot"].num());
  m_news.applies = dots["friend_apply_time"].whole();
  m_news.messages = dots["friend_record_time"].whole();
}

void HomeRedDots::levelCame(const Value& level) {
  // Values that are not positive keep what was known, unlike in listCame.
  if (level["timestamp"].num() > 0) m_levelTime = level["timestamp"].num();
  if (level["before_level"].num() > 0) m_level = level["before_level"].num();
}

}  // namespace kx::hall
