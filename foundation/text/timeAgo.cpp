#include "foundation/text/timeAgo.h"

#include <algorithm>

namespace kx {

std::string timeAgo(double seconds, std::string_view least) {
  constexpr double Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;
  const auto whole = [seconds](double unit) { return std::to_string(int(seconds / unit)); };
  if (seconds > LongAgo) return "ta很久没来了";
  if (seconds >= Day) return whole(Day) + "天前";
  if (seconds >= Hour) return whole(Hour) + "小时前";
  return seconds >= Minute ? whole(Minute) + "分钟前" : std::string(least);
}

std::string retoldAgo(const std::string& text, double seconds) {
  constexpr double Dated = 7 * 86400;
  const std::size_t number = std::min(text.find_first_not_of("0123456789"), text.size());
  for (const std::string_view unit : {"刚刚", "分钟前", "小时前", "天前"}) {
    if ((number == 0) != (unit == "刚刚") || !text.substr(number).starts_with(unit)) continue;
    return seconds < Dated ? timeAgo(seconds) + text.substr(number + unit.size()) : text;
  }
  return text;
}

}  // namespace kx
