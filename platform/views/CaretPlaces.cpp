/*
 * Translates between byte places in broken text and positions on the screen, in both directions.
 * The constructor gathers neighbouring pieces into lines; each question then picks a line and
 * measures within it. Text and metrics are kept by reference, so both must outlive this object,
 * and there must be at least one piece, since the lookups count on a first line.
 */
#include "platform/views/CaretPlaces.h"

#include <algorithm>

#include "platform/views/Characters.h"

namespace kx {

CaretPlaces::CaretPlaces(const TextLines& lines, const FontMetrics& metrics) : m_text(lines), m_metrics(metrics) {
  for (std::size_t i = 0; i < lines.pieces.size(); ++i) {
    const TextLines::Piece& piece = lines.pieces[i];
    // Only neighbours are compared, so the pieces of a line must follow each other.
    if (i == 0 || piece.line != lines.pieces[i - 1].line) m_lines.push_back({i, i, piece.offset, 0, piece.box});
    Line& line = m_lines.back();
    line.lastPiece = i;
    line.end = piece.offset + piece.text.size();
    line.box = {line.box.x, line.box.y, piece.box.right() - line.box.x, piece.box.height};
  }
}

std::size_t CaretPlaces::lineOf(Spot spot) const {
  std::size_t line = m_lines.size() - 1;
  while (line > 0 && m_lines[line].begin > spot.at) --line;
  // If one line covers 0 to 5 and the next starts at 5, place 5 is on both, and `endsLine` picks
  // the first. If a dropped space makes the next start at 6, nothing is in doubt.
  const bool wrappedHere = line > 0 && m_lines[line].begin == spot.at && m_lines[line - 1].end == spot.at;
  return wrappedHere && spot.endsLine ? line - 1 : line;
}

double CaretPlaces::xAt(const Line& line, std::size_t at) const {
  std::size_t i = line.lastPiece;
  while (i > line.firstPiece && m_text.pieces[i].offset > at) --i;
  const TextLines::Piece& piece = m_text.pieces[i];
  // A place outside the piece, as in spaces dropped at a line's end, gets the nearer edge.
  if (at <= piece.offset) return piece.box.x;
  if (at >= piece.offset + piece.text.size()) return piece.box.right();
  return piece.box.x + m_metrics.advance(std::string_view(piece.text).substr(0, at - piece.offset), piece.font);
}

Rect CaretPlaces::caret(Spot spot) const {
  const Line& line = m_lines[lineOf(spot)];
  return {xAt(line, spot.at), line.box.y, Width, line.box.height};
}

CaretPlaces::Spot CaretPlaces::nearest(Point point) const {
  // The last line is left out of the search, so a point below everything falls to it.
  const auto below =
      std::find_if(m_lines.begin(), m_lines.end() - 1, [&](const Line& line) { return point.y < line.box.bottom(); });
  return nearestOn(*below, point.x);
}

// The widths up to each place grow, so halving finds the place with a few measurements.
CaretPlaces::Spot CaretPlaces::nearestOn(const Line& line, double x) const {
  std::vector<std::size_t> stops;
  for (std::size_t i = line.firstPiece; i <= line.lastPiece; ++i) {
    const TextLines::Piece& piece = m_text.pieces[i];
    for (std::size_t at = 0; at < piece.text.size(); at = nextStop(piece.text, at)) stops.push_back(piece.offset + at);
  }
  stops.push_back(line.end);
  // Leaving out the last stop keeps `right` valid when x lies beyond the line. With stops at 10
  // and 20, 14 goes to 10, while 15, just between, goes to 20.
  const auto right =
      std::partition_point(stops.begin(), stops.end() - 1, [&](std::size_t at) { return xAt(line, at) < x; });
  const bool leftIsNearer = right != stops.begin() && x - xAt(line, *(right - 1)) < xAt(line, *right) - x;
  const std::size_t at = leftIsNearer ? *(right - 1) : *right;
  // Keeps the caret on this line even if the next begins at the same place.
  return {at, at == line.end};
}

CaretPlaces::Spot CaretPlaces::lineStart(Spot spot) const { return {m_lines[lineOf(spot)].begin, false}; }
CaretPlaces::Spot CaretPlaces::lineEnd(Spot spot) const { return {m_lines[lineOf(spot)].end, true}; }

CaretPlaces::Spot CaretPlaces::onLine(Spot spot, int further, double x) const {
  // Signed, so that going up from the first line gives a negative number.
  const int line = int(lineOf(spot)) + further;
  if (line < 0) return {m_lines.front().begin, false};
  if (line >= int(m_lines.size())) return {m_lines.back().end, true};
  return nearestOn(m_lines[std::size_t(line)], x);
}

std::vector<Rect> CaretPlaces::boxes(std::size_t begin, std::size_t end) const {
  std::vector<Rect> found;
  for (const Line& line : m_lines) {
    // Lines that only touch the range are skipped: an empty line at 7 shows for 5 to 9, but not
    // for 7 to 9.
    if (line.end <= begin || line.begin >= end) continue;
    const double left = xAt(line, std::max(begin, line.begin)), right = xAt(line, std::min(end, line.end));
    found.push_back({left, line.box.y, std::max(right - left, Width), line.box.height});  // an empty line shows too
  }
  return found;
}

}  // namespace kx
