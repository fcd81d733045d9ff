#include "desktop/drawScaled.h"

#include <QPainter>

namespace kx {

// The painter hands what has more than some lines to other threads, in slices. To wake them costs more than to draw it
// here, in slices that are too small for that. With soft edges each line consists of several pieces.
void drawScaled(QPainter& painter, const QRectF& place, const QImage& image) {
  const int lines = painter.testRenderHint(QPainter::Antialiasing) ? 24 : 64;
  const QTransform turn = painter.transform();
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
