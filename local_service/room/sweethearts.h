#pragma once
#include "platform/values/Value.h"

namespace kx::service {

class Room;

// The boards have a couple with the most hearts that the two had together, today and ever. Whoever wears a mask stands
// on none.
void enrolCouple(Room& room, const Value& left, const Value& right);

}  // namespace kx::service
