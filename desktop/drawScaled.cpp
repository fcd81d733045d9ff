#include "desktop/drawScaled.h"

#include <QPainter>

namespace kx {

// The painter hands what has more than some lines to other threads, in slices. To wake them costs more than to draw it
// here, in slices that are too small for that. With soft edges each line consists of several pieces, and of more when
// it is turned.
void drawScaled(QPainter& painter, const QRectF& place, const QImage& image) {
  const QTransform turn = painter.transform();
  const bool isSoft = painter.testRenderHint(QPainter::Antialiasing);
  const int lines = !isSoft ? 64 : turn.isRotating() ? 10 : 24;
  const QRect shown =
      turn.mapRect(place).toAlignedRect() & QRect(0, 0, painter.device()->width(), painter.device()->height());
  for (int top = shown.top(); top <= shown.bottom(); top += lines) {
    painter.save();
    painter.setTransform({});
    painter.setClipRect(QRect(shown.left(), top, shown.width(), lines), Qt::IntersectClip);
    painter.setTransform(turn);
    painter.drawImage(place, image);
    painter.restore();
  }
}

}  // namespace kx
