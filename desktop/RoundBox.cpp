/*
 * Builds the outlines of boxes with chosen round corners, and of rings made of two such boxes in
 * one path.
 */
#include "desktop/RoundBox.h"

namespace kx {

QPainterPath roundBox(const QRectF& box, double radius, std::uint8_t corners) {
  QPainterPath path;
  // A box of 100 by 20 with a radius of 30 gets r = 10, so two arcs on one side can't overlap.
  const double r = std::min(radius, std::min(box.width(), box.height()) / 2);
  if (r <= 0 || corners == 0) {
    path.addRect(box);
    return path;
  }
  // Clockwise from the end of the top left corner; a square corner is a point on the way.
  const double d = 2 * r;
  // Qt's angles grow counterclockwise from three o'clock, hence -90 to go clockwise. Both calls
  // also draw the straight side that leads to the corner.
  auto corner = [&](bool round, QPointF point, QRectF circle, double from) {
    if (round)
      path.arcTo(circle, from, -90);
    else
      path.lineTo(point);
  };
  path.moveTo(box.left() + (corners & Corners::TopLeft ? r : 0), box.top());
  corner(corners & Corners::TopRight, box.topRight(), {box.right() - d, box.top(), d, d}, 90);
  corner(corners & Corners::BottomRight, box.bottomRight(), {box.right() - d, box.bottom() - d, d, d}, 0);
  corner(corners & Corners::BottomLeft, box.bottomLeft(), {box.left(), box.bottom() - d, d, d}, -90);
  corner(corners & Corners::TopLeft, box.topLeft(), {box.left(), box.top(), d, d}, 180);
  path.closeSubpath();
  return path;
}

QPainterPath roundRing(const QRectF& box, double radius, std::uint8_t corners, double width) {
  QPainterPath ring = roundBox(box, radius, corners);
  const QRectF inside = box.adjusted(width, width, -width, -width);
  // The path's default odd-even filling leaves the inner box empty. Without an inner box the whole
  // shape is filled.
  if (!inside.isEmpty()) ring.addPath(roundBox(inside, radius - width, corners));
  return ring;
}

}  // namespace kx
