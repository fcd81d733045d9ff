#pragma once
#include <string>
#include <string_view>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx {
struct Person;
}

namespace kx::room {

class RoomContext;

enum KXUserMiniCardType : int { TYPE_ROOM = 1, TYPE_HALL, TYPE_ROOM_RANK, TYPE_ROOM_LMXW, TYPE_WOLF_FAMILY_IM };

// Opens the card of a user, who is shown with his role in this room.
void openUserCard(RoomContext& room, const UserId& kanuid, int source = TYPE_ROOM, const Value& extra = {},
                  int giftPanelMaskFlag = 0);

// What the user card reads as "clientRole".
Value withClientRole(const RoomContext& room, const Value& kanuid, const Value& extra);

// Counts a tap on somebody, with who sat around him.
void reportUserClick(const RoomContext& room, std::string_view button, const Person& user);
// The same for a seated user's picture.
void reportAvatarClick(const RoomContext& room, const Person& user);

}  // namespace kx::room
