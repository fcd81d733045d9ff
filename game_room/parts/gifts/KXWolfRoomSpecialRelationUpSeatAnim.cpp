/*
 * Lays a view over the seats in which both seats glow and three hearts fly from one to the other,
 * each twice. showSeatAnim() clears what is left of an earlier run, builds the parts and sets one
 * timer; when it fires, everything is removed and `finish` is called.
 */
#include "game_room/parts/gifts/KXWolfRoomSpecialRelationUpSeatAnim.h"

#include <utility>

#include "game_room/core/RoomContext.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

// Must outlast the last heart: it waits 900 ms and flies twice for 1500 ms, which makes 3900. With
// longer delays or steps the timer would cut it off.
constexpr double WholeTime = 4;
constexpr Size Heart{29, 24.5};
constexpr double delays[] = {0, 300, 900};  // until each heart sets out, in milliseconds

// Two flights one after the other.
std::vector<KeyFrame> flights(Point from, Point to, double delay) {
  // `way` is the share of the path already covered: from x 100 to x 300, a way of 0.5 gives 200.
  const auto on = [&](double way, double milliseconds, double scale, double alpha, double degrees) {
    return KeyFrame{milliseconds, scale, alpha, from.x + (to.x - from.x) * way, from.y + (to.y - from.y) * way,
                    degrees};
  };
  // The heart has no size and no opacity during its delay, so it isn't seen waiting at the seat.
  std::vector<KeyFrame> track{on(0, 0, 0, 0, 0), on(0, delay, 0, 0, 0)};
  for (int i = 0; i < 2; ++i) {
    // The first step of each flight takes no time. It brings the heart back to the start and turns
    // it from 190 degrees to 0 while it can't be seen.
    for (const KeyFrame& step : {on(0, 0, 0, 0, 0), on(0.1, 150, 0.5, 1, 10), on(0.5, 600, 1.5, 1, 90),
                                 on(0.9, 600, 0.5, 1, 180), on(1, 150, 0, 0, 190)}) {
      track.push_back(step);
    }
  }
  return track;
}

}  // namespace

void KXWolfRoomSpecialRelationUpSeatAnim::showSeatAnim(const SeatPlace& from, const SeatPlace& to,
                                                       std::function<void()> finish) {
  end();  // hearts may still fly between seats of the game before
  // Drops the timer of an earlier run, which would end this one too soon. The earlier `finish` is
  // then never called.
  m_life.restart();
  m_view = m_layer->add<HostView>().fill().clip().touchable(false);
  glow(from);
  glow(to);
  fly(from, to);
  m_room.page().after(WholeTime, m_life, [this, finish = std::move(finish)] {
    end();
    finish();  // may begin the next one
  });
}

void KXWolfRoomSpecialRelationUpSeatAnim::end() {
  // Hearts and glows work on views inside m_view, so they go before it does.
  m_hearts.reset();
  m_seats.clear();
  m_view.reset();
}

void KXWolfRoomSpecialRelationUpSeatAnim::glow(const SeatPlace& seat) {
  const double side = seat.width;
  auto movie =
      std::make_unique<KXWolfRoomCpnSVGAView>(m_room, *m_view, Size{side, side}, KXWolfRoomCpnSVGAView::Endless);
  // A seat's point is its centre: a seat 60 wide at (100, 100) glows in the square that begins at
  // (70, 70).
  movie->playView().placeAt({seat.point.x - side / 2, seat.point.y - side / 2, side, side});
  movie->show("relation_seat");
  m_seats.push_back(std::move(movie));
}

void KXWolfRoomSpecialRelationUpSeatAnim::fly(const SeatPlace& from, const SeatPlace& to) {
  // Hearts are placed by their upper left corner, so half their size is taken off to let their
  // centres meet those of the seats.
  const Point half{Heart.width / 2, Heart.height / 2};
  m_hearts = std::make_unique<KeyFramePlayer>(m_room.page());
  for (std::size_t i = 0; i < m_tracks.size(); ++i) {
    m_tracks[i] = flights(from.point - half, to.point - half, delays[i]);
    HostImageView& heart = m_view->add<HostImageView>().image("heart").size(Heart.width, Heart.height).left(0).top(0);
    m_hearts->add(heart, m_tracks[i]);
  }
  m_hearts->play({});
}

}  // namespace kx::room
