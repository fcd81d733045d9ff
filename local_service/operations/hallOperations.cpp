#include "local_service/Room.h"
#include "local_service/Rooms.h"
#include "local_service/operations/Operation.h"
#include "platform/values/Json.h"

// Ways from the hall into a room.
namespace kx::service {
namespace {

Answer findRoom(const Request& request) {
  constexpr int Unknown = 201;
  if (!request.named) return refused(Unknown, "房间不存在");
  const Value page =
      Value::map({{"url", "KXWolfMain.vela?_ibid=1000537&_abid=1000538"}, {"roomid", request.room().id()}});
  const Value action = Value::map({{"a", "goto_universal_velapage"}, {"prm", toJson(page)}});
  return {Value::map({{"goto", toJson(Value::map({{"m", action}}))}})};
}

constexpr Operation Operations[] = {{"v2/wolf/center/doSearch", findRoom, Operation::Anywhere}};

}  // namespace

std::span<const Operation> hallOperations() { return Operations; }

}  // namespace kx::service
