#include "platform/time/dateText.h"

#include <cmath>
#include <ctime>

namespace kx {

std::string dateText(double seconds, const char* format) {
  const std::time_t time = std::time_t(std::floor(seconds));
  std::tm parts{};
  if (!gmtime_r(&time, &parts)) return "";  // farther away than any calendar goes
  char text[256];
  return {text, std::strftime(text, sizeof text, format, &parts)};
}

}  // namespace kx
