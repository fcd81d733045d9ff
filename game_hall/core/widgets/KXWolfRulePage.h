#pragma once
#include <string_view>

#include "platform/values/Value.h"

namespace kx {
class HostView;
}

namespace kx::hall {

class HallContext;

// A sheet with the rules that the server keeps under a key, such as "BabyAndWingsFriendShip".
void showRulePage(HallContext& hall, std::string_view ruleKey, std::string_view title = "玩法介绍");

// The rules themselves: sections with a "title" and a "content" of paragraphs, headings and tables.
void fillRuleContent(HostView& column, const Value& sections);

}  // namespace kx::hall
