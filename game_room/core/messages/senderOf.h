#pragma once
#include <cstdint>

#include "game_room/core/events/ChatSender.h"

namespace kx::room {

// Under which names one kind of record tells what somebody is.
struct PersonKeys;
extern const PersonKeys packetKeys;        // chat lines, and the news that somebody comes in
extern const PersonKeys systemLineKeys;    // the system's own line about somebody
extern const PersonKeys ownProfileKeys;    // the own user's record in that of the room
extern const PersonKeys hostKeys;          // the profile of a host who welcomes
extern const PersonKeys followedUserKeys;  // the same of whom the user has followed here

// The role is not among it: whoever shows the line knows the room.
ChatSender senderOf(const Value& record, const PersonKeys& keys);

// What somebody may wear, among the "privileges" of a packet. Of two of one type the later counts.
enum class Privilege : std::uint8_t { Bubble = 1, Entrance = 3, Car = 4, ColorName = 6, HeadFrame = 15 };
Value privilegeOf(const Value& packet, Privilege type);

}  // namespace kx::room
