#pragma once
#include <cstdint>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// The clan with this badge has the room from now on, and people who come later read it.
void occupy(Room& room, const Value& badge, std::int64_t now);
// Likewise, if five or more of the clan are there, and no other clan has as many.
void occupyByMajority(Room& room, const Value& badge, std::int64_t now);

// Clans as phones show them. `people` says by the names on their badges who of each is "here" in the room or "away".
Value clansShown(const Value& people, std::string_view owner);  // the clan that has the room, and the person's own
Value clanHere(const Value& people, std::string_view clan);     // with its members who are in the room
Value callableClan(const Value& people);                        // the person's, with its members who can be called

}  // namespace kx::service
