#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

// Events for seats, the microphone queue and the bottom dock.
namespace kx::room {

enum SeatFlag : int { HostSeat = 1, GuestSeat = 2 };

// The host asks the own user to come up and play.
struct InvitedToMic {
  static constexpr std::string_view name = "InvitedToMic";
  Value invitation;
};
// The host has changed, or has left.
struct RefreshHostInfoData {
  static constexpr std::string_view name = "RefreshHostInfoData";
};
struct RefreshMicStatus {
  static constexpr std::string_view name = "RefreshMicStatus";
  UserId kanuid;  // empty: the own user, whose state is read anew in any case
};
struct RefreshBottomMicStatus {
  static constexpr std::string_view name = "RefreshBottomMicStatus";
  bool shown = false;
  std::string icon;
};
struct RefreshBottomInteractionEmojiEntrance {
  static constexpr std::string_view name = "RefreshBottomInteractionEmojiEntrance";
  bool seated = false;
};

struct HostChatNormalMessage {
  static constexpr std::string_view name = "HostChatNormalMessage";
  UserId kanuid;
  Value content;  // a text, or what a dice or tool says
  int textType = 0;
};
struct HostPlayCoinEffect {
  static constexpr std::string_view name = "HostPlayCoinEffect";
  UserId kanuid;
  int effectType = 0;
};
struct HostPlayFollowAlertTips {
  static constexpr std::string_view name = "HostPlayFollowAlertTips";
  UserId kanuid;
  std::string tips;
};
struct HostPlaySeatRelationshipTips {
  static constexpr std::string_view name = "HostPlaySeatRelationshipTips";
  UserId kanuid;
  std::string tip;
};
struct PlaySeatRelationshipTips {
  static constexpr std::string_view name = "PlaySeatRelationshipTips";
  UserId kanuid;
  std::string tip;
};
// A user has taken a seat; his seat then shows his relation to the own user.
struct UserTookSeat {
  static constexpr std::string_view name = "UserTookSeat";
  UserId kanuid;
};
// The server sends a user to a seat, or off it.
struct SeatOrdered {
  static constexpr std::string_view name = "SeatOrdered";
  UserId kanuid;
};
// The users who wait for a seat now, and the gift that leads past all of them.
struct ApplyQueueChanged {
  static constexpr std::string_view name = "ApplyQueueChanged";
  Value common, priority;
};
struct ApplyGiftChanged {
  static constexpr std::string_view name = "ApplyGiftChanged";
  Value gift;
};
// The server has sent all seats anew, and they are drawn again.
struct SeatsSynced {
  static constexpr std::string_view name = "SeatsSynced";
};
struct RefreshHeadFrame {
  static constexpr std::string_view name = "RefreshHeadFrame";
  UserId kanuid;
  Value privilege;
};
struct SyncMaskedUserInfo {
  static constexpr std::string_view name = "SyncMaskedUserInfo";
  UserId kanuid;
  int maskState = 0;
  std::string nickname, smallAvatar, bigAvatar;
};

struct ShowHostLevel {
  static constexpr std::string_view name = "ShowHostLevel";
  enum Stage : int { Rise = 1, Fall = 2 };
  int stage = Rise;
  UserId kanuid;
  std::string user;
  int level = 0;
  std::int64_t downTime = 0;  // of a fall
};
// A claw flies to the host's seat. A listener that plays it sets `played`, and calls `done` when it has arrived.
struct ShowHostClawEffect {
  static constexpr std::string_view name = "ShowHostClawEffect";
  std::string queue;
  std::function<void(const std::string& queue)> done;
  bool& played;
};

// The host plays sounds that all in the room hear.
struct ShowSoundEffectBoard {
  static constexpr std::string_view name = "ShowSoundEffectBoard";
};
struct SetupManagerInfo {
  static constexpr std::string_view name = "SetupManagerInfo";
};
struct UpdateGiftSkin {
  static constexpr std::string_view name = "UpdateGiftSkin";
  Value skin;
};
struct ShowAudioAndVideoMenu {
  static constexpr std::string_view name = "ShowAudioAndVideoMenu";
  Point anchor;
};
struct ShowMoreView {
  static constexpr std::string_view name = "ShowMoreView";
};
struct ShowBubbleTip {
  static constexpr std::string_view name = "ShowBubbleTip";
  int type = 0;
  std::string text;  // empty: that of the type
};

// ---- Questions
struct GetBottomPoint {
  static constexpr std::string_view name = "GetBottomPoint";
  using Answer = std::optional<Point>;  // nothing: there is no such button
  enum Button : int { Rose = 1, Host = 2, Set = 3, RoomTask = 4 };
  int button = Rose;
};
// What a hosted game adds at the right end of the dock's input bar, to unfold the chat.
struct GetChatToggle {
  static constexpr std::string_view name = "GetChatToggle";
  using Answer = Ref<HostView>;
};
struct GetHostOrGuestInfoWithPosition {
  static constexpr std::string_view name = "GetHostOrGuestInfoWithPosition";
  using Answer = std::optional<Point>;  // the centre of the seat's effects
  UserId kanuid;
};
struct GetHostOrGuestPosition {
  static constexpr std::string_view name = "GetHostOrGuestPosition";
  struct Answer {
    int level = 0;  // 0: the user is neither host nor guest
    Point center;
    double width = 0;
  };
  UserId kanuid;
};

}  // namespace kx::room
