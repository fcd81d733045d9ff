#pragma once
#include <functional>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {

// Whether the app may notify its user about one business. Answers are JSON texts.
struct HostNotifySwitch {
  using Answer = std::function<void(const std::string& json)>;
  std::function<std::string(const Value& business)> get;  // at once
  std::function<void(const Value&business, const LifeSign&owner, Answer answer)> open, close;
};

}  // namespace kx
