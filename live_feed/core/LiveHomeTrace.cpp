/*
 * Checks answers of the live service and reports faults through the host's statistics. The host's
 * text settings and its trace function are both optional: without the settings no answer is
 * checked for its number of rooms, and without the function reports are dropped silently.
 */
#include "live_feed/core/LiveHomeTrace.h"

#include <algorithm>

#include "platform/Host.h"
#include "platform/services/HostConfig.h"
#include "platform/services/HostStatistics.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"

namespace kx::live {
namespace {

constexpr std::string_view ListName = "livingRecommend";
constexpr std::string_view TypeBusiness = "21", TypeLiveTab = "100";

Value setting(const Host& host, std::string_view key) {
  return host.config.text ? host.config.text("default", key) : Value();
}

void trace(const Host& host, std::string_view type, std::string_view subtype, const Value& record) {
  if (host.statistics.trace) host.statistics.trace(type, subtype, record);
}

}  // namespace

// Only first and further pages are checked, each as position 0.
void checkDataError(const Host& host, const std::string& url, const Value& rooms) {
  enum Fault : int { None, NoRooms, TooFew };
  const Value limits = parseJson(setting(host, "liveChannelApi").text())[ListName];
  // No limits for this list in the settings means no check, not even for an empty answer.
  if (!limits) return;
  const int count = rooms.isList() ? rooms.size() : 0;
  // With limits of index 1 and count 10, six rooms are TooFew, reported as errorType 2 and status
  // 0. No rooms, or something that is no list, is errorType 1 and status 1 whatever the limits
  // say.
  const Fault fault = count == 0 ? NoRooms : limits["index"].num() > 0 && count < limits["count"].num() ? TooFew : None;
  if (fault == None) return;
  const std::string all = "index:0 count:" + std::to_string(count) + " errorType:" + std::to_string(fault) +
                          " status:" + (fault == NoRooms ? "1" : "0");
  trace(host, TypeLiveTab, "liveHomeDataError",
        Value::map({{"sk0", url}, {"sk1", ListName}, {"nk0", int(fault)}, {"nk1", 0}, {"nk2", count}, {"ext", all}}));
}

void traceDuplicates(const Host& host, const std::string& url, const Value& droppedIds, int kept) {
  constexpr int MostIds = 10;
  std::string ids;  // the last of them first
  // Takes the first ten ids at most and writes them backwards: a, b, c become "c,b,a,". The count
  // in "nk0" still covers all of them.
  for (int i = std::min(droppedIds.size(), MostIds); i-- > 0;) ids += droppedIds[i].text() + ',';
  Record record = Value::map({{"sk0", ListName}, {"sk1", url}, {"nk0", droppedIds.size()}});
  // Dropped per kept room: 3 dropped and 12 kept give 0.25. With none kept the field is left out,
  // as there is nothing to divide by.
  if (kept > 0) record.set("nk1", double(droppedIds.size()) / kept);
  record.set("ext", host.system.isIos() ? Value::map({{"msg", ids}}) : Value(ids));
  trace(host, TypeBusiness, "DataDuplicate", record);
}

bool isNewFilter(const Host& host) {
  const Value on = setting(host, "channelFilterNew");
  // On unless the setting says otherwise: a missing one counts as "1".
  return !on || on == "1";
}

}  // namespace kx::live
