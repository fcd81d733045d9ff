/*
 * Stores packets and network exchanges in two tables of a database on the phone and reads them
 * back for display. The constructor opens the database and creates the tables; if that isn't
 * possible, `m_database` stays empty, and then adding and clearing do nothing and reading gives an
 * empty list. Packets, requests and replies pass through `masked` before they become text.
 */
#include "foundation/logs/DebugLog.h"

#include <algorithm>
#include <cstdint>

#include "foundation/logs/masked.h"
#include "foundation/text/Tables.h"
#include "platform/Host.h"
#include "platform/services/HostDatabase.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HttpForm.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

constexpr std::string_view Packets = "kx_kanu_debug_im_log_tb", Exchanges = "kx_kanu_debug_net_log_tb";

}  // namespace

DebugLog::DebugLog(Host& host) : m_host(host) {
  if (!host.openDatabase) return;
  m_database = host.openDatabase(std::string(Path));
  // A database that didn't open is let go, so that the pointer alone tells whether there is a log.
  // `isOffered` and all methods below rely on this.
  if (!m_database || !m_database->isOpen()) {
    m_database.reset();
    return;
  }
  m_database->createTable(Packets,
                          "msgid VARCHAR(50), kanuid VARCHAR(50), type VARCHAR(50), eventid VARCHAR(50), text TEXT, "
                          "create_timestamp TIMESTAMP",
                          "msgid");
  m_database->createTable(
      Exchanges,
      "traceid VARCHAR(50), url VARCHAR(300), host VARCHAR(50), path VARCHAR(50), kanuid VARCHAR(50), "
      "header TEXT, request TEXT, code INTEGER, timestamp TIMESTAMP, response TEXT",
      "traceid");
}
// Stands here because the header only declares `HostDatabase`, and the `unique_ptr` needs the
// whole type to delete it.
DebugLog::~DebugLog() = default;

void DebugLog::addPacket(std::string_view id, std::string_view type, const Value& eventId, const Value& packet) {
  if (!m_database) return;
  const Value unique = id.empty() ? Value() : Value(id);  // packets without an id don't replace each other
  m_database->replace(Packets, Value::map({{"msgid", unique},
                                           {"kanuid", m_host.user.id},
                                           {"type", type},
                                           {"eventid", eventId.text()},
                                           {"text", tableText(masked(packet))},
                                           {"create_timestamp", std::int64_t(m_host.unixTime())}}));
}

void DebugLog::addExchange(std::string_view traceId, std::string_view url, const Value& request, int code,
                           const Value& reply) {
  if (!m_database) return;
  const std::size_t scheme = url.find("://"), server = scheme == url.npos ? 0 : scheme + 3;
  const std::size_t path = std::min(url.find('/', server), url.size());
  m_database->replace(Exchanges, Value::map({{"traceid", traceId},
                                             {"url", url},
                                             {"host", url.substr(server, path - server)},
                                             {"path", url.substr(path)},
                                             {"kanuid", m_host.user.id},
                                             {"header", "Content-Type: " + std::string(HttpForm::ContentType)},
                                             {"request", toJson(masked(request))},
                                             {"code", code},
                                             {"timestamp", std::int64_t(m_host.unixTime())},
                                             {"response", toJson(masked(reply))}}));
}

Value DebugLog::packets() const {
  // The limit holds for reading only: older packets stay in the table until `clearPackets`.
  return m_database ? m_database->find(Packets, "create_timestamp", true, MostRows) : Value::list();
}
Value DebugLog::exchanges() const {
  return m_database ? m_database->find(Exchanges, "timestamp", true, MostRows) : Value::list();
}
void DebugLog::clearPackets() {
  if (m_database) m_database->clear(Packets);
}
void DebugLog::clearExchanges() {
  if (m_database) m_database->clear(Exchanges);
}

}  // namespace kx
