/*
 * Hands a record of what a user saw or pressed, as a map, to the host's function for clicks,
 * exposures or recommended exposures.
 */
#include "foundation/logs/RecordUtils.h"

#include "platform/Host.h"
#include "platform/services/HostStatistics.h"

namespace kx {
namespace {

void send(const HostStatistics::Send& sink, const StatisticRecord& record) {
  // Each of the three functions may be absent by itself, so a host can count clicks without
  // exposures.
  if (!sink) return;
  sink(Value::map({{"require_id", record.requireId},
                   {"page", record.page},
                   {"action", record.action},
                   {"logid", record.logId},
                   {"args", record.args}}));
}

}  // namespace

void recordClick(const Host& host, const StatisticRecord& record) { send(host.statistics.click, record); }
void recordExposure(const Host& host, const StatisticRecord& record) { send(host.statistics.exposure, record); }
void recordRecommendation(const Host& host, const StatisticRecord& record) {
  send(host.statistics.recommendedExposure, record);
}

}  // namespace kx
