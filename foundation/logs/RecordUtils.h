#pragma once
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

class Host;

// Statistics: what users see and press. A phone without statistics counts nothing.
struct StatisticRecord {
  Value requireId = "--";  // a number is sent as a number
  std::string_view page, action;
  Value logId = "";  // few records have none at all
  Value args = Value::map();
};
void recordClick(const Host& host, const StatisticRecord& record);
void recordExposure(const Host& host, const StatisticRecord& record);
void recordRecommendation(const Host& host, const StatisticRecord& record);  // the exposure of something recommended

}  // namespace kx
