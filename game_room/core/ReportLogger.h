#pragma once
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
struct HttpReply;
}

namespace kx::room {

class RoomContext;

// Reports to the monitoring service, of the kinds that the service has asked for. On test pages all are sent.
class ReportLogger {
 public:
  explicit ReportLogger(RoomContext& room) : m_room(room) {}

  void loadRoomConfigInfo();  // asks which kinds are wanted; until the answer comes, none is sent
  bool hasReport(std::string_view category) const;
  void reportLogan(std::string_view path, std::string_view category, const Value& given = Value::map()) const;

 private:
  void post(std::string_view path, const Value& params, std::function<void(const HttpReply&)> done) const;

  RoomContext& m_room;
  Value m_switches = Value::map();
  Lifetime m_life;
};

}  // namespace kx::room
