#pragma once
#include <functional>

#include "platform/values/Value.h"

namespace kx::hall {

// What can be done in the points mall. The page does it; its views ask for it.
struct MallActions {
  std::function<void(const Value&goods)> take, preview;
  std::function<void(const Value& task)> claim;
  std::function<void()> loadGoods, loadTasks;
};

}  // namespace kx::hall
