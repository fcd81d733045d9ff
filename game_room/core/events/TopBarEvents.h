/*
 * Each struct is one event: a static `name` identifies it, and default values let a sender fill in
 * only the fields that it knows. The two without fields are bare signals, whose arrival is the
 * whole message.
 */
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"

// Events for the top bar, the "more" panel and the room's card.
namespace kx::room {

struct TopInfoShowFocus {
  static constexpr std::string_view name = "TopInfoShowFocus";
  bool shown = true;
};
struct TopInfoShowFollowArrow {
  static constexpr std::string_view name = "TopInfoShowFollowArrow";
};
struct SetRedPointInRoom {
  static constexpr std::string_view name = "SetRedPointInRoom";
  Value redPoint;
};
struct UpdateRedPointWhenMsgCome {
  static constexpr std::string_view name = "UpdateRedPointWhenMsgCome";
  int type = 0, subType = 0;
  std::int64_t timestamp = 0;
  int isShown = 0;
};
struct RefreshRedPacketSwitch {
  static constexpr std::string_view name = "RefreshRedPacketSwitch";
};
struct PanelFlushSwitchUpdate {
  static constexpr std::string_view name = "PanelFlushSwitchUpdate";
  // The default 0 is neither of these, so an event left unfilled reports no change.
  int state = 0;  // 1 and 2: the switch has changed
  std::string text;
};
struct RoomGrade {
  static constexpr std::string_view name = "RoomGrade";
  int level = 0;
  std::string text;
};
struct UpdateManager {
  static constexpr std::string_view name = "UpdateManager";
  UserId kanuid;
  // An event whose sender sets no status therefore reads as a removal.
  int status = 0;  // 1 added, 0 removed
  std::string user, avatar;
  Value time;
};

}  // namespace kx::room
