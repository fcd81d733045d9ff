/*
 * Lays a video player over a view, fetches the film's file before playing it, and reports through
 * one callback whether it was played to its end.
 */
#include "game_room/notices/Film.h"

#include <string>
#include <utility>

#include "foundation/files/FilePreLoadUtil.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/RoomContext.h"
#include "platform/Host.h"

namespace kx::room {

Film::Film(RoomContext& room, HostView& over, Rect place) : m_room(room) {
  const auto& make = room.host().makeVideoEffect;
  // Without a player play() still answers, with false.
  if (!make) return;
  const Ref<HostVideoEffectPlayer> player = make();
  player->placeAt(place);
  over.insert(Ref<HostView>(player));
  m_player = player;
}

void Film::play(std::string_view address, std::function<void(bool)> end, std::function<void()> begin) {
  // The callback is copied before the call, since it may start another film and so replace the
  // handler that holds it.
  const auto over = [this, end = std::move(end)](bool seen) {
    m_isPlaying = false;
    if (const auto tell = end) tell(seen);
  };
  // Posted, so that the end comes after play() has returned here too.
  if (!m_player || address.empty()) return m_room.page().post(m_life, [over] { over(false); });
  m_player->onFinish(m_life, [over] { over(true); });
  m_player->onError(m_life, [over](int, const std::string&) { over(false); });

  const auto start = [this, begin = std::move(begin), path = m_room.files().absolutePathOf(address)] {
    m_isPlaying = true;
    m_player->play(path);
    if (begin) begin();
  };
  m_room.files().preload(address, m_life, [this, start, over](bool ready) {
    m_room.page().after(0.01, m_life, [start, over, ready] { ready ? start() : over(false); });
  });
}

Rect filmAtBottom(const RoomContext& room) {
  const double width = room.screen().screenWidth, height = width * 16 / 9;
  return {0, room.screen().screenHeight - height, width, height};
}

Rect filmInMiddle(const RoomContext& room) {
  Rect place = filmAtBottom(room);
  // The space above the film is halved: on a screen of 360 by 800 the film is 640 high, and y goes
  // from 160 to 80.
  place.y /= 2;
  return place;
}

}  // namespace kx::room
