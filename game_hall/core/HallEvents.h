#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx {
class HostView;
}

// Events of the home page, for popups and notices (see home/parts.cpp).
namespace kx::hall {

// A popup that waits for its turn: one is shown at a time. `show` puts it on the layer and calls `over` at its end.
struct PopupOffered {
  static constexpr std::string_view name = "PopupOffered";
  std::function<void(HostView& layer, std::function<void()> over)> show;
};

// ---- Pushed by the game
struct MarqueeCame {
  static constexpr std::string_view name = "MarqueeCame";
  Value marquee;
};
struct TaskTipCame {
  static constexpr std::string_view name = "TaskTipCame";
  Value tip;                     // "text" and "gotoUrl"
  std::function<void()> tapped;  // runs at a tap, which also opens the goto
};
struct FamilyCallCame {
  static constexpr std::string_view name = "FamilyCallCame";
  Value call;
};

struct SectCallCame {  // the user's master calls him
  static constexpr std::string_view name = "SectCallCame";
  Value call;  // "name", "avatar", "desc" and "gotoUrl"
};

// ---- From replies
struct UserStays {  // the login led to no room: the user looks around in the hall
  static constexpr std::string_view name = "UserStays";
};
struct WelfareSeen {  // the user has opened the welfare centre
  static constexpr std::string_view name = "HIDDEN_ROOM_TASK_RED_DOT";
};
struct FriendCallReward {
  static constexpr std::string_view name = "FriendCallReward";
  Value reward;
};
struct NewcomerWelfare {
  static constexpr std::string_view name = "NewcomerWelfare";
  Value welfare;
};
struct RecommendRoom {
  static constexpr std::string_view name = "RecommendRoom";
  Value room;
};
struct ShowNearbyTaskReward {
  static constexpr std::string_view name = "HallShowNearbyTaskReward";
  Value task;
};
struct NobilityLevelRose {
  static constexpr std::string_view name = "NobilityLevelRose";
  std::string levelName, icon, gotoUrl;
};
struct FamilyBattleGuide {
  static constexpr std::string_view name = "FamilyBattleGuide";
  std::string gotoUrl;
};
struct HandInvitation {  // an invitation may have opened the page: "m_ext" tells it
  static constexpr std::string_view name = "HandInvitation";
};

// ---- The message box's switch
struct MessageSwitchIsOff {
  static constexpr std::string_view name = "MessageSwitchIsOff";
};
struct MessageSwitchChanged {
  static constexpr std::string_view name = "MessageSwitchChanged";
  int status = 0;
};
struct OwnRoomMade {
  static constexpr std::string_view name = "OwnRoomMade";
};
struct MessageBoxAsked {  // a user's message has opened the page
  static constexpr std::string_view name = "MessageBoxAsked";
  UserId kanuid;
  Value type, relation;
};

}  // namespace kx::hall
