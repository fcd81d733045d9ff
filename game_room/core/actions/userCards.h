#pragma once
#include <string>
#include <string_view>

#include "platform/values/Ids.h"

namespace kx {
struct Person;
}

namespace kx::room {

class RoomContext;

enum KXUserMiniCardType : int { TYPE_ROOM = 1, TYPE_HALL, TYPE_ROOM_RANK, TYPE_ROOM_LMXW, TYPE_WOLF_FAMILY_IM };

void openUserCard(RoomContext& room, const UserId& kanuid, int source = TYPE_ROOM, int giftPanelMaskFlag = 0);

// Counts a tap on a user, with those who sat around him.
void reportUserClick(const RoomContext& room, std::string_view button, const Person& user);
// Counts a tap on the picture of a seated user.
void reportAvatarClick(const RoomContext& room, const Person& user);

}  // namespace kx::room
