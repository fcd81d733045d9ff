#pragma once
#include <cstdint>

#include "game_room/core/events/ChatSender.h"

namespace kx::room {

// The names under which each kind of record describes a user.
struct PersonKeys;
extern const PersonKeys packetKeys;        // chat lines, and the news that a user comes in
extern const PersonKeys systemLineKeys;    // the system's own line about a user
extern const PersonKeys ownProfileKeys;    // the own user's record in that of the room
extern const PersonKeys hostKeys;          // the profile of a host who welcomes
extern const PersonKeys followedUserKeys;  // the profile of a user whom the own user has followed here

// The role is missing: the caller adds it, as it depends on the room.
ChatSender senderOf(const Value& record, const PersonKeys& keys);

// What a user may wear, among the "privileges" of a packet. Of two with the same type the later counts.
enum class Privilege : std::uint8_t { Bubble = 1, Entrance = 3, Car = 4, ColorName = 6, HeadFrame = 15 };
Value privilegeOf(const Value& packet, Privilege type);

}  // namespace kx::room
