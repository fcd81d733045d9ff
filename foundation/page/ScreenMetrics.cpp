#include "foundation/page/ScreenMetrics.h"

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx {

ScreenMetrics ScreenMetrics::of(const PageHost& page) {
  constexpr double WidestPhone = 0.625, Middle = 0.6;
  const HostSystem& system = page.host().system;
  const Size window = page.window().size();
  ScreenMetrics metrics{system.screen.width,
                        system.screen.height,
                        system.screen.width,
                        system.screen.height,
                        window.width > 0 ? window.width : system.screen.width,
                        window.height > 0 ? window.height : system.screen.height,
                        system.keepsStatusBarApart() ? 0 : system.statusBarHeight};
  metrics.isWide = system.isAndroid() && metrics.deviceWidth > WidestPhone * metrics.deviceHeight;
  if (metrics.isWide) metrics.screenWidth = metrics.windowWidth = Middle * metrics.deviceWidth;
  metrics.scale = metrics.windowWidth / 375;
  return metrics;
}

}  // namespace kx
