#pragma once
#include <limits>
#include <vector>

#include "platform/values/Value.h"

namespace kx::service {

// Remembers what was said in a room, so that nobody repeats himself or another.
class Phrases {
 public:
  // Chooses a line that hasn't been said yet. When all have been said, the older half begins anew, but for lines that
  // people still remember `now`. A single line is said once; after that the result is absent.
  Value next(const Value& lines, unsigned choice, double now = std::numeric_limits<double>::infinity());

 private:
  struct Said {
    Value line;
    double when;
  };
  std::vector<Said> m_said;
};

}  // namespace kx::service
