/*
 * Shows a plain dot until the film has loaded, then the film, which is stopped whenever the mark
 * is hidden or out of a window.
 */
#include "foundation/ranks/OnlineMark.h"

#include <utility>

namespace kx {

OnlineMark::OnlineMark(PageHost& page, std::string movie) : m_source(std::move(movie)) {
  size(30, 12).centerX().bottom(-1).gone();
  m_dot = add<HostView>().size(10, 10).corner(5).border(1.5, white()).background({49, 228, 180}).center();
  m_movie = add<HostSvgaPlayer>(page).fill().onLoaded(m_life, [this] { m_dot->gone(); });
}

void OnlineMark::show(bool online) {
  gone(!online);
  play();
}

void OnlineMark::play() {
  if (isGone() || !window()) return m_movie->stop();
  // Both show() and attached() come here, so a running film is left alone.
  if (!m_movie->playing()) m_movie->play(m_source);
}

void OnlineMark::detached() { m_movie->stop(); }

}  // namespace kx
