#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/Value.h"

namespace kx {
class HostView;
}

// What the search page shows below its input.
namespace kx::hall {

class HallContext;

void addHeading(HostView& column, std::string_view text);

// The numbers, the newest first, and a way to forget them.
void addHistory(HostView& column, double width, const std::vector<std::string>& oldestFirst,
                const std::function<void(const std::string& number)>& chosen, std::function<void()> clear);

// Rooms that the user has visited lately, side by side.
using OpenGoto = std::function<void(const std::string& gotoText)>;
void addRecentRooms(HostView& column, double width, const Value& rooms, const OpenGoto& open);

// Somebody whom the server recommends.
void addRecommended(HostView& column, const Value& person, const OpenGoto& open);

}  // namespace kx::hall
