#pragma once
#include <string>

// Seconds that are left.
namespace kx {

std::string clockText(int seconds);                          // 01:02:05
std::string minutesText(int seconds, int mostMinutes = 60);  // 02:05
std::string daysText(int seconds, bool exact = false);       // 1天2小时, then 01:02 or exactly 01:02:05, then 02:05

}  // namespace kx
