#pragma once
#include <string>
#include <string_view>

namespace kx {

constexpr double LongAgo = 30 * 86400;  // seconds

// How long ago something was, as people say it; under a minute: `least`.
std::string timeAgo(double seconds, std::string_view least = "刚刚");

}  // namespace kx
