/*
 * Chains the strip's movements by callbacks: entering starts reading, which starts leaving, which
 * calls `end`. The steps are built backwards because each holds the next. They keep `page`,
 * `strip` and `words` by reference, so these must live as long as `owner` does.
 */
#include "foundation/notices/crossing.h"

#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "platform/PageHost.h"

namespace kx {

void cross(PageHost& page, HostView& strip, HostView& words, const Crossing& way, const LifeSign& owner,
           std::function<void()> end) {
  const auto leave = [&page, &strip, way, owner, end = std::move(end)] {
    page.animate(strip)
        .x(way.rest, -strip.frame().right())
        .seconds(way.leave)
        .curve(Curve::Accel)
        .onEnd(owner, [end](bool) { end(); })
        .start();
  };
  const auto read = [&page, &words, way, owner, leave](bool) {
    // Words that fit just wait: by default 1 + 3 + 1 = 5 seconds in all. An overflow of exactly 0
    // takes the longer way below.
    if (way.overflow < 0) return page.after(way.stay, owner, leave);
    page.animate(words)
        .x(0, -way.overflow)
        .seconds(way.pass)
        .after(way.passAfter)
        .times(way.passes)
        .curve(Curve::Linear)
        .onEnd(owner, [&page, way, owner, leave](bool) { page.after(way.stayAfter, owner, leave); })
        .start();
  };
  page.animate(strip).x(ScreenMetrics::of(page).width, way.rest).seconds(way.enter).onEnd(owner, read).start();
}

}  // namespace kx
