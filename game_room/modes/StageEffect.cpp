/*
 * Plays a movie over a layer, on a view of its own that takes no touches. The constructor starts
 * it at once; when it ends, the view goes and the owner is told.
 */
#include "game_room/modes/StageEffect.h"

#include <algorithm>
#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/coverPage.h"
#include "game_room/core/RoomContext.h"

namespace kx::room {

StageEffect::StageEffect(RoomContext& room, HostView& layer, const Look& look, std::function<void()> over)
    : m_view(layer.add<HostView>().fill().touchable(false)),
      m_ground(m_view->add<HostView>().background(look.dim)),
      m_movie(room, *m_view, look.place.size()) {
  coverPage(*m_ground);
  const Rect& place = look.place;  // in the middle, also where the layer is wider than the column
  m_movie.getContentView().size(place.width, place.height).centerX().top(place.y);
  // The view goes before `over` is called, because `over` may end this object and no member may be
  // used after that.
  m_movie.setEndCallback([this, over = std::move(over)](bool) {
    m_view.reset();
    over();
  });
  m_movie.show("", look.movie, look.sound.empty() ? "" : room.resource(look.sound));
}

Rect StageEffect::covering(const RoomContext& room) {
  const double width = room.screen().column, height = room.screen().height;
  // The larger scale wins. In a window of 360 by 800 the effect is 450 wide and 800 high and
  // starts at x = -45; in one of 400 by 700 it is 400 wide and about 711 high.
  const double wide = std::max(width, height * 9 / 16), high = wide * 16 / 9;
  return {(width - wide) / 2, (height - high) / 2, wide, high};
}

}  // namespace kx::room
