#pragma once
#include <vector>

#include "platform/values/Value.h"

// How the push of a gift becomes what the app's gift player shows.
namespace kx::room {

class RoomContext;

bool goesToSeveral(const Value& message);
std::vector<Value> receiversOf(const Value& message);  // {"kanuid", "num"} each; none for a gift to one

// One animation for the message's receiver.
Value giftToPlay(const RoomContext& room, const Value& message);
// For players that can't show one gift to several: a message for each receiver. Their counts end at the gift's own.
std::vector<Value> forEachReceiver(const Value& message);

// How rich a shower of coins a receiver gets: 1, or 2 from 39 coins on.
int coinLevel(const Value& price, double count);

}  // namespace kx::room
