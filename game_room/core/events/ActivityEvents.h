#pragma once
#include <string>
#include <string_view>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"

// What activities and their entrances hear.
namespace kx::room {

struct ActivitySyncItemData {
  static constexpr std::string_view name = "ActivitySyncItemData";
  Value item;
  bool added = true;
};
// Kept in data as the event that a tapped carousel item posts.
struct ShowNearbyTaskGuide {
  static constexpr std::string_view name = "ShowNearbyTaskGuide";
  static ShowNearbyTaskGuide from(const Value& item) { return {item}; }
  Value item;
};
struct ShowNearbyTaskReward {
  static constexpr std::string_view name = "ShowNearbyTaskReward";
  Value task;
};
// The small pages at the lower right have come or gone. What stands above them makes way.
struct ActivityCarouselChanged {
  static constexpr std::string_view name = "ActivityCarouselChanged";
  bool isShown = false;
};
struct UpdateCube {
  static constexpr std::string_view name = "UpdateCube";
  Value push;
};
struct UpdateRedPacket {
  static constexpr std::string_view name = "UpdateRedPacket";
  Value push;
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

// ---- The relationship auction
struct HunterLevelUp {
  static constexpr std::string_view name = "HunterLevelUp";
  Value push;
};
struct PlayHunterUpLevelAnimation {
  static constexpr std::string_view name = "KX_PLAYHUNTER_UP_LEVEL_ANIMATION";
};
struct MyRelationEvent {
  static constexpr std::string_view name = "KXROOM_LRMMV2_MYRELATION_EVENT";
  UserId kanuid;
};

}  // namespace kx::room
