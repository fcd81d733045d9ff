// What painters and picture sources do unless they can do better.
#include <cmath>
#include <numbers>

#include "platform/views/Painter.h"

namespace kx {
namespace {

constexpr double degreesOf(double radians) { return radians * 180 / std::numbers::pi; }

ViewCore::Motion aboutOrigin(Point scale, double degrees) {
  ViewCore::Motion motion;
  motion.scale = scale;
  motion.degrees = degrees;
  motion.anchor = {0, 0};
  return motion;
}

}  // namespace

Rect Path::bounds() const {
  if (steps.empty()) return {};
  double left = INFINITY, top = INFINITY, right = -INFINITY, bottom = -INFINITY;
  for (const Step& step : steps) {
    // `close` puts a point of zeros, which would pull the box towards the origin.
    if (step.verb == Close) continue;
    left = std::min(left, step.point.x - step.radius);
    top = std::min(top, step.point.y - step.radius);
    right = std::max(right, step.point.x + step.radius);
    bottom = std::max(bottom, step.point.y + step.radius);
  }
  // Without a step that has a place, `left` is still above `right`, and the infinities must not
  // get out.
  return left > right ? Rect{} : Rect{left, top, right - left, bottom - top};
}

// Every matrix is a turn, a stretch along the axes and another turn; `turn` can do each of them.
void Painter::transform(const Matrix& matrix) {
  // q + r and q - r are the stretches, the second negative when the matrix mirrors. For a = -1, d
  // = 1 and b = c = 0, q is 0 and r is 1: a turn by 90 degrees, a stretch by 1 and -1, and a turn
  // by -90.
  const double e = (matrix.a + matrix.d) / 2, f = (matrix.a - matrix.d) / 2;
  const double g = (matrix.b + matrix.c) / 2, h = (matrix.b - matrix.c) / 2;
  const double q = std::hypot(e, h), r = std::hypot(f, g);
  const double sum = std::atan2(h, e), difference = std::atan2(g, f);
  // Each call works within those before it, so the last turn acts on the content first.
  shift({matrix.tx, matrix.ty});
  turn(aboutOrigin({1, 1}, degreesOf((sum + difference) / 2)), {});
  turn(aboutOrigin({q + r, q - r}, 0), {});
  turn(aboutOrigin({1, 1}, degreesOf((sum - difference) / 2)), {});
}

void Painter::clipTo(const Path& path) { clip(path.bounds(), {}); }

void Painter::gradientText(const TextLines::Piece& piece, Point origin, const Gradient& gradient, const Rect&) {
  TextLines::Piece plain = piece;
  if (!gradient.colors.empty()) plain.color = gradient.colors[0];
  text(plain, origin);
}

PicturePtr PictureSource::decode(std::string_view) {
  auto missing = std::make_shared<Picture>();
  // A new picture is `Loading`, and whoever waited for this one to settle would never be told.
  missing->state = Picture::Missing;
  return missing;
}

}  // namespace kx
