#pragma once
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

// Those who wait for a seat: who has paid for it comes first.
class MicQueue {
 public:
  enum List : int { Common = 1, Priority = 2 };

  const Value& list(List list) const { return list == Priority ? m_priority : m_common; }
  Value first() const;
  Value find(std::string_view user) const;
  bool full(List list) const { return this->list(list).size() >= (list == Priority ? 20 : 80); }

  void add(const Value& user, int role, List list);
  void change(std::string_view user, const Value& look);
  bool remove(std::string_view user);  // false: he did not wait
  void clear(List list);

 private:
  Record m_common = Value::list();
  Record m_priority = Value::list();
};

}  // namespace kx::service
