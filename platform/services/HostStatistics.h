#pragma once
#include <functional>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

// Records about what users see and do. The whole service may be missing: then every operation is empty.
struct HostStatistics {
  using Send = std::function<void(const Value& record)>;
  Send exposure, recommendedExposure, clear, click, pageEnter, pageExit, produce, task, play;
  Send pageAppear, pageShow, log;
  std::function<void(std::string_view type, std::string_view subtype, const Value& record)> trace;

  bool offered() const { return bool(click); }
};

}  // namespace kx
