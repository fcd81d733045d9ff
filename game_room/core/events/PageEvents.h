#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"

// Events for the room page itself, and for many components.
namespace kx::room {

struct UserLeftRoom {
  static constexpr std::string_view name = "UserLeftRoom";
  UserId kanuid;
};

// The user goes to another room or another part of the app: the page leaves, and sends these with the quit request.
struct LeaveRoom {
  static constexpr std::string_view name = "LeaveRoom";
  std::optional<int> favorite;
  std::optional<int> leaveReason;
};

struct ShowInviteList {
  static constexpr std::string_view name = "ShowInviteList";
  std::optional<int> flag, flagRole;  // of the seat; without a flag the host chooses one
  bool showsBack = false;
};

// Entrances at the upper right, as their pushes describe them.
struct V2RoomExtraFloatActiveEntrance {
  static constexpr std::string_view name = "V2RoomExtraFloatActiveEntrance";
  Value entrance;
};
struct V2RoomVoteInfoBoxActiveEntrance {
  static constexpr std::string_view name = "V2RoomVoteInfoBoxActiveEntrance";
  Value voteInfo;
};

// The newer floating window takes over engine and socket.
struct ShowFloatWindow {
  static constexpr std::string_view name = "ShowFloatWindow";
};

// The room's messages come again, after a break in which some may have been lost.
struct MessagesGoOn {
  static constexpr std::string_view name = "MessagesGoOn";
};

// Another mode runs now.
struct SwitchModel {
  static constexpr std::string_view name = "SwitchModel";
};

}  // namespace kx::room
