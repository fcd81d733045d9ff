#pragma once
#include <string>

#include "platform/values/Ids.h"

// What the user says in the room's chat, and the keyboard he writes it with.
namespace kx {
struct Draft;
}

namespace kx::room {

class RoomContext;

void sendNormalMsg(RoomContext& room, const Draft& draft);    // as the mode lets the user speak
void sendEmote(RoomContext& room, const std::string& emote);  // "dice" throws the dice
void openFaces(RoomContext& room);                            // each choice is sent
void showKeyBoard(RoomContext& room, const UserId& kanuid = "", const std::string& name = "");  // with a mention
void closeKeyboard(const RoomContext& room);  // what he has begun waits until it opens again
void destroyKeyboard(RoomContext& room);

// What he has begun, or nobody has heard, waits on the phone until he comes back into the same room, unless he has left
// it by himself.
void rememberWords(RoomContext& room, int quitType);
void restoreWords(RoomContext& room);

}  // namespace kx::room
