#pragma once
#include <functional>
#include <string>

#include "game_room/core/defs/AvatarAction.h"
#include "game_room/core/defs/KXWolfRoomDefine.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// What the room page gives a mode. Everything is set before the mode is made.
struct ModeServices {
  RoomContext& room;

  // Containers, from the lowest to the highest. The first is for the mode alone, which may empty it.
  Ref<HostView> menuContainerView, gameControlView, beforeGameContainerView, frontContainerView;

  std::function<void(const Value& event)> sendEvent;  // a command over the message socket
  std::function<void(const AvatarAction& action)> avatarViewAction;
  std::function<void(KXRoomFunction function, int flagRole)> openRoomFunction;
  std::function<void()> clickGuestApply;  // opens the online list
  std::function<void()> refreshGameArea;  // the content view has another height now
  std::function<void(const std::string& svga)> backImageView;
  std::function<void(Color color)> hostAndGameViewColor;
  std::function<void(const std::string& svga)> hostAndGameViewImage;
  std::function<void(std::int64_t uid, HostView& view, double radius)> showVideoView;
  std::function<void(std::int64_t uid)> hideVideoView;
  std::function<void(int width, int height, int rate)> videoEncodingBitRate;
  std::function<void(const std::string& a, const std::string& b, const std::string& relation)> singleGameOver;
  std::function<void(const std::string& gotoText, const RoomId& roomId)> jump;  // with a room: leaves this one first
};

}  // namespace kx::room
