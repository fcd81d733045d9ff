#pragma once
#include <cstdint>

#include "platform/values/Value.h"

namespace kx::service {

class Room;
struct Answer;
struct Request;

// The clan with this badge has the room from now on, and whoever comes later reads it.
void occupy(Room& room, const Value& badge, std::int64_t now);
void occupyByMajority(Room& room, const Value& badge, std::int64_t now);  // no fewer than five

Answer showClans(const Request& request);     // the clan that has the room, and the person's own
Answer listClan(const Request& request);      // the members of a clan who are in the room
Answer listCallable(const Request& request);  // the members of the person's clan who can be called

}  // namespace kx::service
