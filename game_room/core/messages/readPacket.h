#pragma once
#include "platform/values/Value.h"

namespace kx::room {

// A packet of the message server as the room reads it: a copy in which "goto" is "gotoStr" at every depth, as in
// replies. Pages of another kind get the packet as it came, not this copy.
//
// An absent number is 0, and an absent text empty. Where the server means something else by a missing field, the copy
// has that value, so that no reader needs a default of his own.
Record readPacket(int eventId, const Value& packet);

}  // namespace kx::room
