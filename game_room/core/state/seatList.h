#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game_room/core/RunningMode.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/Geometry.h"

// Who sits in the room and where, whatever mode runs.
namespace kx::room {

class RoomContext;

// For the gift panel and web pages: a list of {"kanuid", "name", "avatar", "age", "sex", "maskState", "role"}. The own
// user closes it where gifts to oneself are not ruled out by the game.
Value getInSeatList(const RoomContext& room);

// Where gifts land that fly to everybody.
std::vector<GiftTarget> getAllPositionGiftInfo(const RoomContext& room);

// The centre of a user's seat. Nothing for somebody who has none, unless the place of those without a seat will do.
struct SeatPlace {
  Point point;
  double width = 0;
};
std::optional<SeatPlace> getGameUserPosition(const RoomContext& room, const UserId& kanuid,
                                             bool needDefaultPosition = false);

}  // namespace kx::room
