#pragma once
#include <string>
#include <string_view>

#include "platform/values/Value.h"

// What the user card hears.
namespace kx::room {

struct ShowProfilePanel {
  static constexpr std::string_view name = "ShowProfilePanel";
  std::string kanuid;
  int source = 1;  // the room
  int maskState = 0;
  Value extra;
  bool onWindow = false;  // above everything, not on the middle layer
};

}  // namespace kx::room
