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

// Who may be given something. The own user closes the list where gifts to oneself are not ruled out by the game.
struct SeatEntry {
  enum Role : int { Others = -1, Owner = 1, Host = 3, Self = 4 };
  Person user;
  int role = Others;
};
std::vector<SeatEntry> whoSits(const RoomContext& room);
// The same for the gift panel and web pages: "kanuid", "name", "avatar", "age", "sex", "maskState", "role".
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
