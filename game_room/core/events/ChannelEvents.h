#pragma once
#include <string_view>

// Events that cross the phone's channel: other pages, web pages and native code know these texts.
namespace kx::room::channel {

constexpr std::string_view RoomClose = "RoomClose";
constexpr std::string_view CloseCubeWebView = "CloseCubeWebView";
constexpr std::string_view DragonUpdateInfo = "DragonUpdateInfo";
constexpr std::string_view DragonUpdateReward = "DragonUpdateReward";
constexpr std::string_view KillStepChange = "wolf_game_kill_step_change";  // another stage of the werewolf game
constexpr std::string_view PushToPages = "IMPushToVela";
constexpr std::string_view RoomEventForWeb = "NTF_WOLF_QP_ROOM_EVENT";   // a push for web pages
constexpr std::string_view RoomOpens = "wolf_game_same_business_close";  // the older one leaves
constexpr std::string_view WindowAppear = "NTF_KX_ROOM_WINDOW_APPEAR";
constexpr std::string_view WindowDisappear = "NTF_KX_ROOM_WINDOW_DISAPPEAR";

}  // namespace kx::room::channel
