#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx {

class Host;

// The first two words of a trace, and the tags of lines.
namespace TRACE {
namespace BIZ1 {
constexpr std::string_view ROOM = "room", RTC = "rtc", MIC = "mic", IM = "im", MEDIA = "media", GAME = "game",
                           CRASH = "crash", API = "api", LAMP_API = "lamp_api", GIFT = "gift";
}
namespace BIZ2 {
constexpr std::string_view ROOM_JOIN = "join_room", ROOM_EXIT = "exit_room", ROOM_CLOSE = "close_room",
                           RTC_INIT = "rtc_init", RTC_ERROR = "rtc_error", RTC_SUCCESS = "rtc_success",
                           IM_ERROR = "im_error", IM_TIMEOUT = "im_timeout", GAME_LOAD_SUCCESS = "game_load_success",
                           GAME_LOAD_FAIL = "game_load_fail", API_ERROR = "api_error", SEND_GIFT = "send_gift";
}
namespace LOG_TAG {
constexpr std::string_view IM = "im_log", LIFECYCLE = "lifecycle";
}
}  // namespace TRACE

// One thing that happened, for people who look for faults later. Absent fields are not written.
struct TraceEntity {
  Value biz1, biz2, biz3;
  Value content, msg, url;
  Value errorCode, errorMsg;
  Value extSk1, extSk2, extSk3, extNk1, extNk2, extNk3;
};

// Traces and lines of one business. Nothing comes back, and a phone without logs drops them. Secrets are hidden here,
// so callers needn't do it.
class TraceLogger {
 public:
  struct Options {
    std::string_view business = "wolf";
    std::function<std::string()> roomId;  // stamped on every trace
    std::function<Value()> common;        // added to every line
  };
  TraceLogger(Host& host, Options options) : m_host(host), m_options(std::move(options)) {}

  void logInfo(std::string_view tag, const Value& message) const;
  void logError(std::string_view tag, const Value& message) const;
  void logIM(const Value& message) const;
  void logTrace(TraceEntity entity) const;

 private:
  std::string line(const Value& message) const;
  Host& m_host;
  const Options m_options;
};

}  // namespace kx
