#pragma once
#include "platform/values/Ids.h"

namespace kx::room {

class RoomContext;

// Shows on a user's seat that the server has switched his microphone or camera, in the game or beside it.
void setMicrophone(const RoomContext& room, const UserId& kanuid, int status);
void setCamera(const RoomContext& room, const UserId& kanuid, int status, bool byHost = false);

// The own user opens or closes his microphone or camera. The others hear and see that at once, and the server is told.
// What it refuses to open closes again.
void switchOwnMicrophone(const RoomContext& room, bool on);
void switchOwnCamera(const RoomContext& room, bool on);
void showOwnMicrophoneClosed(const RoomContext& room);  // the server has closed it with all others
// Whoever leaves a room and comes back to his seat finds the microphone as he left it. The phone keeps that meanwhile.
void rememberOwnMicrophone(const RoomContext& room);
// Whoever has closed it is as silent there, also if the server believes that it is open. Call this before he goes on
// to a room for two, or leaves a seat that may wait for him.
void keepMicrophoneClosedIn(const RoomContext& room, const RoomId& there);
// An open one waits only as long as the small window. Call this before a room that opens closes the window itself.
void forgetOpenMicrophone(const RoomContext& room);
void restoreOwnMicrophone(const RoomContext& room);
// Only the server is told: 1 opens.
void tellOwnMicrophone(const RoomContext& room, int status);
void tellOwnCamera(const RoomContext& room, int status);

}  // namespace kx::room
