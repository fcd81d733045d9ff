#pragma once
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"

namespace kx::room {

// What the page was opened with. A missing number is 0. The store says which room the page is in, and which game runs
// there.
struct RoomEntrance {
  RoomId roomId;
  int enterType = 1;  // 2: into the room that `followKanuid` is in; 3: closing makes the room small
  UserId followKanuid;
  bool showFollowTips = false;  // the join names the followed user
  std::string backGotoUrl;      // where some ways out lead instead of closing
  bool miniProfile = false;
  bool muteAudio = false;
  bool openGiftPanel = false;
  int autoOpenHoneyPage = 0;
  int autoOpenHunterPage = 0;
};

// What the parts of the room page share about this visit.
struct PageState : RoomEntrance {
  std::string password;       // of the latest try to join
  bool hasBegun = false;      // older rooms have ended for this one: before, he is still where he was
  bool hadDestroy = false;    // the page is leaving: nothing new starts
  bool leaveChannel = false;  // the page itself has left the voice channel: no error brings it back
  bool focusTimeout = false;  // 30 seconds have passed since the join
  Lifetime entry;             // until he leaves: nobody asks for him to be let in again

  // Of the running mode; -1: none has run yet.
  int mediaType = -1, hostViewType = -1, chatViewType = -1;
};

}  // namespace kx::room
