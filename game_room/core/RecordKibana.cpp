/*
 * Sends single log lines, asks for the page's current and newest build, and keeps the last
 * reported build in the phone's preferences. These steps don't call each other: the caller takes
 * the numbers given to `found`, asks checkNeedRecord, and calls saveVersionRecord itself.
 */
#include "game_room/core/RecordKibana.h"

#include <cstdint>
#include <utility>

#include "foundation/debug/versionCheck.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/SettingRows.h"
#include "platform/Host.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr std::string_view RecordKey = "WolfGameRoomVela_version";

}  // namespace

void RecordKibana::upload(const Line& line, std::function<void(const HttpReply&)> done) const {
  // For an empty text `done` is not called either.
  if (line.text.empty()) return;
  const std::string_view own = m_room.host().system.isIos() ? "WolfGameRoomVela_iOS" : "WolfGameRoomVela_android";
  m_room.api().post(op::clientLog.path,
                    Value::map({{"category", line.category.empty() ? own : line.category},
                                {"url", line.hasNewVersion.empty() ? "2" : line.hasNewVersion},
                                {"msg", line.text}}),
                    m_life, std::move(done), Bare);
}

void RecordKibana::logCheckVelaVersion(std::function<void(const Versions&)> found) const {
  // Both the timer and the check get m_life, because both callbacks hold `this`.
  m_room.page().after(0.5, m_life, [this, found = std::move(found)] {
    const std::string_view package = m_room.host().system.isIos() ? PackageIdIos : PackageIdAndroid;
    checkVelaUpdate(m_room.page(), {m_room.settings().app.address, std::string(package)}, m_life,
                    [this, found](const std::string& current, const std::string& newest) {
                      // The versions come as text and are handed on as numbers, so that they can
                      // be compared by size.
                      found({Value(current).num(), Value(newest).num(), m_room.page().window().packageVersion()});
                    });
  });
}

bool RecordKibana::checkNeedRecord(double version) const {
  const Value record = parseJson(m_room.host().preferences.get(RecordKey, ""));
  // Without a stored map even version 0 needs a record. With 120 stored, 121 needs one, but 120
  // and anything lower do not.
  return !record.isMap() || version > record["version"].num();
}

void RecordKibana::saveVersionRecord(double version) const {
  // The cast keeps decimals out of the text: 120.0 is stored as "120", where to_string of the
  // double would give "120.000000".
  const Value record = Value::map({{"version", std::to_string(std::int64_t(version))}});
  m_room.host().preferences.set(RecordKey, toJson(record));
}

}  // namespace kx::room
