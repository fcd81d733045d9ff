#pragma once
#include <cstdint>
#include <functional>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

// Settings that the app's services hand out.
struct HostConfig {
  std::function<std::int64_t(std::string_view key, std::string_view group)> integer;
  std::function<bool(std::string_view key)> flag;
  std::function<void(std::string_view key, bool on)> setFlag;
  std::function<Value(std::string_view group, std::string_view key)> text;  // absent when it was never set
  std::function<bool(std::string_view experiment, std::string_view group)> inExperiment;
  std::function<double()> livePollSeconds;
  std::function<int()> livePollLimit;
};

}  // namespace kx
