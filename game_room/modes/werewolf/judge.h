#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "game_room/parts/chat/ChatLine.h"

namespace kx::room {

struct KXWolfRoomModeKillDataPool;

// A recorded voice.
struct Cue {
  std::string_view file;
  bool isProtected = false;  // those after it wait until it has been heard
  bool atOnce = false;       // waits for no other
};

// The first characters of a name, as the app cuts it.
using CutName = std::function<std::string(int length, std::string_view name)>;

// What the judge says in the chat and aloud when something happens in the game. `game` knows the event already.
struct Judgement {
  ChatLines lines;
  std::vector<Cue> cues;
  std::string toast;
};
Judgement judge(int eventId, const Value& push, const KXWolfRoomModeKillDataPool& game, const CutName& cut);

}  // namespace kx::room
