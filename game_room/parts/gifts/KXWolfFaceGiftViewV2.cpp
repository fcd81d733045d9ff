/*
 * Flies an animation from one point to another, then plays a second one where it lands and calls
 * m_ended when that has finished. The constructor starts the flight at once, and the end of the
 * movement leads to land, which reuses the same view.
 */
#include "game_room/parts/gifts/KXWolfFaceGiftViewV2.h"

#include <cmath>
#include <numbers>
#include <string>
#include <utility>

#include "game_room/core/RoomContext.h"

namespace kx::room {
namespace {

constexpr double UsualSide = 125, UsualTime = 1;

Point cornerOf(Point center, double side) { return {center.x - side / 2, center.y - side / 2}; }

}  // namespace

double flightDegrees(Point from, Point to) {
  // atan2 gives -180 to 180, so adding 135 gives -45 to 315 and only a negative result needs a
  // full turn more. With y growing downwards, a flight to the right gives 135, straight up 45, and
  // up to the left at equal distances 0.
  const double turn = std::atan2(to.y - from.y, to.x - from.x) * 180 / std::numbers::pi + 135;
  return turn < 0 ? turn + 360 : turn;
}

KXWolfFaceGiftViewV2::KXWolfFaceGiftViewV2(RoomContext& room, HostView& layer, const Value& gift, Point from, Point to,
                                           Ended ended)
    : m_ended(std::move(ended)), m_view(layer.add<HostSvgaPlayer>(room.page()).left(0).top(0)) {
  const double side = gift["moveSvgaWidth"].num(UsualSide);
  const Point start = cornerOf(from, side), end = cornerOf(to, side);
  m_view->size(side, side).rotate(gift["needRotate"].num() == 1 ? flightDegrees(from, to) : 0);
  // Both animations report here, and m_hasLanded keeps the end of the first from ending the view.
  m_view->onFinished(m_life, [this](bool) {
    if (m_hasLanded) m_ended(*this);  // a flight whose animation is missing goes on unseen
  });
  m_view->play(gift["moveSvgaUrl"].text());
  room.page()
      .animate(*m_view)
      .x(start.x, end.x)
      .y(start.y, end.y)
      .seconds(gift["moveTime"].num(UsualTime))
      .onEnd(m_life, [this, gift, to](bool) { land(gift, to); })
      .start();
}

void KXWolfFaceGiftViewV2::land(const Value& gift, Point at) {
  const double side = gift["endSvgaWidth"].num(UsualSide);
  // Set before play, so that an end reported by the second animation counts.
  m_hasLanded = true;
  // The side may differ from that of the flight, so the corner is worked out again to keep the
  // center on the target: side 125 at x 100 starts at 37.5. One loop lets the animation finish,
  // which m_ended waits for.
  m_view->size(side, side).rotate(0).shift(cornerOf(at, side)).loops(1);
  m_view->play(gift["endSvgaUrl"].text());
}

}  // namespace kx::room
