#pragma once
#include <QPainterPath>

#include "platform/views/HostView.h"

namespace kx {

// A box whose named corners are round, by at most half of its shorter side.
QPainterPath roundBox(const QRectF& box, double radius, std::uint8_t corners);
// What lies between that box and one that is smaller by `width` on each side.
QPainterPath roundRing(const QRectF& box, double radius, std::uint8_t corners, double width);

}  // namespace kx
