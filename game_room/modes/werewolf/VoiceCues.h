#pragma once
#include "game_room/modes/werewolf/judge.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;

// The judge's voice. Of cues that come together the last is heard; what would cut a protected one short waits for it.
class VoiceCues {
 public:
  explicit VoiceCues(RoomContext& room) : m_room(room) {}
  void fetch();  // all of them, so that none comes late
  void play(const Cue& cue);
  static void playNow(RoomContext& room, std::string_view file);

 private:
  void defer(const Cue& cue);

  RoomContext& m_room;
  Cue m_next, m_deferred;
  bool m_isPending = false;
  Lifetime m_life;
};

}  // namespace kx::room
