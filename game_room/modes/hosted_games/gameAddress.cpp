/*
 * Builds the addresses of game pages, reads package and version out of them, and brings the calls
 * of a page into one form. Whatever cannot be read yields an empty text, "default" or an empty
 * map, so callers need no error path.
 */
#include "game_room/modes/hosted_games/gameAddress.h"

#include <algorithm>
#include <vector>

#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

bool isWordLetter(char letter) {
  return (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') ||
         letter == '_';
}

// Callers look up fields in the result, so a list, a bare text or failed JSON becomes an empty
// map.
Value mapOf(const Value& value) { return value.isMap() ? value : Value::map(); }

}  // namespace

std::string gamePageUrl(std::string_view address, const Value& params) {
  std::string url(address);
  for (const auto& [name, value] : params.entries()) url.append("&").append(name).append("=").append(value.text());
  return url;
}

std::string packageOf(std::string_view address) {
  constexpr std::string_view Key = "_bid=";
  for (std::size_t at = address.find(Key); at != address.npos; at = address.find(Key, at + 1)) {
    // The key must begin a name: in "my_bid=5" it is only the tail of another one.
    if (at > 0 && isWordLetter(address[at - 1])) continue;
    const std::string_view rest = address.substr(at + Key.size());
    const auto end = std::ranges::find_if_not(rest, isWordLetter);
    // An empty value does not end the search, so "_bid=&_bid=7" gives 7.
    if (end != rest.begin()) return std::string(rest.begin(), end);
  }
  return "";
}

std::string baseVersionOf(std::string_view address) {
  std::vector<std::string> parts = split(address, "/");
  std::erase(parts, "");
  // Stops one short of the end because each step looks at the part behind it: "v-" followed by
  // "1.x" gives "1".
  for (std::size_t i = 0; i + 1 < parts.size(); ++i) {
    if (parts[i] == "v-" && parts[i + 1].ends_with(".x")) return parts[i + 1].substr(0, parts[i + 1].find('.'));
  }
  return "default";
}

BridgeCall readBridgeCall(std::string_view method, std::string_view json, bool isIos) {
  const Value data = mapOf(parseJson(json));
  if (isIos) return {data["func"].text(), mapOf(data["data"])};
  // Some pages only name the method in the data, as the third part of a path.
  if (!method.empty() || !data.has("callback")) return {std::string(method), data};
  const std::vector<std::string> path = split(data["callback"].text(), ".");
  // A path of fewer than three parts names no method; "x.y.playMusic" names playMusic.
  return {path.size() > 2 ? path[2] : "", data};
}

}  // namespace kx::room
