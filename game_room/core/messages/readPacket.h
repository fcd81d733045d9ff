#pragma once
#include "platform/values/Value.h"

namespace kx::room {

// A packet of the message server as the room reads it: a copy in which "goto" is "gotoStr" at every depth, as in
// replies. Whoever hands a packet on to pages of another kind hands on what came.
//
// An absent number is 0, and an absent text empty. Where the server means something else by a field that it leaves out,
// the copy has that, so that no reader needs a default of his own.
Record readPacket(int eventId, const Value& packet);

}  // namespace kx::room
