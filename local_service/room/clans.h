#pragma once
#include <cstdint>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// The clan with this badge has the room from now on, and whoever comes later reads it.
void occupy(Room& room, const Value& badge, std::int64_t now);
void occupyByMajority(Room& room, const Value& badge, std::int64_t now);  // no fewer than five

}  // namespace kx::service
