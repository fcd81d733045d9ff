/*
 * Reads and replaces the first picture in the background list of the present game. The lists lie
 * in the room info under the game's id; LCNM has a map of lists there, of which stage_one is used.
 */
#include "game_room/core/state/roomBackground.h"

#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"

namespace kx::room {
namespace {

// A list for each game, of which the first counts. The couple show has several, one for each stage.
constexpr std::string_view Backgrounds = "room_background", FirstStage = "stage_one", OfJoin = "newRoomBackground";

// Later entries stay: ["a", "b"] with "c" becomes ["c", "b"]. Anything but a list starts a new
// one.
Value withFirst(const Value& list, std::string_view address) {
  Record changed = list.isList() ? list.copy() : Value::list();
  return changed.set(0, address);
}

}  // namespace

std::string ownBackground(const RoomContext& room) {
  const GameType game = room.store().getGameMode();
  const Value own = room.store().getRoomInfo()[Backgrounds][idOf(game)];
  return (game == GameType::LCNM ? own[FirstStage] : own)[0].text();
}

void setOwnBackground(const RoomContext& room, std::string_view address) {
  const GameType game = room.store().getGameMode();
  const std::string id = std::to_string(idOf(game));
  const Value info = room.store().getRoomInfo();
  // Works on copies and stores the whole map, so other games keep their lists.
  Record all = orMap(info[Backgrounds]).copy();
  const Value own = all[id];
  all.set(id, game == GameType::LCNM ? orMap(own).copy().set(FirstStage, withFirst(own[FirstStage], address))
                                     : withFirst(own, address));
  room.store().setRoomInfo(Value::map({{Backgrounds, all}}));
  // Updated only where the room already has this field.
  if (info.has(OfJoin)) room.store().setRoomInfo(Value::map({{OfJoin, address}}));
}

}  // namespace kx::room
