#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/services/Slot.h"
#include "platform/values/Value.h"

namespace kx {

// The app's own centre for small games, inside a view of the page.
struct HostGameCenter {
  using Text = std::string_view;
  std::function<void(Text id, int type)> loadGame;
  std::function<void()> joinGame, exitGame, destroyGame;
  std::function<void(Text id)> requestSwitch;
  std::function<int()> playerState;  // bits

  // What the centre tells, by the name of the callback.
  Slot<std::string, const Value&> onEvent;
};

}  // namespace kx
