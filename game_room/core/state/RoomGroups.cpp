/*
 * Reads a grades record into RoomGrades; missing fields become 0, empty texts and an empty map.
 */
#include "game_room/core/state/RoomGroups.h"

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

RoomGrades::RoomGrades(const Value& grades)
    : roomLevel(asInt(grades["roomLevel"])),
      roomReward(grades["roomReward"].text()),
      hierarchyUrl(grades["hierarchyUrl"].text()),
      levelInfo(orMap(grades["levelInfo"])) {}

}  // namespace kx::room
