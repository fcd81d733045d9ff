#pragma once
#include <set>
#include <string>

#include "platform/values/Value.h"

namespace kx {
class Host;
}

namespace kx::live {

// Lists each recommended room once, also when the service sends it on several pages. What is dropped leaves a trace.
class RepeatDataTraceHelper {
 public:
  explicit RepeatDataTraceHelper(const Host& host) : m_host(host) {}

  Value replaceReLoadData(const Value& rooms, const std::string& url);  // of a first page: all before is forgotten
  Value replaceLoadMoreData(const Value& rooms, const std::string& url);
  bool add(const Value& room);  // false: it is listed already

 private:
  const Host& m_host;
  std::set<std::string> m_seen;
};

}  // namespace kx::live
