/*
 * Turns painting calls into lines of text that can be compared. Each call puts its colours and
 * corners into words; `write` then maps the box into the window, drops it if alpha or clip hides
 * it, and otherwise adds the line. Texts and pictures that got a line also become `Seen` entries
 * of the current view, where `see` joins the pieces of one text. Matrix, clip and alpha form one
 * state that `save` stacks and `restore` brings back, so the two must come in pairs.
 */
#include "platform/simulated/RecordedPainter.h"

#include <charconv>
#include <cmath>
#include <numbers>

#include "platform/simulated/RecordedPictures.h"

namespace kx {
namespace {

// Up to two decimals, and none that are zero.
std::string number(double value) {
  char text[32];
  // Adding 0.0 turns a negative zero into a plain one: -0.001 would otherwise be written as "-0".
  // `to_chars` picks the shortest form, so 12.50 becomes "12.5".
  const double rounded = std::round(value * 100) / 100 + 0.0;
  return {text, std::to_chars(text, text + sizeof text, rounded).ptr};
}

std::string pair(double a, char between, double b) { return number(a) + between + number(b); }

std::string name(const Rect& box) { return pair(box.x, ',', box.y) + ' ' + pair(box.width, 'x', box.height); }

std::string name(Corners corners) {
  if (corners.radius <= 0) return "";
  constexpr std::string_view Names[] = {" top-left", " top-right", " bottom-right", " bottom-left"};
  std::string text = " round " + number(corners.radius);
  if (corners.which == Corners::All) return text;
  for (int i = 0; i < 4; ++i) {
    // Bit i stands for `Names[i]`: a value of 5 has bits 0 and 2 and gives " top-left
    // bottom-right".
    if (corners.which & 1 << i) text += Names[i];
  }
  return text;
}

std::string name(const Font& font) {
  // The weight's number is the index, so this order must stay that of the enum; the same holds for
  // `Directions` and `Fits` below.
  constexpr std::string_view Weights[] = {"", " medium", " semibold", " bold"};
  return number(font.size)
      .append(Weights[std::size_t(font.weight)])
      .append(font.family.empty() ? "" : " " + font.family);
}

// Boxes that don't meet give a negative size: from 0 to 10 and from 20 to 30 the width is 10 - 20
// = -10. Callers have to check with `empty`.
Rect common(const Rect& a, const Rect& b) {
  const double left = std::max(a.x, b.x), top = std::max(a.y, b.y);
  return {left, top, std::min(a.right(), b.right()) - left, std::min(a.bottom(), b.bottom()) - top};
}

}  // namespace

std::string RecordedPainter::all() const {
  std::string text;
  for (const std::string& line : m_lines) text += line + '\n';
  return text;
}

std::vector<std::string> RecordedPainter::lines(std::string_view beginning) const {
  std::vector<std::string> found;
  for (const std::string& line : m_lines) {
    if (line.starts_with(beginning)) found.push_back(line);
  }
  return found;
}

bool RecordedPainter::shows(std::string_view part) const {
  return std::any_of(m_lines.begin(), m_lines.end(),
                     [&](const std::string& line) { return line.find(part) != line.npos; });
}

// Needs an earlier `save`: `back` on an empty stack is undefined.
void RecordedPainter::restore() {
  m_now = m_outer.back();
  m_outer.pop_back();
}

void RecordedPainter::shift(Point by) { transform(Matrix::shifting(by)); }
// The new matrix goes on the right, so the latest one is the first to act on a point, in the
// view's own coordinates.
void RecordedPainter::transform(const Matrix& matrix) { m_now.matrix = m_now.matrix * matrix; }

// A view that is flipped about its vertical axis looks narrower, and is hidden edge-on.
void RecordedPainter::turn(const ViewCore::Motion& motion, Size size) {
  const Point anchor{size.width * motion.anchor.x, size.height * motion.anchor.y};
  const double angle = motion.degrees * std::numbers::pi / 180, flip = motion.flipDegrees * std::numbers::pi / 180;
  const Matrix rotation{std::cos(angle), std::sin(angle), -std::sin(angle), std::cos(angle), 0, 0};
  // Seen from a point the steps run backwards: the anchor moves to the origin, then come flip and
  // scale, the rotation, and the way back. So the anchor stays in place, such as 50,20 for a
  // 100x40 view with anchor 0.5,0.5. A flip by 60 degrees halves the width, as its cosine is 0.5.
  shift(anchor);
  transform(rotation * Matrix::scaling(motion.scale.x * std::cos(flip), motion.scale.y));
  shift({-anchor.x, -anchor.y});
}

// A clip can only shrink until `restore`. Round corners are ignored, and a turned clip counts as
// the upright box around it.
void RecordedPainter::clip(const Rect& box, Corners) { m_now.clip = common(m_now.clip, inWindow(box)); }

Rect RecordedPainter::inWindow(const Rect& box) const {
  const Matrix& m = m_now.matrix;
  // After a rotation or a mirroring any corner may be the outermost, so all four are mapped: a
  // 40x20 box turned by 90 degrees becomes 20x40.
  const Point corners[] = {m({box.x, box.y}), m({box.right(), box.y}), m({box.x, box.bottom()}),
                           m({box.right(), box.bottom()})};
  const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
  const auto [top, bottom] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
  return {left, top, right - left, bottom - top};
}

bool RecordedPainter::write(std::string_view what, const Rect& box, std::string more) {
  const Rect place = inWindow(box);
  // The clip only decides whether there is a line; the line itself names the whole box, even where
  // part of it is cut off.
  if (m_now.alpha <= 0 || common(place, m_now.clip).empty()) return false;
  std::string line = std::string(what) + ' ' + kx::name(place) + more;
  if (m_now.alpha < 1) line += " alpha " + number(m_now.alpha);
  m_lines.push_back(std::move(line));
  return true;
}

// Pieces of one text have one origin and follow one another; a space that vanished at the end of a line comes back.
void RecordedPainter::see(const TextLines::Piece& piece, Point origin) {
  const Point start = m_now.matrix(origin);
  const Rect place = common(inWindow(piece.box.moved(origin)), m_now.clip);
  auto& last = m_lastText;
  // Offset 0 always begins a new text. The check of the position covers the start, when `m_seen`
  // is still empty and position 0 has no entry.
  const bool goesOn =
      piece.offset > 0 && last.position < m_seen.size() && m_seen[last.position].view == m_view && last.origin == start;
  if (!goesOn) {
    last.position = m_seen.size();
    m_seen.push_back({m_view, false, "", {}});
  }
  Seen& text = m_seen[last.position];
  // A gap between the offsets shows that bytes were left out at the line break. With "ab cd"
  // broken after "ab", `last.end` is 2 and the next offset 3, so a space is added.
  if (goesOn && piece.line > last.line && piece.offset > last.end) text.what += ' ';
  text.what += piece.text;
  text.place = text.place.united(place);
  last.origin = start;
  last.line = piece.line;
  last.end = piece.offset + piece.text.size();
}

std::string RecordedPainter::name(Color color) const {
  const std::uint32_t argb = color.argb(m_dark);
  std::string text = " (" + std::to_string(argb >> 16 & 255) + ',' + std::to_string(argb >> 8 & 255) + ',' +
                     std::to_string(argb & 255);
  // Alpha is written only for colours that are not opaque, as a share of one: 128 / 255 becomes
  // 0.5.
  if (argb >> 24 != 255) text += ',' + number((argb >> 24) / 255.);
  return text + ')';
}

std::string RecordedPainter::name(const Gradient& gradient) const {
  constexpr std::string_view Directions[] = {" across", " down", " aslant"};
  std::string text(Directions[gradient.direction]);
  for (Color color : gradient.colors) text += name(color);
  return text;
}

void RecordedPainter::fill(const Rect& box, Corners corners, Color color) {
  if (color.argb(m_dark) >> 24) write("fill", box, name(color) + kx::name(corners));
}

void RecordedPainter::fill(const Rect& box, Corners corners, const Gradient& gradient) {
  write("fill", box, name(gradient) + kx::name(corners));
}

void RecordedPainter::fill(const Path& path, Color color) { write("shape", path.bounds(), name(color)); }

void RecordedPainter::fill(const Path& path, const Gradient& gradient, const Rect&) {
  write("shape", path.bounds(), name(gradient));
}

void RecordedPainter::stroke(const Path& path, double width, Color color) {
  const Rect line = path.bounds();
  // Half of the width lies on either side of the path: bounds 10,10 100x0 with width 2 become 9,9
  // 102x2. Without this a level line would have no height.
  write("line", {line.x - width / 2, line.y - width / 2, line.width + width, line.height + width},
        name(color) + " wide " + number(width));
}

void RecordedPainter::border(const Rect& box, Corners corners, double width, Color color) {
  write("border", box, name(color) + " wide " + number(width) + kx::name(corners));
}

void RecordedPainter::shadow(const Rect& box, Corners corners, const Shadow& shadow) {
  write("shadow", box, name(shadow.color) + " blur " + number(shadow.blur) + kx::name(corners));
}

void RecordedPainter::picture(Picture& picture, const Rect& box, Corners corners, PictureFit fit, double blur) {
  constexpr std::string_view Fits[] = {"", " fit", " stretch"};
  const auto* known = dynamic_cast<const RecordedPicture*>(&picture);
  std::string more = ' ' + (known ? known->address : "?");
  more += Fits[std::size_t(fit)];
  if (blur > 0) more += " blur " + number(blur);
  // What got no line must not count as seen either. Unlike the line, the entry's place is cut to
  // the clip.
  if (!write("picture", box, more + kx::name(corners))) return;
  m_seen.push_back({m_view, true, known ? known->address : "", common(inWindow(box), m_now.clip)});
}

void RecordedPainter::text(const TextLines::Piece& piece, Point origin) {
  if (write("text", piece.box.moved(origin), " \"" + piece.text + "\" " + kx::name(piece.font) + name(piece.color)))
    see(piece, origin);
}

void RecordedPainter::gradientText(const TextLines::Piece& piece, Point origin, const Gradient& gradient, const Rect&) {
  if (write("text", piece.box.moved(origin), " \"" + piece.text + "\" " + kx::name(piece.font) + name(gradient)))
    see(piece, origin);
}

}  // namespace kx
