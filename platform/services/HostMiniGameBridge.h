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
  std::function<void(HostView& view, Text id, Text key, const Value& margins)> configure;
  std::function<void(Text room, Text game, Text code, Text user)> load;
  std::function<void(bool in)> selfIn;
  std::function<void(bool ready)> selfReady;
  std::function<void(bool playing)> selfPlaying;
  std::function<void()> selfEnd;
  std::function<void(Text key, Text json)> state;
  std::function<Value()> joinedIds;
  std::function<std::string()> currentGame;
  std::function<void(Text code)> newCode;
  std::function<void()> noCode;
  std::function<void()> destroy;

  Slot<int, int, int> onProgress;     // stage, code, percent
  Slot<std::string> onClick;          // JSON text
  Slot<int, std::string> onError;
  Slot<> onCodeNeeded;
  Slot<std::string, std::string> onState;  // key, JSON text
};

}  // namespace kx
