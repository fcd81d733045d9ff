/*
 * Checks readFilm on tiny frames made by hand, in both layouts that it reads itself. film() fills
 * a frame with a coloured left part and black for the rest; the tests compare single points with
 * known colours, and the small reading with the full one.
 */
#include "desktop/readFilm.h"

#include <gtest/gtest.h>

#include <QVideoFrame>
#include <algorithm>
#include <cstdlib>

namespace kx {
namespace {

// Both odd, so the last column and the last line have tints that no neighbour shares.
constexpr int Width = 5, Height = 3;

// The left half is of one colour, the rest black, as cameras store them: one tint for each four points.
QVideoFrame film(QVideoFrameFormat::PixelFormat format, uchar lightness, uchar blueness, uchar redness) {
  QVideoFrame frame(QVideoFrameFormat({Width, Height}, format));
  frame.map(QVideoFrame::WriteOnly);
  const bool areTogether = format == QVideoFrameFormat::Format_NV12;
  for (int y = 0; y < Height; ++y) {
    for (int x = 0; x < Width; ++x) {
      const bool isLeft = x < 2;
      frame.bits(0)[y * frame.bytesPerLine(0) + x] = isLeft ? lightness : 16;
      // Points that share a tint write the same value to it, as the colour changes at x = 2, where
      // a new sample begins.
      const int blue = y / 2 * frame.bytesPerLine(1) + x / 2 * (1 + areTogether);
      const int red = areTogether ? blue + 1 : y / 2 * frame.bytesPerLine(2) + x / 2;
      frame.bits(1)[blue] = isLeft ? blueness : 128;
      frame.bits(areTogether ? 1 : 2)[red] = isLeft ? redness : 128;
    }
  }
  frame.unmap();
  return frame;
}

TEST(ReadFilm, findsTheColoursOfAFilmAndThePageBehindItsDarkness) {
  const struct {
    const char* name;
    uchar lightness, blueness, redness;
    QColor color;
  } cases[] = {{"white", 235, 128, 128, {255, 255, 255}},
               {"the pink of the house", 104, 137, 216, {243, 28, 121}},
               {"a dark blue", 37, 156, 122, {15, 16, 80}}};
  // Kept through all rounds, so readFilm also meets a picture of the other format.
  QImage read;
  for (const auto& [name, lightness, blueness, redness, color] : cases) {
    for (const auto format : {QVideoFrameFormat::Format_YUV420P, QVideoFrameFormat::Format_NV12}) {
      for (const bool isLight : {false, true}) {
        readFilm(film(format, lightness, blueness, redness), isLight, read);
        ASSERT_EQ(read.size(), QSize(Width, Height));
        // On the last line, y = 2, the tints come from their second line, y / 2 = 1.
        const QRgb seen = reinterpret_cast<const QRgb*>(read.constScanLine(Height - 1))[1];
        const int away = std::max({std::abs(qRed(seen) - color.red()), std::abs(qGreen(seen) - color.green()),
                                   std::abs(qBlue(seen) - color.blue())});
        // Whole-number sums end slightly off: the pink's green is (26352 - 900 - 18304) >> 8 = 27,
        // where 28 is named.
        EXPECT_LE(away, 3) << name << ": " << qRed(seen) << ' ' << qGreen(seen) << ' ' << qBlue(seen);
        EXPECT_EQ(qAlpha(seen), isLight ? std::max({qRed(seen), qGreen(seen), qBlue(seen)}) : 255) << name;
        // This corner is black: clear in a film of light, solid otherwise.
        EXPECT_EQ(qAlpha(read.pixel(Width - 1, 0)), isLight ? 0 : 255) << name;
      }
    }
  }
}

// A tile shows a few of its points.
TEST(ReadFilm, readsSmallWhatIsShownSmall) {
  constexpr uchar Light = 104, Blue = 137, Red = 216;
  for (const auto format : {QVideoFrameFormat::Format_YUV420P, QVideoFrameFormat::Format_NV12}) {
    QImage whole, small;
    const QVideoFrame frame = film(format, Light, Blue, Red);
    readFilm(frame, false, whole);
    // Two columns of five start at 0 and 2, and the one row at 0. So the first point averages four
    // coloured points and the second four black ones, and both must equal the full picture there.
    readFilm(frame, false, small, {2, 1});
    ASSERT_EQ(small.size(), QSize(2, 1));
    EXPECT_EQ(small.pixel(0, 0), whole.pixel(0, 0));
    EXPECT_EQ(small.pixel(1, 0), whole.pixel(Width - 1, 0));
  }
}

}  // namespace
}  // namespace kx
