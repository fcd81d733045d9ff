#pragma once
#include <string_view>

// Events that cross the phone's channel: other pages, web pages and native code know these texts.
namespace kx::room::channel {

constexpr std::string_view RoomClose = "RoomClose";
constexpr std::string_view CloseCubeWebView = "CloseCubeWebView";
constexpr std::string_view DragonUpdateInfo = "DragonUpdateInfo";
constexpr std::string_view DragonUpdateReward = "DragonUpdateReward";
constexpr std::string_view PushToPages = "IMPushToVela";
constexpr std::string_view WindowAppear = "NTF_KX_ROOM_WINDOW_APPEAR";
constexpr std::string_view WindowDisappear = "NTF_KX_ROOM_WINDOW_DISAPPEAR";

}  // namespace kx::room::channel
