#include "foundation/widgets/TipArrow.h"

#include "platform/views/Painter.h"

namespace kx {

void TipArrow::drawContent(Painter& painter, Rect box) const {
  const double side = box.width / 6, round = box.height / 8;
  // It reaches a little into the bubble, so that no seam shows.
  const double base = m_way == Down ? box.y - 0.5 : box.bottom() + 0.5, tip = m_way == Down ? box.bottom() : box.y;
  const double center = m_way == Down ? tip - round : tip + round;
  Path arrow;
  arrow.moveTo({box.x + side, base}).lineTo({box.center().x - round, center}).lineTo({box.center().x + round, center});
  painter.fill(arrow.lineTo({box.right() - side, base}).close(), m_color);
  painter.fill(Path().circle({box.center().x, center}, round), m_color);
}

}  // namespace kx
