#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game_room/core/RunningMode.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

// The users who sit in the room, and where, in every mode.
namespace kx::room {

class RoomContext;

// A user who may get a gift. The own user is the last one, where the game allows gifts to oneself.
struct SeatEntry {
  enum Role : int { Others = -1, Owner = 1, Host = 3, Self = 4 };
  Person user;
  int role = Others;
};
std::vector<SeatEntry> whoSits(const RoomContext& room);
// `whoSits` for the gift panel and web pages: "kanuid", "name", "avatar", "age", "sex", "maskState", "role".
Value getInSeatList(const RoomContext& room);

// Where gifts to all users land.
std::vector<GiftTarget> getAllPositionGiftInfo(const RoomContext& room);

// The centre of a user's seat. For a user without a seat nothing, or with `needDefaultPosition` a place in the top bar.
struct SeatPlace {
  Point point;
  double width = 0;
};
std::optional<SeatPlace> getGameUserPosition(const RoomContext& room, const UserId& kanuid,
                                             bool needDefaultPosition = false);

}  // namespace kx::room
