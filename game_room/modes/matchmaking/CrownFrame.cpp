/*
 * Paints a coloured frame around a seat and a light that circles it. show sets the colour and
 * starts or stops an endless animation, whose progress lands in m_way and asks for a repaint; draw
 * works out everything else from m_way and the present size.
 */
#include "game_room/modes/matchmaking/CrownFrame.h"

#include <algorithm>

#include "platform/PageHost.h"
#include "platform/views/HostAnimation.h"
#include "platform/views/HostImageView.h"
#include "platform/views/Painter.h"

namespace kx::room {
namespace {

constexpr double LineWidth = 2, RoundSeconds = 2.4, Light = 70;  // the light's length
constexpr int Parts = 7;                                         // of its tail, each fainter than the one before

// Walks clockwise from the upper left corner. In a frame of 100 by 50, 120 lies 20 down the right
// side; -10 becomes 290 and lies on the left side at y 10.
Point pointOn(Size size, double distance) {
  const double round = 2 * (size.width + size.height);
  while (distance < 0) distance += round;
  if (distance < size.width) return {distance, 0};
  if ((distance -= size.width) < size.height) return {size.width, distance};
  if ((distance -= size.height) < size.width) return {size.width - distance, size.height};
  return {0, std::max(size.height - (distance - size.width), 0.)};
}

}  // namespace

CrownFrame::CrownFrame(PageHost& page, HostView& seat)
    : m_page(page), m_view(seat.add<HostCanvasView>().fill().touchable(false).hidden()) {
  m_view->onDraw([this](Painter& painter, Rect) { draw(painter); });
  m_view->add<HostImageView>().image("crown_1").size(30, 30).centerX().top(2);
}

void CrownFrame::show(bool isCrowned, Color color) {
  m_color = color;
  m_view->hidden(!isCrowned).refresh();
  // A new colour alone must not send the light back to its start.
  if (isCrowned == m_runs) return;
  m_runs = isCrowned;
  if (!isCrowned) return clearAnimations(*m_view);
  m_page.animate(*m_view)
      .onProgress(m_life,
                  [this](double way) {
                    m_way = way;
                    m_view->refresh();
                  })
      .seconds(RoundSeconds)
      .curve(Curve::Linear)
      .times(HostAnimation::Forever)
      .start();
}

void CrownFrame::draw(Painter& painter) const {
  const Size size = m_view->size();
  painter.stroke(Path().box({LineWidth / 2, LineWidth / 2, size.width - LineWidth, size.height - LineWidth}), LineWidth,
                 m_color);
  const double head = m_way * 2 * (size.width + size.height);
  for (int i = 0; i < Parts; ++i) {
    // Seven pieces of 10 lie behind the head, and their white fades from 0.9 to about 0.13.
    const double from = head - Light * i / Parts, to = from - Light / Parts;
    painter.stroke(Path().moveTo(pointOn(size, from)).lineTo(pointOn(size, to)), 2 * LineWidth,
                   white(0.9 * (Parts - i) / Parts));
  }
}

}  // namespace kx::room
