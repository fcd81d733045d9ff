#pragma once
#include <optional>
#include <string_view>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"

// What the user card hears.
namespace kx::room {

struct ShowProfilePanel {
  static constexpr std::string_view name = "ShowProfilePanel";
  UserId kanuid;
  int source = 1;                         // the room
  int giftPanelMaskFlag = 0;              // 1: a gift panel that opens from the card stands on a dim ground
  std::optional<int> leaveSeatFlag = {};  // of his own seat, which he may leave from here
  bool onWindow = false;                  // above everything, not on the middle layer
  bool isFromHall = false;                // asked for as the hall does, which knows no room
  bool showsRole = true;                  // whether he owns or manages the room
};

}  // namespace kx::room
