#pragma once
#include <string>

namespace kx {

// A moment as strftime writes it: `dateText(unixTime + system.secondsEastOfUtc, "%m-%d %H:%M")`.
std::string dateText(double seconds, const char* format);

}  // namespace kx
