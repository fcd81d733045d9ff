#pragma once
#include <QRectF>

class QImage;
class QPainter;

namespace kx {

// As the painter itself would draw an image that it has to scale or turn, but on this thread alone.
void drawScaled(QPainter& painter, const QRectF& place, const QImage& image);

}  // namespace kx
