#include "game_room/modes/StageEffect.h"

#include <algorithm>
#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"

namespace kx::room {

StageEffect::StageEffect(RoomContext& room, HostView& layer, const Look& look, std::function<void()> over)
    : m_view(layer.add<HostView>().fill().background(look.dim).touchable(false)),
      m_movie(room, *m_view, look.place.size()) {
  m_movie.getContentView().placeAt(look.place);
  m_movie.setEndCallback([this, over = std::move(over)](bool) {
    m_view.reset();
    over();
  });
  m_movie.show("", look.movie, look.sound.empty() ? "" : room.resource(look.sound));
}

Rect StageEffect::covering(const RoomContext& room) {
  const double width = room.screen().windowWidth, height = room.screen().windowHeight;
  const double wide = std::max(width, height * 9 / 16), high = wide * 16 / 9;
  return {(width - wide) / 2, (height - high) / 2, wide, high};
}

}  // namespace kx::room
