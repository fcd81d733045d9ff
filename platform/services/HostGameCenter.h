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

  // The answer to an "onCheckPermission" event, by the "id" that came with it.
  std::function<void(const Value& id, bool allowed)> permissionChecked;

  // Events of the centre: the name of the callback and its arguments by their names.
  Slot<std::string, const Value&> onEvent;
  // A wish of the player was refused. True: the page has told him; else the centre does.
  std::function<bool(int scene, int code, const std::string& message)> onPlayerFailure;
};

}  // namespace kx
