/*
 * Filters each page of rooms against one set of ids that lasts until a first page is loaded again,
 * and reports what it dropped in one trace for that page.
 */
#include "live_feed/page/RepeatDataTraceHelper.h"

#include "live_feed/core/LiveHomeTrace.h"
#include "platform/Host.h"
#include "platform/values/Json.h"

namespace kx::live {

Value RepeatDataTraceHelper::replaceReLoadData(const Value& rooms, const std::string& url) {
  m_seen.clear();
  return replaceLoadMoreData(rooms, url);
}

Value RepeatDataTraceHelper::replaceLoadMoreData(const Value& rooms, const std::string& url) {
  Record kept = Value::list(), dropped = Value::list();
  for (const Value& room : rooms.items()) add(room) ? kept.add(room) : dropped.add(room["roomid"]);
  if (!dropped.empty()) traceDuplicates(m_host, url, dropped, kept.size());
  return kept;
}

// A number and its text are different ids.
bool RepeatDataTraceHelper::add(const Value& room) {
  // A room without an id is kept and not remembered, so several of them can pass.
  return room["roomid"].isNone() || m_seen.insert(toJson(room["roomid"])).second;
}

}  // namespace kx::live
