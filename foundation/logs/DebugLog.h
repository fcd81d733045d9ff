#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

class Host;
class HostDatabase;

// What a page under development sent and received, kept on the phone for its debug panel. Secrets are hidden before
// they are stored.
class DebugLog {
 public:
  static constexpr std::string_view Path = "file://KXWolf/offline/DebugTool/kxDebugLog.sqlite";
  static constexpr int MostRows = 300;

  explicit DebugLog(Host& host);
  ~DebugLog();
  bool isOffered() const { return bool(m_database); }

  // The latest packet of an id replaces the one before.
  void addPacket(std::string_view id, std::string_view type, const Value& eventId, const Value& packet);
  void addExchange(std::string_view traceId, std::string_view url, const Value& request, int code, const Value& reply);

  Value packets() const;  // the newest first
  Value exchanges() const;
  void clearPackets();
  void clearExchanges();

 private:
  Host& m_host;
  std::unique_ptr<HostDatabase> m_database;
};

}  // namespace kx
