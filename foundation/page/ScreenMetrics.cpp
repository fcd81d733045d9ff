/*
 * Derives a page's measures from its window and the phone's screen, and narrows the column on wide
 * Android screens. keepLayout() uses the same column rule later, to scale a drawn page to a new
 * screen size.
 */
#include "foundation/page/ScreenMetrics.h"

#include <algorithm>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx {
namespace {

bool isUnfolded(const HostSystem& system) {
  // Width by height: 1080 by 1600 gives 0.675 and counts as unfolded, 1080 by 2400 gives 0.45 and
  // does not.
  constexpr double WidestPhone = 0.625;
  return system.isAndroid() && system.screen.width > WidestPhone * system.screen.height;
}

double columnIn(double width, const HostSystem& system) {
  constexpr double Middle = 0.6;
  return isUnfolded(system) ? Middle * width : width;
}

}  // namespace

ScreenMetrics ScreenMetrics::of(const PageHost& page) {
  const HostSystem& system = page.host().system;
  const Size window = page.window().size();
  ScreenMetrics metrics;
  // A window without a size yet borrows the screen's.
  metrics.width = window.width > 0 ? window.width : system.screen.width;
  metrics.height = window.height > 0 ? window.height : system.screen.height;
  metrics.column = columnIn(metrics.width, system);
  metrics.scale = metrics.column / 375;
  metrics.statusBarHeight = system.keepsStatusBarApart() ? 0 : system.statusBarHeight;
  metrics.isWide = isUnfolded(system);
  return metrics;
}

void keepLayout(const PageHost& page, const ScreenMetrics& drawn, bool needsAll) {
  constexpr double Enough = 720;  // points; with less height even the longest chat has no room left
  const double needed = needsAll ? drawn.height : std::min(drawn.height, Enough);
  page.window().keepsLayout([column = drawn.column, needed, &system = page.host().system](Size screen) {
    // The smaller factor wins, so both directions fit. A page drawn at 375 by 812 needs 720 in
    // height; on a folded screen of 375 by 600 the factors are 1 and 0.83, and 0.83 is used.
    return std::min(columnIn(screen.width, system) / column, screen.height / needed);
  });
}

}  // namespace kx
