/*
 * Splits remaining seconds by division and remainder and prints them through one `snprintf`
 * helper. `daysText` picks a form by size and leaves times under an hour to `minutesText`.
 */
#include "foundation/text/clockText.h"

#include <algorithm>
#include <cstdio>

namespace kx {
namespace {

constexpr int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

template <class... Numbers>
std::string printed(const char* format, Numbers... numbers) {
  char text[40];
  std::snprintf(text, sizeof text, format, numbers...);
  return text;
}

}  // namespace

std::string clockText(int t) { return printed("%02d:%02d:%02d", t / Hour, t % Hour / Minute, t % Minute); }

// The cap touches the minutes alone: with the default, 3,725 seconds are 62 minutes and 5 seconds
// and show as "60:05".
std::string minutesText(int t, int most) { return printed("%02d:%02d", std::min(t / Minute, most), t % Minute); }

std::string daysText(int t, bool exact) {
  if (t >= Day) return printed("%d天%d小时", t / Day, t % Day / Hour);
  if (t < Hour) return minutesText(t);
  return exact ? clockText(t) : printed("%02d:%02d", t / Hour, t % Hour / Minute);
}

}  // namespace kx
