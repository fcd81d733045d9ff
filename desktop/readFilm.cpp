#include "desktop/readFilm.h"

#include <QVideoFrame>
#include <algorithm>
#include <array>

namespace kx {
namespace {

// Films say how light a point is, and for four points together how blue and how red. What each of these adds to a
// colour is known beforehand.
struct Part {
  int light, greenOfBlue, blue, red, greenOfRed;
};
constexpr auto Parts = [] {
  std::array<Part, 256> parts{};
  for (int i = 0; i < 256; ++i) {
    const int tint = i - 128;
    parts[std::size_t(i)] = {298 * (i - 16) + 128, -100 * tint, 516 * tint, 409 * tint, -208 * tint};
  }
  return parts;
}();

int toByte(int value) { return std::clamp(value, 0, 0xffff) >> 8; }

struct Tint {
  int red, green, blue;
  Tint(uchar blueness, uchar redness)
      : red(Parts[redness].red),
        green(Parts[blueness].greenOfBlue + Parts[redness].greenOfRed),
        blue(Parts[blueness].blue) {}

  template <bool IsLight>
  QRgb at(uchar lightness) const {
    const int light = Parts[lightness].light;
    const int r = toByte(light + red), g = toByte(light + green), b = toByte(light + blue);
    return qRgba(r, g, b, IsLight ? std::max({r, g, b}) : 255);
  }
};

template <bool IsLight>
void readLine(const uchar* lightness, const uchar* blueness, const uchar* redness, int step, QRgb* to, int width) {
  for (int x = 0; x + 1 < width; x += 2, blueness += step, redness += step) {
    const Tint tint(*blueness, *redness);
    to[x] = tint.at<IsLight>(lightness[x]);
    to[x + 1] = tint.at<IsLight>(lightness[x + 1]);
  }
  if (width % 2) to[width - 1] = Tint(*blueness, *redness).at<IsLight>(lightness[width - 1]);
}

}  // namespace

void readFilm(const QVideoFrame& frame, bool isLight, QImage& to) {
  const bool areTogether = frame.pixelFormat() == QVideoFrameFormat::Format_NV12;  // the two tints
  QVideoFrame film = frame;
  if ((!areTogether && frame.pixelFormat() != QVideoFrameFormat::Format_YUV420P) || !film.map(QVideoFrame::ReadOnly)) {
    to = film.toImage();
    return;
  }
  const QImage::Format format = isLight ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32;
  if (to.size() != film.size() || to.format() != format) to = QImage(film.size(), format);
  const auto read = isLight ? readLine<true> : readLine<false>;
  const int redPlane = areTogether ? 1 : 2;
  for (int y = 0; y < film.height(); ++y) {
    const uchar* const blueness = film.bits(1) + std::ptrdiff_t(y / 2) * film.bytesPerLine(1);
    const uchar* const redness = film.bits(redPlane) + std::ptrdiff_t(y / 2) * film.bytesPerLine(redPlane);
    read(film.bits(0) + std::ptrdiff_t(y) * film.bytesPerLine(0), blueness, redness + areTogether, 1 + areTogether,
         reinterpret_cast<QRgb*>(to.scanLine(y)), film.width());
  }
  film.unmap();
}

}  // namespace kx
