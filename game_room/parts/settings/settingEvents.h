#pragma once
#include <string_view>

#include "platform/values/Value.h"

// What became of a change of the room's settings. Whoever sent it may have gone by then, and others show the setting:
// the same page, opened again, or another sheet.
namespace kx::room {

// The room has a new value of a setting. The key is that of the settings' record.
struct RoomSettingSaved {
  static constexpr std::string_view name = "RoomSettingSaved";
  std::string_view key;
  Value value;
};
// No answer came to a change: the room may have made it.
struct RoomSettingLost {
  static constexpr std::string_view name = "RoomSettingLost";
};
// The user knows that people look at his change before it counts.
struct ReviewNoticeRead {
  static constexpr std::string_view name = "ReviewNoticeRead";
};

}  // namespace kx::room
