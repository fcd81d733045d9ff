/*
 * Sends the page's statistics through callbacks that the host may leave unset. The appear and show
 * reports share one set of parameters and use up their turn at the first call, while a row that
 * carries an action is logged at each call.
 */
#include "live_feed/core/LiveTraceLog.h"

#include <utility>

#include "live_feed/core/ListRows.h"
#include "live_feed/core/liveType.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostStatistics.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::live {
namespace {

// 1 not live, 2 live; only rows of streamers tell.
Value liveFlag(const Row& row) {
  // The order of RowKind decides: kinds after FriendsSingle give the text "0" and their type isn't
  // read, Preview excepted.
  if (row.kind > RowKind::FriendsSingle && row.kind != RowKind::Preview) return "0";
  // An unknown type counts as live too, so type 3 gives 1 and a row without a type gives 2.
  return liveTypeOf(row.data) == LiveType::NotLive ? 1 : 2;
}

}  // namespace

Value LiveTraceLog::params() const {
  const PageWindow& window = m_page.window();
  const HostSystem& system = m_page.host().system;
  const Value query = window.params()["urlParams"];
  // The id of the current system is the fallback for a query without _bid.
  const std::string id = query["_bid"].text(query[system.isIos() ? "_ibid" : "_abid"].text());
  return toJson(Value::map({{"packageversion", window.packageVersion()},
                            {"sdkversion", system.engineVersion},
                            {"bid", id},
                            {"source", window.params()["url"].text(query["url"].text())}}));
}

void LiveTraceLog::logAppear() {
  const auto& report = m_page.host().statistics.pageAppear;
  // The turn is taken before the callback is looked at, so it is gone even if nobody listened.
  if (!std::exchange(m_hasAppeared, true) && report) report(params());
}

void LiveTraceLog::logShow() {
  const auto& report = m_page.host().statistics.pageShow;
  if (!std::exchange(m_hasShown, true) && report) report(params());
}

void LiveTraceLog::recordCell(const Row& row) const {
  const auto& log = m_page.host().statistics.log;
  if (!log || !row.data.has("action")) return;
  log(Value::map(
      {{"live", liveFlag(row)}, {"log_type", "kz_live_home_index_show_pv"}, {"logInfo", row.data["action"]}}));
}

}  // namespace kx::live
