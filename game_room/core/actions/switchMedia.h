#pragma once
#include "platform/values/Ids.h"

namespace kx::room {

class RoomContext;

// The server has switched somebody's microphone or camera: his seat says so, in the game or beside it.
void setMicrophone(const RoomContext& room, const UserId& kanuid, int status);
void setCamera(const RoomContext& room, const UserId& kanuid, int status, bool byHost = false);

}  // namespace kx::room
