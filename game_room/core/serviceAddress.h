#pragma once
#include <string>

#include "foundation/page/PageParams.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"

namespace kx::room {

// Test environments have servers of their own.
inline const std::string& serviceAddress(const RoomContext& room, const RoomSettings::Service& service) {
  return room.params().isTestEnvironment() ? service.testAddress : service.address;
}

}  // namespace kx::room
