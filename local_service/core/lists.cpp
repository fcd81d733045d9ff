/*
 * Small helpers that build a new list out of numbers or other lists.
 */
#include "local_service/core/lists.h"

#include <algorithm>

namespace kx::service {

Record listOf(const std::vector<int>& numbers) {
  Record list = Value::list();
  for (const int number : numbers) list.add(number);
  return list;
}

Record joined(const Value& first, const Value& second) {
  Record all = first.copy();
  for (const Value& each : second.items()) all.add(each);
  return all;
}

Record partOf(const Value& list, int from, int count) {
  Record part = Value::list();
  // Both ends stay inside the list: of 5 items, from 3 with count 4 gives the last two. A negative
  // `from` begins at 0.
  const int begin = std::clamp(from, 0, list.size()), end = begin + std::clamp(count, 0, list.size() - begin);
  for (int at = begin; at < end; ++at) part.add(list[at]);
  return part;
}

}  // namespace kx::service
