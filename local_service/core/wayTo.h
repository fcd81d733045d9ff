#pragma once
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

// The text that opens a room when somebody taps on it. `more` goes along to its page.
std::string wayTo(std::string_view room, const Value& more = {});

// The text that leads to a user who was in that room a moment ago: the phone asks where he is now.
std::string wayAfter(std::string_view user, std::string_view room);

std::string wayToPage(std::string_view entry);  // opens a page of the hall
std::string wayToCard(std::string_view user);   // opens the card of a user

}  // namespace kx::service
