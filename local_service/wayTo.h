#pragma once
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

// What opens a room when somebody taps on it. `more` goes along to its page.
std::string wayTo(std::string_view room, const Value& more = {});

}  // namespace kx::service
