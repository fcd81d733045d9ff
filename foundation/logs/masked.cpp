#include "foundation/logs/masked.h"

#include <algorithm>

namespace kx {
namespace {

constexpr std::string_view Secrets[] = {"password",  "sid",      "sign",  "channelkey",       "user_sign",
                                        "token",     "room_pwd", "appid", "media_log_secret", "media_log_appid",
                                        "secretInfo"};

}  // namespace

Value masked(const Value& record) {
  if (record.isList()) {
    Record list = Value::list();
    for (const Value& item : record.items()) list.add(masked(item));
    return list;
  }
  if (!record.isMap()) return record;
  Record map = Value::map();
  for (const auto& [key, value] : record.entries()) {
    map.set(key, std::ranges::count(Secrets, key) ? Value("***") : masked(value));
  }
  return map;
}

}  // namespace kx
