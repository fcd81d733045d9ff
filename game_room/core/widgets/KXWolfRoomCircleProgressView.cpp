/*
 * Keeps one clamped part and draws it as a filled sector; a new part takes effect through
 * redraw().
 */
#include "game_room/core/widgets/KXWolfRoomCircleProgressView.h"

#include <algorithm>

#include "platform/views/Painter.h"

namespace kx::room {

KXWolfRoomCircleProgressView::KXWolfRoomCircleProgressView(double diameter, Color color, double startAngle)
    : m_color(color), m_startAngle(startAngle) {
  size(diameter, diameter).touchable(false);
}

void KXWolfRoomCircleProgressView::setProgress(double progress) {
  m_progress = std::clamp(progress, 0., 1.);
  redraw();
}

void KXWolfRoomCircleProgressView::drawContent(Painter& painter, Rect box) const {
  if (m_progress <= 0) return;
  const double sweep = 360 * m_progress;
  // The sector ends at m_startAngle and grows backwards from it: with a start of 90, a progress of
  // 0.25 fills 0 to 90 degrees and 0.5 fills -90 to 90.
  painter.fill(Path().moveTo(box.center()).arc(box.center(), box.width / 2, m_startAngle - sweep, sweep).close(),
               m_color);
}

}  // namespace kx::room
