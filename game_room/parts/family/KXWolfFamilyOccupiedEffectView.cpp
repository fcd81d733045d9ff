/*
 * Plays an effect chosen by the ending of its address, a film for ".mp4" and an animation for
 * ".svga", with a round picture over it on the room's high layer. play() builds the parts, then
 * hands the medium two callbacks: one leads to showCover(), the other takes the view away and
 * tells the caller. Whatever waits on the page or on the animation is bound to m_life and so ends
 * with this object.
 */
#include "game_room/parts/family/KXWolfFamilyOccupiedEffectView.h"

#include <algorithm>
#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {
namespace {

// Effects are drawn on a canvas of so many pixels, all of which is seen.
constexpr Size Canvas{720, 1280};
constexpr Rect Cover{295, 220, 130, 130};
constexpr double CoverDelay = 0.3;

}  // namespace

KXWolfFamilyOccupiedEffectView::KXWolfFamilyOccupiedEffectView(RoomContext& room)
    : m_room(room), m_view(room.layers().getLayerView(LAYER::HIGH_LEVEL).add<HostView>().fill().touchable(false)) {}

void KXWolfFamilyOccupiedEffectView::play(const std::string& effect, const std::string& cover,
                                          std::function<void()> ended) {
  const double width = m_room.screen().column, height = m_room.screen().height;
  const double scale = std::min(width / Canvas.width, height / Canvas.height);
  // The canvas is fitted whole and centred: on a 360 by 800 screen the scale is min(0.5, 0.625) =
  // 0.5, so the area is 360 by 640 at y 80, and Cover becomes a square 65 wide at (147.5, 110)
  // within it.
  const Rect area{(width - Canvas.width * scale) / 2, (height - Canvas.height * scale) / 2, Canvas.width * scale,
                  Canvas.height * scale};
  const auto end = [this, ended = std::move(ended)](bool) {
    m_view->gone();
    ended();
  };
  HostSvgaPlayer* movie = nullptr;
  if (effect.ends_with(".mp4")) {
    m_film.emplace(m_room.page(), m_room.files(), *m_view, filmInMiddle(m_room.page()));
  } else if (effect.ends_with(".svga")) {
    movie = &m_view->add<HostSvgaPlayer>(m_room.page()).loops(1).keepLastFrame().placeAt(area);
  }
  HostImageView& face =
      m_view->add<HostView>().placeAt(area).add<HostImageView>().image(m_room.bridge().pictureUrl(cover));
  // Half the scaled width as corner makes the square a circle. It stays hidden until 0.3 s after
  // the medium has reported to showCover().
  face.corner(Cover.width * scale / 2).hidden();
  face.placeAt({Cover.x * scale, Cover.y * scale, Cover.width * scale, Cover.height * scale});
  m_cover = face;

  if (m_film) return m_film->play(effect, end, [this] { showCover(); });
  if (!movie) return m_room.page().post(m_life, [end] { end(false); });
  movie->onLoaded(m_life, [this] { showCover(); }).onFinished(m_life, end).play(effect);
}

void KXWolfFamilyOccupiedEffectView::showCover() {
  m_room.page().after(CoverDelay, m_life, [this] { m_cover->hidden(false); });
}

}  // namespace kx::room
