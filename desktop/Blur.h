#pragma once
#include <QImage>

namespace kx {

// Softens a premultiplied picture by a bell curve that falls to nothing at about `radius` pixels.
void blur(QImage& image, double radius);

}  // namespace kx
