/*
 * Draws the same striped image twice, once by the painter in one go and once by drawScaled, and
 * compares the two pixel by pixel. Both targets get the same ground, hints, clip and transform, so
 * a difference can come only from the slicing.
 */
#include "desktop/drawScaled.h"

#include <gtest/gtest.h>

#include <QImage>
#include <QPainter>
#include <algorithm>
#include <cstdlib>

namespace kx {
namespace {

QImage stripes() {
  QImage image(60, 90, QImage::Format_ARGB32_Premultiplied);
  for (int y = 0; y < image.height(); ++y) {
    // Red, green and blue change at different rates from pixel to pixel, and the alpha falls from
    // 255 to 166, so that a row drawn twice at a seam would show against the ground.
    for (int x = 0; x < image.width(); ++x) image.setPixelColor(x, y, QColor(x * 4, y * 2, (x + y) % 7 * 36, 255 - y));
  }
  return image;
}

// The images must be of equal size. Alpha is not compared.
int farthest(const QImage& a, const QImage& b) {
  int most = 0;
  for (int y = 0; y < a.height(); ++y) {
    for (int x = 0; x < a.width(); ++x) {
      const QColor one = a.pixelColor(x, y), other = b.pixelColor(x, y);
      most = std::max({most, std::abs(one.red() - other.red()), std::abs(one.green() - other.green()),
                       std::abs(one.blue() - other.blue())});
    }
  }
  return most;
}

// Its slices leave no seam. What is turned may be rounded otherwise.
TEST(DrawScaled, looksAsIfDrawnAtOnce) {
  const QTransform turns[] = {{}, QTransform().scale(1.3, 0.7), QTransform().translate(150, 20).rotate(33)};
  for (const QTransform& turn : turns) {
    for (const bool soft : {false, true}) {
      QImage atOnce(300, 400, QImage::Format_ARGB32_Premultiplied);
      atOnce.fill(Qt::darkBlue);
      QImage sliced = atOnce;
      for (QImage* target : {&atOnce, &sliced}) {
        QPainter painter(target);
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.setRenderHint(QPainter::Antialiasing, soft);
        // Set before the transform, so it counts in pixels of the target; the slices have to stay
        // within it.
        painter.setClipRect(10, 10, 200, 333);
        painter.setTransform(turn);
        const QRectF place(7.4, 3.3, 170.5, 350.2);
        if (target == &atOnce) {
          painter.drawImage(place, stripes());
        } else {
          drawScaled(painter, place, stripes());
        }
      }
      EXPECT_LE(farthest(sliced, atOnce), 2) << "soft " << soft << ", kind of turn " << turn.type();
    }
  }
}

}  // namespace
}  // namespace kx
