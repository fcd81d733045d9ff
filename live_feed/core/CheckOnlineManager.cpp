#include "live_feed/core/CheckOnlineManager.h"

#include <algorithm>
#include <utility>

#include "foundation/events/EventBus.h"
#include "live_feed/core/DynamicRequest.h"
#include "live_feed/core/LiveContext.h"
#include "platform/Host.h"
#include "platform/services/HostConfig.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"

namespace kx::live {
namespace {

// Older apps lack the setting and are not asked for it. 0: never.
double getCheckDynamicOnlineTime(const Host& host) {
  const bool isKnown = host.system.appVersion >= (host.system.isIos() ? 1474 : 3984);
  return isKnown && host.config.livePollSeconds ? host.config.livePollSeconds() : 0;
}

int getCheckOnlineMaxCount(const Host& host) {
  const int limit = host.config.livePollLimit ? host.config.livePollLimit() : 0;
  return limit > 0 ? limit : 300;
}

// Rows that are nobody keep their place, so that the positions in the answer are those of the list.
Value entryOf(const Value& row, const CheckOnlineManager::Question& question) {
  if (row["kanuid"].text().empty()) return Value::map({{"kanuid", "ignore"}});
  Record entry = Value::map();
  for (const std::string_view field : question.fields) {
    if (!field.empty()) entry.set(field, row[field]);
  }
  return entry;
}

}  // namespace

CheckOnlineManager::CheckOnlineManager(LiveContext& live, const Question& question,
                                       std::function<std::vector<Value>()> rows,
                                       std::function<void(const Value&)> changed)
    : m_live(live),
      m_question(question),
      m_rows(std::move(rows)),
      m_changed(std::move(changed)),
      m_timer(live.page().loop(), 0) {
  // What is on its way was said before.
  live.events().on<StreamerFollowed>(m_life, [this](const StreamerFollowed&) { m_asked.restart(); });
}

void CheckOnlineManager::doCheckOnLine(bool on) {
  m_timer.stop();
  const double seconds = on ? getCheckDynamicOnlineTime(m_live.host()) : 0;
  if (seconds <= 0) return;
  m_timer.interval(seconds);
  m_timer.start([this] { ask(); });
  if (m_isPaused) m_timer.pause();
}

void CheckOnlineManager::pause() {
  m_isPaused = true;
  m_timer.pause();
}

// On the page above somebody may have been followed, and time has passed.
void CheckOnlineManager::resume() {
  const bool isBack = std::exchange(m_isPaused, false) && m_timer.running();
  m_timer.resume();
  if (isBack) ask();
}

// Does not wait for the answer to the last question: each is compared with the rows as they are when it comes.
void CheckOnlineManager::ask() {
  std::vector<Value> rows = m_rows();
  rows.resize(std::min(rows.size(), std::size_t(getCheckOnlineMaxCount(m_live.host()))));
  Record entries = Value::list();
  for (const Value& row : rows) entries.add(entryOf(row, m_question));
  m_live.api().fetchData(m_question.path, Value::map({{"data", toJson(Value::map({{m_question.asked, entries}}))}}),
                         m_asked, [this](const ApiReply& reply) {
                           if (reply.ok) m_changed(reply.data[m_question.answered]);
                         });
}

}  // namespace kx::live
