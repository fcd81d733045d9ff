#pragma once
#include <limits>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

// What is said in a room, so that nobody repeats himself or another.
class Phrases {
 public:
  // Of several lines one that hasn't been said yet; when all have been, the older half begins anew, but for those that
  // people still remember `now`. A single line is said once, and absent from then on.
  Value next(const Value& lines, unsigned choice, double now = std::numeric_limits<double>::infinity());

 private:
  struct Said {
    Value line;
    double when;
  };
  std::vector<Said> m_said;
};

}  // namespace kx::service
