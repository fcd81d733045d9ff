/*
 * Small value types for places, sizes, colours and wishes about layout, passed by value between
 * views, layouts and animations. They hold plain numbers and share no state, and most of their
 * work is done inline. Rectangles count from the top left corner, with y growing downwards.
 * Colours carry a light and a dark value together, and the choice between them is made when argb
 * is asked.
 */
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

namespace kx {

struct Point {
  double x = 0, y = 0;
  friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
  friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
  // Compares the doubles exactly, with no tolerance for rounding.
  friend bool operator==(const Point&, const Point&) = default;
};

struct Size {
  double width = 0, height = 0;
  friend bool operator==(const Size&, const Size&) = default;
};

struct Rect {
  double x = 0, y = 0, width = 0, height = 0;
  double right() const { return x + width; }
  double bottom() const { return y + height; }
  Point origin() const { return {x, y}; }
  Point center() const { return {x + width / 2, y + height / 2}; }
  Size size() const { return {width, height}; }
  bool empty() const { return width <= 0 || height <= 0; }
  // The left and top edges belong to the rectangle, the right and bottom ones don't, so a point on
  // the border of two neighbours is in one of them.
  bool contains(Point p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < bottom(); }
  // Rectangles that merely touch don't intersect. One without width or height still does when it
  // lies strictly inside the other.
  bool intersects(const Rect& r) const { return x < r.right() && r.x < right() && y < r.bottom() && r.y < bottom(); }
  // An empty rectangle adds nothing, wherever it lies, so a union can be gathered starting from
  // Rect{}. The gap between two is covered too: 0 to 10 and 20 to 30 give 0 to 30.
  Rect united(const Rect& r) const {
    if (empty()) return r;
    if (r.empty()) return *this;
    const double left = std::min(x, r.x), top = std::min(y, r.y);
    return {left, top, std::max(right(), r.right()) - left, std::max(bottom(), r.bottom()) - top};
  }
  Rect moved(Point by) const { return {x + by.x, y + by.y, width, height}; }
  friend bool operator==(const Rect&, const Rect&) = default;
};

struct Insets {
  double left = 0, top = 0, right = 0, bottom = 0;
  double across() const { return left + right; }
  double down() const { return top + bottom; }
  static Insets all(double each) { return {each, each, each, each}; }
  friend bool operator==(const Insets&, const Insets&) = default;
};

// A colour and its twin for the dark look. Most colours are their own twin; the pair is resolved when it is
// painted, so borders and gradients follow a change of appearance by themselves.
class Color {
 public:
  constexpr Color() = default;  // clear
  // m_dark copies m_light, so m_light has to stay declared before it.
  constexpr Color(int red, int green, int blue, double alpha = 1)
      : m_light(pack(red, green, blue, alpha)), m_dark(m_light) {}
  // Takes the light half of the first and the dark half of the second, even if either is a pair
  // already.
  static constexpr Color pair(Color light, Color dark) {
    Color both = light;
    both.m_dark = dark.m_dark;
    return both;
  }
  // Reads 0xRRGGBB and ignores higher bits; 0x2F6BFF gives 47, 107, 255.
  static constexpr Color rgb(std::uint32_t hex, double alpha = 1) {
    return Color(int(hex >> 16 & 255), int(hex >> 8 & 255), int(hex & 255), alpha);
  }

  constexpr std::uint32_t argb(bool dark = false) const { return dark ? m_dark : m_light; }
  // This and the next three getters read the light half alone; for the dark one go through
  // argb(true).
  constexpr int red() const { return int(m_light >> 16 & 255); }
  constexpr int green() const { return int(m_light >> 8 & 255); }
  constexpr int blue() const { return int(m_light & 255); }
  constexpr double alpha() const { return double(m_light >> 24) / 255; }
  // Both halves must be transparent. White with alpha 0 is clear by this test, yet not equal to
  // clear(), whose colour bits are 0.
  constexpr bool isClear() const { return (m_light >> 24) == 0 && (m_dark >> 24) == 0; }
  constexpr bool isPair() const { return m_light != m_dark; }
  // Replaces the alpha of both halves and doesn't multiply it with the old one.
  constexpr Color withAlpha(double alpha) const {
    Color out = *this;
    out.m_light = (m_light & 0xffffff) | channel(alpha * 255) << 24;
    out.m_dark = (m_dark & 0xffffff) | channel(alpha * 255) << 24;
    return out;
  }
  friend constexpr bool operator==(const Color&, const Color&) = default;

 private:
  // Clamps to 0 to 255 and rounds to the nearest: an alpha of 0.5 becomes 127.5, stored as 128,
  // and reads back as about 0.502.
  static constexpr std::uint32_t channel(double value) {
    return value <= 0 ? 0u : value >= 255 ? 255u : std::uint32_t(value + 0.5);
  }
  static constexpr std::uint32_t pack(int red, int green, int blue, double alpha) {
    return channel(alpha * 255) << 24 | channel(red) << 16 | channel(green) << 8 | channel(blue);
  }
  std::uint32_t m_light = 0, m_dark = 0;
};

constexpr Color white(double alpha = 1) { return {255, 255, 255, alpha}; }
constexpr Color black(double alpha = 1) { return {0, 0, 0, alpha}; }
constexpr Color clear() { return {}; }

// How wide or high a view wants to be: so many points, as its content, or as its parent.
class Dim {
 public:
  // Not explicit, so that a plain number can be given where a Dim is wanted.
  constexpr Dim(double points) : m_points(points), m_kind(Fixed) {}
  static constexpr Dim wrap() { return Dim(Wrap); }
  static constexpr Dim match() { return Dim(Match); }
  constexpr bool isFixed() const { return m_kind == Fixed; }
  constexpr bool isWrap() const { return m_kind == Wrap; }
  constexpr bool isMatch() const { return m_kind == Match; }
  constexpr double points() const { return m_points; }
  friend constexpr bool operator==(const Dim&, const Dim&) = default;

 private:
  enum Kind : std::uint8_t { Fixed, Wrap, Match };
  // Without this constructor Dim(Wrap) would still compile: the enum would turn into a double and
  // mean a fixed 1 point.
  constexpr explicit Dim(Kind kind) : m_kind(kind) {}
  double m_points = 0;
  Kind m_kind;
};

// Unset differs from Start, so a direction nobody chose can be told from one that was set to the
// beginning.
enum class Align : std::uint8_t { Unset, Start, Center, End };

// A place inside the parent, for both directions.
struct Gravity {
  Align x = Align::Unset, y = Align::Unset;
  friend constexpr bool operator==(const Gravity&, const Gravity&) = default;
};

enum class Curve : std::uint8_t { AccelDecel, Linear, Accel, Decel, Overshoot, Bounce };
// Progress outside 0 to 1 is clamped. The result runs from 0 to 1, but Overshoot goes beyond 1 on
// its way.
double eased(Curve curve, double progress);

}  // namespace kx
