/*
 * Posts reports to the monitoring service, filtered by switches that the service itself supplies.
 * loadRoomConfigInfo stores them in m_switches, hasReport reads them there, and reportLogan asks
 * hasReport before it adds the common fields and posts. A report made before the switches arrive
 * is dropped, not queued, unless the page is a test page.
 */
#include "game_room/core/ReportLogger.h"

#include "foundation/page/PageParams.h"
#include "foundation/text/Tables.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "platform/Host.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

constexpr std::string_view SwitchesKey = "wolf_room_kibana_config";

}  // namespace

void ReportLogger::post(std::string_view path, const Value& params, std::function<void(const HttpReply&)> done) const {
  // The bridge may give no client. Then nothing is sent and `done` is not called.
  const auto http = m_room.bridge().kxVelaHttp(m_room.settings().monitor);
  if (http) http->post(path, params, m_life, std::move(done));
}

void ReportLogger::loadRoomConfigInfo() {
  post("/common/dynamic/getConfig", Value::map({{"keys", SwitchesKey}, {"source", "WOLF"}}),
       [this](const HttpReply& reply) {
         // The switches are JSON text inside the JSON answer, so they are parsed a second time. A
         // failed request leaves the earlier switches in place.
         if (reply.ok) m_switches = toTable(parseJson(reply.data["data"][SwitchesKey].text()));
       });
}

bool ReportLogger::hasReport(std::string_view category) const {
  // Until an answer is stored the map is empty, and a missing switch counts as off.
  if (m_switches["report_kibana_switch"].num() != 1) return false;
  for (const Value& wanted : m_switches["report_kibana_category"].items()) {
    // Compared as text, so a category listed as the number 5 matches "5".
    if (wanted.text() == category) return true;
  }
  return false;
}

void ReportLogger::reportLogan(std::string_view path, std::string_view category, const Value& given) const {
  if (!m_room.params().isTestEnvironment() && !hasReport(category)) return;
  const KXWolfRoomMsgDataPool& store = m_room.store();
  // The common fields go into a copy, so the caller's value stays as it was.
  Record params = given.copy();
  params.merge(Value::map({{"category", category},
                           {"busi", "wolf"},
                           {"enter_room_session_time", m_room.enterRoomSessionTime},
                           {"roomid", store.getRoomId()},
                           {"showRoomId", store.getRoomShowRoomId()},
                           {"vela_platform", m_room.host().system.isIos() ? "ios" : "android"},
                           {"vela_version", KXWolfInnerVersion},
                           {"app_version", m_room.host().system.appVersion}}));
  post(path, params, [](const HttpReply&) {});
}

}  // namespace kx::room
