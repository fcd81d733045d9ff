#pragma once
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::room {

// The page's address with "&name=value" for each entry; the games' service begins the query itself.
std::string gamePageUrl(std::string_view address, const Value& params);

// The page's offline package ("_bid"), empty when it has none, and the version that its path begins with, or "default".
std::string packageOf(std::string_view address);
std::string baseVersionOf(std::string_view address);

// What a game's page wants of the room. Each system of phones has its own way to say it.
struct BridgeCall {
  std::string method;
  Value data;  // a map
};
BridgeCall readBridgeCall(std::string_view method, std::string_view json, bool isIos);

}  // namespace kx::room
