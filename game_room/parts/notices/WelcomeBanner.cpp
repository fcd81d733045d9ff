/*
 * Slides a greeting strip in, lets it bounce and takes it out to the left, and shows such strips
 * in turn. BannerLine makes a banner only when its turn comes and owns it until slide reports the
 * end.
 */
#include "game_room/parts/notices/WelcomeBanner.h"

#include <algorithm>
#include <utility>

#include "platform/PageHost.h"

namespace kx::room {

WelcomeBanner::WelcomeBanner(PageHost& host, const Rect& place, const Way& way) : page(host), m_way(way) {
  size(place.width, place.height).left(place.x).bottom(place.y).touchable(false);
}

void WelcomeBanner::slide(std::function<void()> end) {
  page.animate(*this)
      .x(m_way.from, m_way.to)
      .seconds(m_way.in)
      .curve(Curve::Accel)
      .onEnd(m_life, [this](bool) { arrived(); })
      .start();
  page.after(m_way.leaveAfter, m_life, [this, end = std::move(end)] {
    // Goes out at least as far as a strip from the left came in: max(144, 154) is 154.
    const double away = std::max(frameInWindow().right(), -m_way.from);
    page.animate(*this)
        .x(0, -away)
        .seconds(m_way.out)
        .curve(Curve::Accel)
        .onEnd(m_life, [end](bool) { end(); })
        .start();
  });
}

void WelcomeBanner::arrived() {
  page.animate(*this).x({}, -2).seconds(0.05).after(0.01).curve(Curve::Accel).andBack().start();
}

void BannerLine::show(const Make& make) {
  m_banner = make();
  if (!m_banner) return m_waiting.over();
  m_layer->insert(Ref<HostView>(*m_banner));
  m_banner->slide([this] {
    // Freed before over(), which may call show at once; a later reset would drop the next banner.
    m_banner.reset();
    m_waiting.over();
  });
}

}  // namespace kx::room
