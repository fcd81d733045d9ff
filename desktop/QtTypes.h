#pragma once
#include <QColor>
#include <QRectF>

#include "platform/views/Geometry.h"

namespace kx {

inline QRectF toQt(const Rect& r) { return {r.x, r.y, r.width, r.height}; }
inline Rect fromQt(const QRectF& r) { return {r.x(), r.y(), r.width(), r.height()}; }
inline QPointF toQt(Point p) { return {p.x, p.y}; }
inline Point fromQt(QPointF p) { return {p.x(), p.y()}; }
inline QColor toQt(Color color, bool dark) { return QColor::fromRgba(color.argb(dark)); }

}  // namespace kx
