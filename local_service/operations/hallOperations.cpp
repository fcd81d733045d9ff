#include "local_service/Room.h"
#include "local_service/Rooms.h"
#include "local_service/operations/Operation.h"
#include "platform/values/Json.h"

// Ways from the hall into a room.
namespace kx::service {
namespace {

std::string wayTo(const Room& room) {
  const Value page = Value::map({{"url", "KXWolfMain.vela?_ibid=1000537&_abid=1000538"}, {"roomid", room.id()}});
  const Value action = Value::map({{"a", "goto_universal_velapage"}, {"prm", toJson(page)}});
  return toJson(Value::map({{"m", action}}));
}

Answer findRoom(const Request& request) {
  constexpr int Unknown = 201;
  if (!request.named) return refused(Unknown, "房间不存在");
  return {Value::map({{"goto", wayTo(request.room())}})};
}

// The person's rooms are there from the start: one for billiards, and one for all else. From now on the games lead
// there too.
Answer createRoom(const Request& request) {
  constexpr int Billiards = 106;
  Room& room = *request.rooms.find(request.num("mode") == Billiards ? "1116" : "1002");
  Record info = room.info(), kept = request.kept, ways = kept.part("new_rooms");
  info.set("room_name", request.text("name")).set("room_cover", request.text("cover"));
  ways.set(room.id(), wayTo(room));
  return {Value::map({{"goto", ways[room.id()]}})};
}

constexpr Operation Operations[] = {{"v2/wolf/center/create", createRoom, Operation::Anywhere},
                                    {"v2/wolf/center/doSearch", findRoom, Operation::Anywhere}};

}  // namespace

std::span<const Operation> hallOperations() { return Operations; }

}  // namespace kx::service
