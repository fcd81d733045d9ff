/*
 * Picks the largest unit that fits and drops the rest: 7,199 seconds are one hour. Exactly
 * `LongAgo` still counts as 30 days.
 */
#include "foundation/text/timeAgo.h"

namespace kx {

std::string timeAgo(double seconds, std::string_view least) {
  constexpr double Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;
  const auto whole = [seconds](double unit) { return std::to_string(int(seconds / unit)); };
  if (seconds > LongAgo) return "ta很久没来了";
  if (seconds >= Day) return whole(Day) + "天前";
  if (seconds >= Hour) return whole(Hour) + "小时前";
  return seconds >= Minute ? whole(Minute) + "分钟前" : std::string(least);
}

}  // namespace kx
