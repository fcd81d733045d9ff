/*
 * Plays a video effect in a player laid over a view, which lets touches through. The file is
 * loaded first; then the film starts, and `end` learns whether it was seen to its finish.
 */
#include "foundation/notices/Film.h"

#include <string>
#include <utility>

#include "foundation/files/FilePreLoadUtil.h"
#include "foundation/page/ScreenMetrics.h"
#include "platform/Host.h"
#include "platform/PageHost.h"

namespace kx {

Film::Film(PageHost& page, FilePreLoadUtil& files, HostView& over, Rect place) : m_page(page), m_files(files) {
  const auto& make = page.host().makeVideoEffect;
  if (!make) return;
  const Ref<HostVideoEffectPlayer> player = make();
  player->placeAt(place).touchable(false);
  over.insert(Ref<HostView>(player));
  m_player = player;
}

void Film::play(std::string_view address, std::function<void(bool)> end, std::function<void()> begin) {
  const auto over = [this, end = std::move(end)](bool seen) {
    m_isPlaying = false;
    // The copy stays alive while it runs, even if the callback starts another film and so replaces
    // the handler that holds this one.
    if (const auto tell = end) tell(seen);
  };
  // Posted, not called at once, so that the caller has returned from `play` before he hears of the
  // failure.
  if (!m_player || address.empty()) return m_page.post(m_life, [over] { over(false); });
  m_player->onFinish(m_life, [over] { over(true); });
  m_player->onError(m_life, [over](int, const std::string&) { over(false); });

  const auto start = [this, begin = std::move(begin), path = m_files.absolutePathOf(address)] {
    m_isPlaying = true;
    m_player->play(path);
    if (begin) begin();
  };
  m_files.preload(address, m_life, [this, start, over](bool ready) {
    m_page.after(0.01, m_life, [start, over, ready] {
      if (ready) return start();
      over(false);
    });
  });
}

void Film::placeAt(Rect place) {
  if (m_player) m_player->placeAt(place);
}

Rect filmAtBottom(const PageHost& page) {
  const ScreenMetrics screen = ScreenMetrics::of(page);
  const double width = screen.column, height = width * 16 / 9;
  return {0, screen.height - height, width, height};
}

Rect filmInMiddle(const PageHost& page) {
  Rect place = filmAtBottom(page);
  // A column of 360 makes a film 640 high. On a screen of 800 it starts at 160; half of that
  // leaves 80 above and below.
  place.y /= 2;
  return place;
}

}  // namespace kx
