#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/services/Slot.h"
#include "platform/values/Value.h"

namespace kx {

class HostView;

// The bridge to an outside maker's small games.
struct HostMiniGameBridge {
  using Text = std::string_view;
  // The view in which games are drawn, and the distances from its edges ("left", "top", "right", "bottom"). No view
  // removes the game.
  std::function<void(HostView* view, Text id, Text key, const Value& margins)> configure;
  std::function<void(Text room, Text game, Text code, Text user)> load;
  std::function<void(bool in)> selfIn;
  std::function<void(bool ready)> selfReady;
  std::function<void(bool playing, Text extras, Text key)> selfPlaying;
  std::function<void()> selfEnd;
  std::function<void(Text key, Text json)> state;
  std::function<Value()> joinedIds;
  std::function<std::string()> currentGame;
  std::function<void(Text code)> newCode;
  std::function<void()> noCode;
  std::function<void()> destroy;

  // ---- Displays over the game, and the servers that it uses
  std::function<void(bool shown)> showSettings, showVersion, showDelay;
  std::function<void(bool on)> useTestServers;

  Slot<int, int, int> onProgress;  // stage, code, percent
  Slot<std::string> onClick;       // JSON text with an "action": what the player pressed, and what became of it
  Slot<int, std::string> onError;
};

}  // namespace kx
