#pragma once
#include <string>
#include <string_view>

#include "foundation/people/Person.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

// Events for activities and their entrances.
namespace kx::room {

struct ActivitySyncItemData {
  static constexpr std::string_view name = "ActivitySyncItemData";
  Value item;
  bool added = true;
};
// Data names it as the event that a tapped carousel item posts.
struct ShowNearbyTaskGuide {
  static constexpr std::string_view name = "ShowNearbyTaskGuide";
  static ShowNearbyTaskGuide from(const Value& item) { return {item}; }
  Value item;
};
struct ShowNearbyTaskReward {
  static constexpr std::string_view name = "ShowNearbyTaskReward";
  Value task;
};
// The small pages at the lower right have come or gone. Views above them move.
struct ActivityCarouselChanged {
  static constexpr std::string_view name = "ActivityCarouselChanged";
  bool isShown = false;
};
// ---- Entries of activities, as the server changes them: "activity_id", "goto_url", "open"...
struct ActivityChanged {
  static constexpr std::string_view name = "ActivityChanged";
  Value entry;
};
struct GoddessActivityChanged {
  static constexpr std::string_view name = "GoddessActivityChanged";
  Value entry;
};
struct HostRewardChanged {
  static constexpr std::string_view name = "HostRewardChanged";
  Value entry;
};
struct ContestChanged {
  static constexpr std::string_view name = "ContestChanged";
  Value entry;  // what has changed in it
  bool isOver = false;
};
struct ClanBattleChanged {
  static constexpr std::string_view name = "ClanBattleChanged";
  Value activityId, icon;
};

struct UpdateCube {
  static constexpr std::string_view name = "UpdateCube";
  Value cube;  // "roomid", "showWebview", "status", "info"
};
struct UpdateRedPacket {
  static constexpr std::string_view name = "UpdateRedPacket";
  Value bag;  // "rid", "status", "time", "red_type", "red_bag_goto"
};
struct UpdateRedPackageHierarchy {
  static constexpr std::string_view name = "UpdateRedPackageHierarchy";
};
struct RefreshRoomWebViewEntrance {
  static constexpr std::string_view name = "RefreshRoomWebViewEntrance";
  Value item;
};
struct UserPkSwitch {
  static constexpr std::string_view name = "UserPkSwitch";
  Value state;
};
struct HeadlineEntrance {
  static constexpr std::string_view name = "headlineEntrance";
  Value data;
};

// The cards that bring visitors to the room.
struct ShowFlowCardList {
  static constexpr std::string_view name = "ShowFlowCardList";
};
// The server has said whether a card works in this room; the room's record has the state.
struct FlowCardStatus {
  static constexpr std::string_view name = "FlowCardStatus";
};
struct FlowCardVisitors {
  static constexpr std::string_view name = "FlowCardVisitors";
  Value roomId, cardId, count;
};

// ---- Couples
struct CoupleInvitation {
  static constexpr std::string_view name = "CoupleInvitation";
  Value gift;  // "img", "price", "name"
  Person user;
  double seconds = 0;
};
struct CoupleAnswer {
  static constexpr std::string_view name = "CoupleAnswer";
  bool isYes = false;
  std::string user;
};

// ---- Clans
struct FamilyCall {
  static constexpr std::string_view name = "FamilyCall";
  Value call;  // "cover", "name", "senderName", "gotoRoomName", "gotoRoomId", "gotoUrl"
};

// ---- The relationship auction
struct HunterLevelUp {
  static constexpr std::string_view name = "HunterLevelUp";
  Value upgrade;
};
struct PlayHunterUpLevelAnimation {
  static constexpr std::string_view name = "KX_PLAYHUNTER_UP_LEVEL_ANIMATION";
};
struct MyRelationEvent {
  static constexpr std::string_view name = "KXROOM_LRMMV2_MYRELATION_EVENT";
  UserId kanuid;
};

}  // namespace kx::room
