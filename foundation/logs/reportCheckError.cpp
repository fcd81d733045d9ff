/*
 * Sends a trace when data from outside is malformed, above all colours in server records.
 * checkColors walks a record and hands the texts under known colour names to checkColorFormat,
 * which stays quiet for acceptable ones and passes the others to reportCheckError. The record
 * itself is not changed.
 */
#include "foundation/logs/reportCheckError.h"

#include <algorithm>
#include <string>

#include "foundation/logs/TraceLogger.h"
#include "foundation/page/PageParams.h"
#include "foundation/text/colorText.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"
#include "platform/values/Value.h"

namespace kx {
namespace {

// By these names servers send a colour, a list of them, or such a list as JSON.
constexpr std::string_view ColorFields[] = {
    "color",          "textColor",        "text_color",          "font_color",
    "bgColor",        "bgColors",         "back_color",          "badgeColor",
    "badgeBgColor",   "badgeFontColor",   "badgeBackColor",      "barrageColor",
    "msgTailBgColor", "msgTailTextColor", "msg_action_bg_color", "msg_action_text_color"};

}  // namespace

std::string packageId(const PageHost& page) {
  const PageParams params(page);
  // The first parameter present wins, even if its text is empty. "_abid" closes the list so that
  // an iPhone without "_ibid" can still find an id; elsewhere it is merely tried twice.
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
  // Counted with the "#": "#ff8800" has 7 characters and "#ff8800cc" has 9, while "#f80" has 4 and
  // doesn't pass here.
  const bool isHex = color.starts_with('#') && (color.size() == 7 || color.size() == 9);
  if (color.empty() || color == "nil" || isHex || isRgbText(color)) return;
  reportCheckError(page, trace, "checkColorFormat", std::string(what) + " format error,color=" + std::string(color));
}

void checkColors(const PageHost& page, const TraceLogger& trace, const Value& record) {
  for (const Value& part : record.items()) checkColors(page, trace, part);
  for (const auto& [key, value] : record.entries()) {
    // Fields with other names are searched further down; the descent ends at plain values, which
    // have no parts.
    if (std::ranges::find(ColorFields, key) == std::end(ColorFields)) {
      checkColors(page, trace, value);
      continue;
    }
    const std::string text = value.text();
    // A text such as ["#ff0000","#00ff00"] becomes a list of two, each checked under the same key.
    // Whatever is no list after this step is checked as one text.
    const Value list = text.starts_with('[') ? parseJson(text) : value;
    for (const Value& color : list.items()) checkColorFormat(page, trace, key, color.text());
    if (!list.isList()) checkColorFormat(page, trace, key, text);
  }
}

}  // namespace kx
