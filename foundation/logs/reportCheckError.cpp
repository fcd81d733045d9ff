#include "foundation/logs/reportCheckError.h"

#include <string>

#include "foundation/logs/TraceLogger.h"
#include "foundation/page/PageParams.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"

namespace kx {

std::string packageId(const PageHost& page) {
  const PageParams params(page);
  for (const std::string_view key : {"_bid", page.host().system.isIos() ? "_ibid" : "_abid", "_abid"}) {
    if (params.has(key)) return params.text(key);
  }
  return "";
}

void reportCheckError(const PageHost& page, const TraceLogger& trace, std::string_view tag, std::string_view message) {
  trace.logTrace(
      {.biz1 = "vela", .biz2 = "vela_parameter_check", .biz3 = packageId(page), .content = tag, .msg = message});
}

void checkColorFormat(const PageHost& page, const TraceLogger& trace, std::string_view what, std::string_view color) {
  const bool isHex = color.starts_with('#') && (color.size() == 7 || color.size() == 9);
  if (color.empty() || isHex || color.starts_with("rgb")) return;
  reportCheckError(page, trace, "checkColorFormat", std::string(what) + " format error,color=" + std::string(color));
}

}  // namespace kx
