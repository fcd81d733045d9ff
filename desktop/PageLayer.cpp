/*
 * Keeps a page's picture up to date by repainting only its damaged boxes. paint() takes the damage
 * from the window, rounds each box out to whole pixels, clears it and lets the window draw there,
 * then works out anew whether the page hides what is below. The page must still live when paint()
 * is called.
 */
#include "desktop/PageLayer.h"

#include <algorithm>
#include <cmath>

#include "desktop/QtPainter.h"
#include "platform/views/PageWindow.h"
#include "platform/views/ViewBackend.h"

namespace kx {
namespace {

QRect toPixels(const Rect& box, double scale) {
  return QRectF(box.x * scale, box.y * scale, box.width * scale, box.height * scale).toAlignedRect();
}

// Takes the rounded pixels back to points, so that all that was cleared is painted again. At a
// scale of 1.5, a box from 1 to 2 covers pixels 1 to 3, which is 0.67 to 2 in points.
Rect toPoints(const QRect& box, double scale) {
  return {box.x() / scale, box.y() / scale, box.width() / scale, box.height() / scale};
}

// Pages are clear in large parts or not at all, so that some lines tell.
bool isOpaque(const QImage& image, const QRect& part) {
  constexpr int Step = 8;
  for (int y = part.top(); y <= part.bottom(); y += Step) {
    const auto* line = reinterpret_cast<const QRgb*>(image.constScanLine(y)) + part.left();
    if (!std::all_of(line, line + part.width(), [](QRgb pixel) { return qAlpha(pixel) == 255; })) return false;
  }
  return true;
}

void clear(QImage& image, const QRect& part) {
  for (int y = part.top(); y <= part.bottom(); ++y)
    std::fill_n(reinterpret_cast<QRgb*>(image.scanLine(y)) + part.left(), part.width(), 0);
}

}  // namespace

QRegion PageLayer::paint(const Brush& brush) {
  PageWindow& window = page()->window();
  Damage damage = ViewBackend::takeDamage(window);
  m_size = window.sizeOnScreen();
  const QSize pixels(int(std::ceil(m_size.width * brush.scale)), int(std::ceil(m_size.height * brush.scale)));
  // Also true after forget(), which leaves an image without a size.
  if (m_image.size() != pixels) {
    m_image = QImage(pixels, QImage::Format_ARGB32_Premultiplied);
    damage = Rect{0, 0, m_size.width, m_size.height};
  }
  QRegion painted;
  for (const Rect& box : damage.boxes()) {  // a region would cut them into more
    const QRect part = toPixels(box, brush.scale) & m_image.rect();
    if (part.isEmpty()) continue;
    painted |= part;
    clear(m_image, part);
    QtPainter painter(m_image, brush.scale, part, brush.fonts, brush.store, brush.dark);
    window.paint(painter, toPoints(part, brush.scale));
  }
  // A page that covered all can only have lost that where it was painted. One that did not may be
  // clear anywhere, so the whole image is looked at.
  const QRegion unsure = m_covers ? painted : m_image.rect();
  if (!painted.isEmpty())
    m_covers = std::ranges::all_of(unsure, [this](const QRect& part) { return isOpaque(m_image, part); });
  return painted;
}

}  // namespace kx
