/*
 * Shows and hides a small film on a seat. A film meant to last is started again by its own end
 * callback, while one that runs once hides itself and can then be shown again.
 */
#include "foundation/widgets/SeatAnimation.h"

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx {

SeatAnimation::SeatAnimation(PageHost& page, HostView& parent, Size size, Cycles cycles)
    : m_view(parent.add<HostView>().size(size.width, size.height).touchable(false).hidden()),
      m_cycles(cycles),
      m_film(page) {
  if (!page.host().system.isIos()) return;
  // m_isShown stays set, so the film starts afresh when the window returns.
  page.window().onDisappear(m_life, [this] { m_film.stop(); });
  page.window().onAppear(m_life, [this] {
    if (m_isShown && !m_film.isPlaying()) play();
  });
}

void SeatAnimation::show(bool shown) {
  if (shown == m_isShown || !m_appears) return;
  if (!shown) return hiddenContentView();
  m_isShown = true;
  m_view->hidden(false);
  play();
}

void SeatAnimation::hiddenContentView() {
  m_isShown = false;
  m_view->hidden();
  m_film.stop();
}

void SeatAnimation::play() {
  m_film.play([this] {
    if (m_cycles == Once) return hiddenContentView();
    play();
  });
}

}  // namespace kx
