#pragma once
#include <string_view>

namespace kx {
class HostView;
}

namespace kx::room {

class RoomContext;

// Rules that the server keeps under a key: titles, paragraphs and tables, in a sheet over the parent.
void showRuleSheet(RoomContext& room, HostView& parent, std::string_view title, std::string_view ruleKey);

}  // namespace kx::room
