/*
 * Converts the platform's rectangles, points, colours and gradients to Qt's types, and rectangles
 * and points back again.
 */
#pragma once
#include <QBrush>
#include <QColor>
#include <QRectF>

#include "platform/views/HostView.h"

namespace kx {

inline QRectF toQt(const Rect& r) { return {r.x, r.y, r.width, r.height}; }
inline Rect fromQt(const QRectF& r) { return {r.x(), r.y(), r.width(), r.height()}; }
inline QPointF toQt(Point p) { return {p.x, p.y}; }
inline Point fromQt(QPointF p) { return {p.x(), p.y()}; }
inline QColor toQt(Color color, bool dark) { return QColor::fromRgba(color.argb(dark)); }

// From one side or corner of `over` to the other.
inline QBrush toQt(const Gradient& gradient, bool dark, const QRectF& over) {
  const auto& colors = gradient.colors;
  // Gradients of fewer than two colours end here, so the division by size() - 1 below never
  // divides by zero.
  if (colors.empty()) return Qt::NoBrush;
  if (colors.size() == 1) return toQt(colors[0], dark);
  // A direction that is neither of these two goes both across and down, from corner to corner.
  const bool across = gradient.direction != Gradient::TopToBottom, down = gradient.direction != Gradient::LeftToRight;
  QLinearGradient out(over.topLeft(), {across ? over.right() : over.left(), down ? over.bottom() : over.top()});
  // Three colours stand at 0, 0.5 and 1.
  for (std::size_t i = 0; i < colors.size(); ++i)
    out.setColorAt(double(i) / double(colors.size() - 1), toQt(colors[i], dark));
  return out;
}

}  // namespace kx
