#pragma once
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {

// Where the user is: a map with "longitude", "latitude" and what else is known.
struct HostLocation {
  std::function<Value()> current;
  std::function<void(int type, const LifeSign& owner, std::function<void(const Value& place)> answer)> cached;
};

}  // namespace kx
