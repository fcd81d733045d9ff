#pragma once
#include "game_room/core/defs/GameType.h"
#include "game_room/core/defs/MessageID.h"

namespace kx::room {

// Whether a pushed event belongs to the mode that is played. Ids of the room itself never ask: they lie in some modes'
// ranges too.
bool takesPush(GameType type, MessageID id);

// Whether the own microphone and camera must be looked at again, since the event may have ended a game. Some modes do
// so after every event, also after those of others.
bool mayEndGame(GameType type, MessageID id, const Value& push);

}  // namespace kx::room
