#include "foundation/logs/masked.h"

#include <algorithm>
#include <cctype>
#include <string>

namespace kx {
namespace {

// In small letters: servers write "appid", "appId" and "appKey".
constexpr std::string_view Secrets[] = {"password",        "sid",       "sign",  "channelkey", "user_sign",
                                        "token",           "room_pwd",  "appid", "appkey",     "media_log_secret",
                                        "media_log_appid", "secretinfo"};

// A "code" of letters lets somebody into a game. One that is a number says how a request went.
bool isSecret(std::string name, const Value& value) {
  std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
  return std::ranges::count(Secrets, name) || (name == "code" && value.isText());
}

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
    map.set(key, isSecret(std::string(key), value) ? Value("***") : masked(value));
  }
  return map;
}

}  // namespace kx
