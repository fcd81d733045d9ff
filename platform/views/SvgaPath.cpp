/*
 * Turns SVG path text, ellipses and rounded boxes into paths of straight lines, and cuts dash
 * patterns out of such paths. The reader eats its text from the front, one command at a time, and
 * keeps the current point, the start of the subpath and the last control point, because later
 * commands count from them. Its curves and those of the round corners go through `curveTo`, which
 * decides how many lines they need. Text that can't be read ends the path there, and what was
 * drawn before stays.
 */
#include "platform/views/SvgaPath.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

namespace kx {
namespace {

constexpr double Tolerance = 0.05;  // how far a line may stray from its curve
constexpr int MostCurveLines = 64;  // for one curve
constexpr double Farthest = 1e6;    // beyond it a coordinate means nothing
constexpr std::size_t MostPathSteps = 100000;

Point operator*(Point p, double by) { return {p.x * by, p.y * by}; }

// The second differences of the control points bound how far a cubic strays from its chords, and
// the error shrinks with the square of the number of lines. A bend of 10 gives sqrt(0.75 * 10 /
// 0.05) = 12.2, so 13 lines. A straight curve gives 0 and is raised to 1; from a bend of about 273
// on, the limit of 64 holds.
void curveTo(Path& path, Point from, Point a, Point b, Point to) {
  const Point first = from - a * 2 + b, second = a - b * 2 + to;
  const double bend = std::max(std::hypot(first.x, first.y), std::hypot(second.x, second.y));
  const int lines = std::clamp(int(std::ceil(std::sqrt(0.75 * bend / Tolerance))), 1, MostCurveLines);
  for (int i = 1; i < lines; ++i) {
    const double t = double(i) / lines, rest = 1 - t;
    path.lineTo(from * (rest * rest * rest) + a * (3 * rest * rest * t) + b * (3 * rest * t * t) + to * (t * t * t));
  }
  // The end is set as given, not computed, so that rounding leaves no gap before the next step.
  path.lineTo(to);
}

// Reads one command after another and keeps what the next may refer to.
class SvgPathReader {
 public:
  explicit SvgPathReader(std::string_view text) : m_text(text) {}

  Path read() {
    // Spaces go first, so that text with only spaces left counts as finished. The limit is checked
    // between commands, so one last curve may pass it.
    while (skipSpace(), !m_text.empty() && m_path.steps.size() < MostPathSteps) {
      if (std::isalpha(static_cast<unsigned char>(m_text.front()))) {
        m_command = m_text.front();
        m_text.remove_prefix(1);
      } else if (m_command == 0 || closes()) {
        // Numbers without a letter repeat the last command. After a close they can't: closing eats
        // no text, so the same number would be met again and again.
        break;
      }
      if (!step()) break;
    }
    return std::move(m_path);
  }

 private:
  bool closes() const { return m_command == 'Z' || m_command == 'z'; }
  bool relative() const { return m_command >= 'a'; }

  bool step() {
    // Clearing bit 32 makes the letter large. `last` keeps the command before this one, since S
    // and T mirror a control point only after a curve of their own kind.
    const char last = std::exchange(m_last, char(m_command & ~32));
    switch (m_last) {
      case 'M': return move();
      case 'L': return line(point());
      case 'H': return line(across());
      case 'V': return line(down());
      case 'C': return cubic(point());
      case 'S': return cubic(last == 'C' || last == 'S' ? mirrored() : m_at);
      case 'Q': return quadratic(point());
      case 'T': return quadratic(last == 'Q' || last == 'T' ? mirrored() : m_at);
      case 'Z': return close();
      default: return false;
    }
  }
  using Read = std::optional<Point>;

  // "M 10 10 m 5 5 2 0" moves to (15, 15) and then draws a line to (17, 15).
  bool move() {
    const Read to = point();
    if (!to) return false;
    m_path.moveTo(m_at = m_start = *to);
    m_command = relative() ? 'l' : 'L';  // further points are lines
    return true;
  }
  bool line(Read to) {
    if (!to) return false;
    m_path.lineTo(m_at = *to);
    return true;
  }
  bool cubic(Read first) {
    // The first point was read as the argument, so the order of the text is kept. `m_at` changes
    // only at the end, because all three points of a relative curve count from its start.
    const Read second = point(), to = point();
    if (!first || !second || !to) return false;
    curveTo(m_path, m_at, *first, *second, *to);
    m_control = *second;
    m_at = *to;
    return true;
  }
  bool quadratic(Read control) {
    const Read to = point();
    if (!control || !to) return false;
    // The same curve as a cubic: each control point lies two thirds of the way from an end to the
    // single one. From (0, 0) over (3, 6) to (6, 0) they are (2, 4) and (4, 4).
    curveTo(m_path, m_at, m_at + (*control - m_at) * (2. / 3), *to + (*control - *to) * (2. / 3), *to);
    m_control = *control;
    m_at = *to;
    return true;
  }
  bool close() {
    m_path.close();
    m_at = m_start;
    return true;
  }
  Point mirrored() const { return m_at * 2 - m_control; }

  Read point() {
    const auto x = number(), y = number();
    if (!x || !y) return {};
    return relative() ? Point{m_at.x + *x, m_at.y + *y} : Point{*x, *y};
  }
  Read across() {
    const auto x = number();
    if (!x) return {};
    return Point{relative() ? m_at.x + *x : *x, m_at.y};
  }
  Read down() {
    const auto y = number();
    if (!y) return {};
    return Point{m_at.x, relative() ? m_at.y + *y : *y};
  }
  // A number ends where the next can't belong to it: "10-5" gives 10 and -5, "1.5.5" gives 1.5 and
  // 0.5. `from_chars` takes no plus sign, so it is dropped before. The negated comparison also
  // refuses NaN.
  std::optional<double> number() {
    skipSpace();
    if (!m_text.empty() && m_text.front() == '+') m_text.remove_prefix(1);
    double value = 0;
    const auto [end, error] = std::from_chars(m_text.data(), m_text.data() + m_text.size(), value);
    if (error != std::errc() || !(std::abs(value) < Farthest)) return {};
    m_text.remove_prefix(end - m_text.data());
    return value;
  }
  // Without the minimum, text of nothing but spaces would remove `npos` characters, which is
  // undefined.
  void skipSpace() { m_text.remove_prefix(std::min(m_text.find_first_not_of(" ,\t\r\n"), m_text.size())); }

  std::string_view m_text;
  Path m_path;
  Point m_at, m_start, m_control;
  char m_command = 0, m_last = 0;
};

}  // namespace

Path readSvgPath(std::string_view text) { return SvgPathReader(text).read(); }

Path ellipsePath(Point center, double rx, double ry) {
  // The larger radius is enough, as each axis is cut to half the box: radii 30 and 10 give a box
  // of 60 by 20, and so 30 and 10 again.
  return roundedPath({center.x - rx, center.y - ry, 2 * rx, 2 * ry}, std::max(rx, ry));
}

Path roundedPath(const Rect& box, double radius) {
  if (box.width < 0 || box.height < 0) return {};
  constexpr double Circle = 0.5522847498;  // control points that make a cubic curve look like a quarter of a circle
  const double rx = std::clamp(radius, 0., box.width / 2), ry = std::clamp(radius, 0., box.height / 2);
  // The distance of the control points from the corner, not from the start of the curve: about 4.5
  // for a radius of 10.
  const double kx = rx * (1 - Circle), ky = ry * (1 - Circle);
  const double left = box.x, top = box.y, right = box.right(), bottom = box.bottom();
  Path path;
  path.moveTo({left + rx, top}).lineTo({right - rx, top});
  if (rx > 0) curveTo(path, {right - rx, top}, {right - kx, top}, {right, top + ky}, {right, top + ry});
  path.lineTo({right, bottom - ry});
  if (rx > 0) curveTo(path, {right, bottom - ry}, {right, bottom - ky}, {right - kx, bottom}, {right - rx, bottom});
  path.lineTo({left + rx, bottom});
  if (rx > 0) curveTo(path, {left + rx, bottom}, {left + kx, bottom}, {left, bottom - ky}, {left, bottom - ry});
  path.lineTo({left, top + ry});
  if (rx > 0) curveTo(path, {left, top + ry}, {left, top + ky}, {left + kx, top}, {left + rx, top});
  return path.close();
}

static double lengthOf(const Path& path) {
  double length = 0;
  Point at, start;
  for (const Path::Step& step : path.steps) {
    const Point to = step.verb == Path::Close ? start : step.point;
    if (step.verb == Path::MoveTo) {
      start = to;
    } else {
      length += std::hypot(to.x - at.x, to.y - at.y);
    }
    at = to;
  }
  return length;
}

Path dashed(const Path& path, double dash, double gap, double offset) {
  constexpr double MostDashes = 10000;  // more of them look like a whole line
  dash = std::max(dash, 0.);
  gap = std::max(gap, 0.);
  const double pattern = dash + gap;
  // A gap above 0 also keeps `pattern` above 0, which the remainders below need.
  if (gap <= 0 || lengthOf(path) > pattern * MostDashes) return path;
  // The second remainder brings negative offsets into the pattern: -3 in a pattern of 10 becomes
  // 7.
  double done = std::fmod(std::fmod(offset, pattern) + pattern, pattern);  // of the current pattern
  Path out;
  Point at, start;
  for (const Path::Step& step : path.steps) {
    if (step.verb == Path::MoveTo) {
      out.moveTo(at = start = step.point);
      continue;
    }
    const Point to = step.verb == Path::Close ? start : step.point;
    const double length = std::hypot(to.x - at.x, to.y - at.y);
    // With dash 6 and gap 4, a line of 15 is drawn to 6, skipped to 10 and drawn to 15. The 5 that
    // are done carry over to the next line, so the pattern runs on round corners.
    for (double way = 0; way < length;) {
      const bool drawn = done < dash;
      const double part = std::min((drawn ? dash : pattern) - done, length - way);
      way += part;
      const Point reached = length > 0 ? at + (to - at) * (way / length) : to;
      if (drawn) {
        out.lineTo(reached);
      } else {
        out.moveTo(reached);
      }
      done += part;
      if (done >= pattern - 1e-9) done = 0;
    }
    at = to;
  }
  return out;
}

}  // namespace kx
