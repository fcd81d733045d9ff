#include "game_room/core/state/RoomGroups.h"

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

TopBarData::TopBarData(const Value& roomInfo)
    : room_name(roomInfo["room_name"].text()),
      show_roomid(roomInfo["show_roomid"].text()),
      is_good(roomInfo["is_good"].flag()),
      favorite(asInt(roomInfo["favorite"], 1)),
      hot_num(roomInfo["hot_num"].whole(-1)),
      online_num(asInt(roomInfo["online_num"])),
      especial_icon(roomInfo["especial_icon"].text()) {}

RoomGrades::RoomGrades(const Value& grades)
    : roomLevel(asInt(grades["roomLevel"])),
      roomReward(grades["roomReward"].text()),
      hierarchyUrl(grades["hierarchyUrl"].text()),
      levelInfo(orMap(grades["levelInfo"])) {}

}  // namespace kx::room
