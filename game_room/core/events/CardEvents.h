#pragma once
#include <optional>
#include <string_view>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"

// Events for the user card.
namespace kx::room {

struct ShowProfilePanel {
  static constexpr std::string_view name = "ShowProfilePanel";
  UserId kanuid;
  int source = 1;                         // the room
  int giftPanelMaskFlag = 0;              // 1: a gift panel that opens from the card stands on a dim ground
  std::optional<int> leaveSeatFlag = {};  // of the user's own seat, which he may leave from the card
  bool onWindow = false;                  // above everything, not on the middle layer
  bool isFromHall = false;                // opened as from the hall, without a room
  bool showsRole = true;                  // whether the user owns or manages the room
};

}  // namespace kx::room
