/*
 * Tells the news of the hall by a chain of timers: begin starts it, and each call of next waits
 * for the following piece, round and round.
 */
#include "local_service/answers/hall/HallNews.h"

#include <utility>

#include "local_service/core/fill.h"
#include "platform/time/Loop.h"

namespace kx::service {

HallNews::HallNews(Loop& loop, Value news, Links links)
    : m_loop(loop), m_news(std::move(news)), m_links(std::move(links)) {}

void HallNews::begin() {
  // Later logins find m_isRunning set, so there is never a second chain. An empty list starts
  // none, which next relies on when it divides by the size.
  if (!m_news.empty() && !std::exchange(m_isRunning, true)) wait(m_news[0]["after"].num());
}

void HallNews::wait(double seconds) {
  m_loop.after(seconds, m_life, [this] { next(); });
}

void HallNews::next() {
  constexpr double LookAgain = 10;
  if (!m_links.isInHall()) return wait(LookAgain);
  const bool isOld = m_news[m_next]["once"].flag() && m_told.contains(m_next);
  const Value news = isOld ? Value() : fill(Value::list({m_news[m_next]["data"]}), m_links.known());
  if (!news.empty()) {  // some make sense only now and then
    m_told.insert(m_next);
    m_links.tell(news[0]);
  }
  m_next = (m_next + 1) % m_news.size();
  wait(m_news[m_next]["after"].num());
}

}  // namespace kx::service
