/*
 * Packs the page's address, the room and the extras as JSON text inside another JSON object, so a
 * reader parses twice.
 */
#include "local_service/wayTo.h"

#include "platform/values/Json.h"

namespace kx::service {

std::string wayTo(std::string_view room, const Value& more) {
  const Value page = Value::map({{"url", "KXWolfMain.vela?_ibid=1000537&_abid=1000538"}, {"roomid", room}}).merge(more);
  return toJson(Value::map({{"m", Value::map({{"a", "goto_universal_velapage"}, {"prm", toJson(page)}})}}));
}

}  // namespace kx::service
