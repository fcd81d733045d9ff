/*
 * Looks a key up in three maps in turn, and answers everything else through that search, so even
 * the marks of a test page may come from a nested map.
 */
#include "foundation/page/PageParams.h"

#include "platform/PageHost.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx {

Value PageParams::find(std::string_view key) const {
  if (key.empty()) return {};
  const Value& extra = m_page.window().params();
  for (const Value& place : {extra, extra["urlParams"], extra["params"]}) {
    // The first map that has the key decides. With "no" false outside and 5 in "urlParams", the
    // false is turned into an absent value, and callers use their default.
    if (const Value found = place[key]; !found.isNone()) return found ? found : Value();
  }
  return {};
}

std::string PageParams::text(std::string_view key, std::string_view otherwise) const {
  const Value found = find(key);
  return found.isMap() || found.isList() ? toJson(found) : found.text(otherwise);
}

bool PageParams::hasMark(std::string_view mark) const { return text("url").find(mark) != std::string::npos; }

bool PageParams::showsDebugView() const {
  if (!m_allowsTestPages) return false;
  return text("kVelaDebugModeKey") == "kVelaDebugModeHotReload" || hasMark("https://test") ||
         hasMark("-HotReload.vela");
}

bool PageParams::isTestEnvironment() const {
  // Includes each page with a debug view, so that one can't be shown outside a test environment.
  return showsDebugView() || (m_allowsTestPages && hasMark("VelaHotReload"));
}

}  // namespace kx
