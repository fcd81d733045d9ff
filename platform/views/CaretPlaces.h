#pragma once
#include <cstddef>
#include <string_view>
#include <vector>

#include "platform/views/StyledText.h"

namespace kx {

// Where a caret stands in broken lines, and which place in the text a finger means. Places in the text count bytes.
class CaretPlaces {
 public:
  static constexpr double Width = 2;

  // The end of a line that was wrapped and the start of the next are one place in the text, but two for a caret.
  struct Spot {
    std::size_t at = 0;
    bool endsLine = false;
  };

  CaretPlaces(const TextLines& lines, const FontMetrics& metrics);
  CaretPlaces(TextLines&& lines, const FontMetrics& metrics) = delete;

  Rect caret(Spot spot) const;  // relative to the text's top left, as all points here
  Spot nearest(Point point) const;
  Spot lineStart(Spot spot) const;
  Spot lineEnd(Spot spot) const;
  // So many lines further down, or up, as near as possible to `x`. Beyond the first and last line lie the ends.
  Spot onLine(Spot spot, int further, double x) const;
  std::vector<Rect> boxes(std::size_t begin, std::size_t end) const;  // one for each line between two places

 private:
  struct Line {
    std::size_t firstPiece, lastPiece;
    std::size_t begin, end;  // without the spaces and line breaks at its end
    Rect box;
  };
  std::size_t lineOf(Spot spot) const;
  double xAt(const Line& line, std::size_t at) const;
  Spot nearestOn(const Line& line, double x) const;

  const TextLines& m_text;
  const FontMetrics& m_metrics;
  std::vector<Line> m_lines;
};

}  // namespace kx
