#pragma once
#include <cstdint>
#include <string_view>

// Codes and kinds that several parts of the room share. Game types are in GameMode.h, pushed events in MessageID.h.
namespace kx::room {

// ---- Roles of a user, to look up a code. Pages ask `RoomRoles`, and name a seat by `SeatFlag`.
enum class roomRole : std::uint8_t { NORMAL, ROOMER, MANAGER };  // ROOMER: the room's owner
enum class seatRole : std::uint8_t { NORMAL = 0, HOST = 1, GUEST = 2, GAME_GUEST = 3, BOSS = 5, BIDDER = 6 };

// ---- Containers that components place their views in, from the lowest to the highest. Pages name them by `LAYER`.
enum class LayerName : std::uint8_t {
  NormalView = 2,
  GameControlView,
  LowLevelContainerView,
  BeforeContainerView,
  FaceGiftContentView,
  MiddleLevelContainerView,
  GiftKeyboardContainerView,
  FrontContainerView,
  GiftEffectContainerView,
  HighLevelContainerView,
  KeyBoardContainerView,
  MicContainerView,  // no layer of its own: only the small room has it
};

// ---- What a mode may ask the room page to open
enum class KXRoomFunction : std::uint8_t { InviteList = 1, UpperSeatRemind = 2 };

// ---- The bottom dock and its "more" panel. Pages name the dock's buttons by `GetBottomPoint::Button`.
enum class GetBottomPointType : std::uint8_t {
  Type_RoseBtnPoint = 1,
  Type_HostBtnPoint = 2,
  Type_SetBtnPoint = 3,
  Type_RoomTaskPoint = 4,
};
enum class BubbleShowTextType : std::uint8_t {
  Type_NewFriend = 1,
  Type_IntegralMall = 2,
  Type_AristocraticPrivilege = 3,
  Type_SendRose = 4,
  Type_NewNobleDriving = 5,
  Type_HostLevel = 6,
  Type_NewAffinityFriend = 7,
  Type_CallFriend = 8,
  Type_NewAffinityFriendSucceed = 9,
  Type_ChangeAffinityFriendSucceed = 10,
  Type_RoomTask = 11,
};
enum class BottomCellType : std::uint8_t {
  cellType_Function = 1,
  cellType_GamePlay = 2,
  cellType_GameTemplate = 3,
  cellType_InteractionTools = 4,
};

// ---- Where the phone remembers that a red dot was seen
struct KXLocalPreferenceKeys {
  using Key = std::string_view;
  static constexpr Key wolfBabyRedDotStateKey = "KX_WOLF_WOLFBABY";
  static constexpr Key wolfHunterLevelRedDotStateKey = "KX_WOLF_HUNTER_LEVEL";
  static constexpr Key wolfSaveTimeFirstHostRedDotStateKey = "KX_WOLF_SAVE_Time_Fist_Host_KEY";
  // These three lie in the map of game values.
  static constexpr Key wolfGiftMedalRedDotStateKey = "KX_WOLF_GIFT_MEDAL";
  static constexpr Key wolfAristocraticPrivilegeRedDotStateKey = "room_aristocraticPrivilege_showRot";
  static constexpr Key wolfRoomAdmissionEffectRedDotStateKey = "room_admissionEffect_showRot";
};

}  // namespace kx::room
