#pragma once
#include <cstdint>

#include "game_room/parts/notices/WelcomeBanner.h"

namespace kx::room {

struct AddNormalUserToWelcomeQueue;

// Which banner greets a guest: nobles who have a newer skin get the large one, other skins and small cars the middle
// one.
enum class EntryBanner : std::uint8_t { Plain = 1, Nobility, NewNobility };
EntryBanner entryBannerOf(const AddNormalUserToWelcomeQueue& entry);

Ref<WelcomeBanner> makeEntryBanner(RoomContext& room, const AddNormalUserToWelcomeQueue& entry);

// For somebody whose close friend is in the room.
Ref<WelcomeBanner> makeFriendBanner(RoomContext& room, const AddUserToWelcomeQueue& guest);

}  // namespace kx::room
