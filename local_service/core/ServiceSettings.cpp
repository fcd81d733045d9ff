/*
 * Shifts the clock by the time zone before taking hour or month, so unixTime must be set.
 */
#include "local_service/core/ServiceSettings.h"

#include <cstdint>

#include "platform/time/dateText.h"

namespace kx::service {

bool ServiceSettings::isNight() const {
  constexpr int Begins = 23, Ends = 5;
  const std::int64_t hour = (std::int64_t(unixTime()) + secondsEastOfUtc) / 3600 % 24;
  // The night spans midnight: 23 and 4 belong to it, 5 doesn't.
  return hour >= Begins || hour < Ends;
}

bool ServiceSettings::isWinter() const {
  const std::string month = dateText(unixTime() + secondsEastOfUtc, "%m");
  return month == "12" || month == "01" || month == "02";
}

}  // namespace kx::service
