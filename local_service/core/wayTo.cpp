/*
 * Builds the texts that lead to pages: each function describes its page as a map, and wayBy wraps
 * it into the common form.
 */
#include "local_service/core/wayTo.h"

#include "platform/values/Json.h"

namespace kx::service {
namespace {

std::string wayBy(const Value& page) {
  // The page is JSON text inside JSON, so whoever reads it has to parse twice.
  return toJson(Value::map({{"m", Value::map({{"a", "goto_universal_velapage"}, {"prm", toJson(page)}})}}));
}

}  // namespace

std::string wayTo(std::string_view room, const Value& more) {
  return wayBy(Value::map({{"url", "KXWolfMain.vela?_ibid=1000537&_abid=1000538"}, {"roomid", room}}).merge(more));
}

std::string wayAfter(std::string_view user, std::string_view room) {
  constexpr int WhereverHeIs = 2;
  // For user 7 and room 1002 this is the way to 1002, with follow_kanuid 7 added.
  return wayTo(room, Value::map({{"follow_kanuid", user}, {"show_follow_tips", 1}, {"enter_type", WhereverHeIs}}));
}

std::string wayToPage(std::string_view entry) {
  return wayBy(Value::map({{"url", "DavoRureHall.vela?_ibid=1000522&_abid=1000523"}, {"entry", entry}}));
}

std::string wayToCard(std::string_view user) {
  return wayBy(Value::map({{"url", "DavoRureUserCard.vela?_ibid=1000522&_abid=1000523"}, {"kanuid", user}}));
}

}  // namespace kx::service
