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
  for (const Value& room : rooms.items()) {
    const Value id = room["roomid"];
    const bool isNew = id.isNone() || m_seen.insert(toJson(id)).second;  // a number and its text are different ids
    isNew ? kept.add(room) : dropped.add(id);
  }
  if (!dropped.empty()) traceDuplicates(m_host, url, dropped, kept.size());
  return kept;
}

}  // namespace kx::live
