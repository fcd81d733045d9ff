#pragma once
#include "platform/values/Ids.h"

namespace kx::room {

class RoomContext;

// Shows on a user's seat that the server has switched his microphone or camera, in the game or beside it.
void setMicrophone(const RoomContext& room, const UserId& kanuid, int status);
void setCamera(const RoomContext& room, const UserId& kanuid, int status, bool byHost = false);

}  // namespace kx::room
