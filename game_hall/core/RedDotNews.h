#pragma once
#include <cstdint>

#include "platform/values/Value.h"

namespace kx::hall {

// Pushed news about things that wait for the user. Times are seconds, as the server counts them.
struct RedDotNews {
  void pushed(const Value& push);  // "type", and "timestamp" or "is_show"

  int messageType = 0;  // of the latest push
  std::int64_t friends = 0, cars = 0, family = 0, applies = 0, messages = 0;
  int familyTask = 0, teacherTask = 0, sword = 0;
};

}  // namespace kx::hall
