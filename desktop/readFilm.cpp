/*
 * Turns YUV 4:2:0 frames into 32-bit pictures with integer sums and a table made at compile time.
 * readFilm maps the frame, chooses between full and small size, and hands line pointers to
 * readLine or readSmall, where a Tint joins one pair of tint bytes with the lightness of its
 * points. Other layouts, and frames that cannot be mapped, go through Qt's toImage.
 */
#include "desktop/readFilm.h"

#include <QVideoFrame>
#include <algorithm>
#include <array>
#include <vector>

namespace kx {
namespace {

// Films say how light a point is, and for four points together how blue and how red. What each of these adds to a
// colour is known beforehand.
struct Part {
  // In 256ths of a colour step, which toByte shifts away. Lightness 235 gives 298 * 219 + 128 =
  // 65390, so 255; 16 gives 128, so 0.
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

// Clamps before it shifts, as sums can leave the range at both ends: lightness 0 alone gives
// -4640.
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
    // With the brightest channel as alpha, no channel exceeds it, as premultiplied pixels require.
    // Black becomes fully clear.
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
  // An odd width leaves one point over. The loop has already moved both tints on to its sample.
  if (width % 2) to[width - 1] = Tint(*blueness, *redness).at<IsLight>(lightness[width - 1]);
}

// Where each of some points begins that stand for `all`.
std::vector<int> spread(int points, int all) {
  std::vector<int> places;
  // One before the middle of each share, so that this point and the next lie around it: 2 of 5
  // give 0 and 2. If `points` were more than half of `all`, the first place would be -1.
  for (int i = 0; i < points; ++i) places.push_back(std::min((2 * i + 1) * all / (2 * points), all - 1) - 1);
  return places;
}

// Each point is one of the film's with its neighbours to the right and below.
template <bool IsLight>
void readSmall(const uchar* above, const uchar* below, const uchar* blueness, const uchar* redness, int step, QRgb* to,
               const std::vector<int>& columns) {
  for (const int x : columns) {
    // The 2 rounds the mean to the nearest. Only lightness is averaged; the tint is the single
    // sample that covers x.
    const int light = (above[x] + above[x + 1] + below[x] + below[x + 1] + 2) / 4;
    *to++ = Tint(blueness[x / 2 * step], redness[x / 2 * step]).at<IsLight>(uchar(light));
  }
}

}  // namespace

void readFilm(const QVideoFrame& frame, bool isLight, QImage& to, QSize small) {
  const bool areTogether = frame.pixelFormat() == QVideoFrameFormat::Format_NV12;  // the two tints
  QVideoFrame film = frame;
  if ((!areTogether && frame.pixelFormat() != QVideoFrameFormat::Format_YUV420P) || !film.map(QVideoFrame::ReadOnly)) {
    // This path uses neither isLight nor small.
    to = film.toImage();
    return;
  }
  const QImage::Format format = isLight ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32;
  const QSize size = small.isEmpty() ? film.size() : small;
  // While size and format stay the same, the next frame is written into the same picture.
  if (to.size() != size || to.format() != format) to = QImage(size, format);
  // NV12 keeps blue and red by turns in plane 1, so red starts one byte later and both advance by
  // 2. YUV420P has a plane for each and advances by 1.
  const int redPlane = areTogether ? 1 : 2, step = 1 + areTogether;
  const auto line = [&film](int plane, int y) {
    // Lines may be padded, so their distance is bytesPerLine and not the width.
    return film.bits(plane) + std::ptrdiff_t(y) * film.bytesPerLine(plane);
  };
  const auto out = [&to](int y) { return reinterpret_cast<QRgb*>(to.scanLine(y)); };
  if (small.isEmpty()) {
    const auto read = isLight ? readLine<true> : readLine<false>;
    for (int y = 0; y < film.height(); ++y)
      read(line(0, y), line(1, y / 2), line(redPlane, y / 2) + areTogether, step, out(y), film.width());
  } else {
    const auto read = isLight ? readSmall<true> : readSmall<false>;
    const std::vector<int> columns = spread(size.width(), film.width());
    int row = 0;
    for (const int y : spread(size.height(), film.height()))
      read(line(0, y), line(0, y + 1), line(1, y / 2), line(redPlane, y / 2) + areTogether, step, out(row++), columns);
  }
  // The pointers from bits() hold only while the frame is mapped, so this comes after the last
  // line.
  film.unmap();
}

}  // namespace kx
