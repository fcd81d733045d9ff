#pragma once
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

// What is said in a room, so that nobody repeats himself or another.
class Phrases {
 public:
  // Of several lines one that hasn't been said yet; when all have been, they begin anew. A single line is said once,
  // and absent from then on.
  Value next(const Value& lines, unsigned choice);

 private:
  std::vector<Value> m_said;
};

}  // namespace kx::service
