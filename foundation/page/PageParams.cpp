#include "foundation/page/PageParams.h"

#include "platform/PageHost.h"
#include "platform/views/PageWindow.h"

namespace kx {

Value PageParams::find(std::string_view key) const {
  if (key.empty()) return {};
  const Value& extra = m_page.window().params();
  for (const Value& place : {extra, extra["urlParams"], extra["params"]}) {
    if (const Value found = place[key]; !found.isNone()) return found ? found : Value();
  }
  return {};
}

bool PageParams::isTestEnvironment() const {
  if (!m_allowsTestPages) return false;
  if (text("kVelaDebugModeKey") == "kVelaDebugModeHotReload") return true;
  const std::string url = text("url");
  for (const std::string_view mark : {"https://test", "-HotReload.vela", "VelaHotReload"}) {
    if (url.find(mark) != url.npos) return true;
  }
  return false;
}

}  // namespace kx
