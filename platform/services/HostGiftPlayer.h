#pragma once
#include <functional>
#include <string>

#include "platform/services/Slot.h"
#include "platform/values/Value.h"

namespace kx {

// Plays gifts over a view of the page, one after the other. Each play reports one start and one end, also when
// nothing could be shown; both carry the JSON text of what was played.
struct HostGiftPlayer {
  std::function<void(const Value& gift)> play;
  std::function<void(const Value& message)> playMulti;  // one gift to several receivers
  std::function<void()> clear;
  std::function<void()> destroy;

  Slot<std::string> onStart;
  Slot<std::string> onEnd;
};

}  // namespace kx
