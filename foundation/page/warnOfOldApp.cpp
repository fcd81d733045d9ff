/*
 * Shows a toast and stores its time in the preferences, so that the pause outlasts the page.
 */
#include "foundation/page/warnOfOldApp.h"

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/values/Value.h"

namespace kx {

void warnOfOldApp(PageHost& page, double seconds, int style) {
  constexpr double Pause = 7200;
  const Host& host = page.host();
  if (host.system.tellsPageEnd) return;
  // With nothing stored the last time counts as 0. At exactly 7200 seconds it still keeps silent.
  if (host.unixTime() - Value(host.preferences.get(OldAppWarned, "0")).num() <= Pause) return;
  page.toast("当前版本过低，为了您更好的体验，请及时升级", seconds, style);
  host.preferences.set(OldAppWarned, std::to_string(std::int64_t(host.unixTime())));
}

}  // namespace kx
