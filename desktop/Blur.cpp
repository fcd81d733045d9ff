#include "desktop/Blur.h"

#include <array>
#include <cmath>

namespace kx {
namespace {

struct Sum {
  std::array<unsigned, 4> channels{};
  void add(QRgb pixel) {
    for (unsigned& channel : channels) channel += pixel & 255, pixel >>= 8;
  }
  void take(QRgb pixel) {
    for (unsigned& channel : channels) channel -= pixel & 255, pixel >>= 8;
  }
  QRgb mean(unsigned scale) const {  // the scale is 2^24 / count
    QRgb out = 0;
    for (int i = 3; i >= 0; --i) out = out << 8 | (channels[i] * scale + (1u << 23)) >> 24;
    return out;
  }
};

// The mean of each pixel and `reach` neighbours to both sides of its row, turned on its side. Twice this is a square
// mean in place. Beyond the edge lies more of the edge.
QImage meanOfRows(const QImage& image, int reach) {
  const int width = image.width(), height = image.height();
  QImage out(height, width, QImage::Format_ARGB32_Premultiplied);
  auto* const target = reinterpret_cast<QRgb*>(out.bits());
  const auto stride = out.bytesPerLine() / 4;
  const unsigned scale = (1u << 24) / unsigned(2 * reach + 1);
  for (int y = 0; y < height; ++y) {
    const auto* row = reinterpret_cast<const QRgb*>(image.constScanLine(y));
    auto at = [&](int x) { return row[std::clamp(x, 0, width - 1)]; };
    Sum sum;
    for (int x = -reach; x <= reach; ++x) sum.add(at(x));
    for (int x = 0; x < width; ++x) {
      target[x * stride + y] = sum.mean(scale);
      sum.take(at(x - reach));
      sum.add(at(x + reach + 1));
    }
  }
  return out;
}

}  // namespace

void blur(QImage& image, double radius) {
  if (radius <= 0 || image.isNull()) return;
  // What is very soft has no details to lose: a large radius works on a smaller copy.
  constexpr double Enough = 16;
  const double shrink = std::max(1., radius / Enough);
  const QSize size = image.size();
  QImage soft = image.convertToFormat(QImage::Format_ARGB32_Premultiplied);
  if (shrink > 1)
    soft = soft.scaled((QSizeF(size) / shrink).toSize().expandedTo({1, 1}), Qt::IgnoreAspectRatio,
                       Qt::SmoothTransformation);
  const double deviation = radius / shrink / 2;
  const int reach = std::max(1, int(std::lround((std::sqrt(4 * deviation * deviation + 1) - 1) / 2)));
  for (int pass = 0; pass < 6; ++pass) soft = meanOfRows(soft, reach);
  image = soft.size() == size ? soft : soft.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

}  // namespace kx
