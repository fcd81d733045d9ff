#include "game_room/core/messages/readPacket.h"

#include <string_view>

#include "foundation/text/Tables.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/state/RoomInfo.h"

namespace kx::room {
namespace {

using enum MessageID;

// A field that means a number may come as a text; what reads as none counts as left out.
constexpr struct {
  MessageID push;
  std::string_view field, means;
} unsaid[] = {
    {KX_WOLF_ROOM_SYNC_ON_SEAT_EVENTID, "flag", "-1"},  // a seat of the game that runs
    {KX_WOLF_ROOM_SYNC_ON_SEAT_EVENTID, "seatId", "-1"},
    {KX_WOLF_ROOM_SYNC_OFF_SEAT_EVENTID, "flag", "-1"},
    {KX_WOLF_ROOM_UPDATE_ROOM_MANAGER_EVENTID, "status", "-1"},     // neither made one nor removed
    {KX_WOLF_ROOM_SYNC_NOBLE_UPDATE_EVENTID, "nobleLevel", "100"},  // no nobility
    {KX_WOLF_ROOM_SYNC_NOBLE_UPDATE_EVENTID, "avatarUrl", "avatar_placeholder"},
    {KX_WOLF_ROOM_ACTIVITY_TOAST_EVENTID, "type", "1"},
    {KX_WOLF_ROOM_CUSTOMIZE_SYSTEM_ACTION_MESSAGE_EVENTID, "type", "1"},
    {KX_WOLF_ROOM_WOLFBABY_INVITE_EVENTID, "countDown", "10"},
    {KX_WOLF_ROOM_BATTLE_BEGIN_EVENTID, "text", "狼族占领战开始啦，点击狼族占领战，去为我们狼族而战！"},
};

}  // namespace

Record readPacket(int eventId, const Value& packet) {
  Record read = toTable(packet);
  for (const auto& [push, field, means] : unsaid) {
    if (push != MessageID(eventId)) continue;
    const Value usual = asNumber(means), said = usual ? asNumber(read[field]) : read[field];
    read.set(field, said ? said : usual ? usual : Value(means));
  }
  return read;
}

}  // namespace kx::room
