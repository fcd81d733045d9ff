#pragma once
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

// What opens a room when somebody taps on it. `more` goes along to its page.
std::string wayTo(std::string_view room, const Value& more = {});

// To somebody who was in that room a moment ago: the phone asks where he is now.
std::string wayAfter(std::string_view user, std::string_view room);

std::string wayToPage(std::string_view entry);  // of the hall
std::string wayToCard(std::string_view user);   // with what is known of somebody

}  // namespace kx::service
