/*
 * Paints views into an image, in whole pixels as long as nothing is turned. A stack of states
 * holds origin, transform, clip and layer; `place` turns points into pixels, and `ready` checks
 * whether any of it would be seen, notes the area as touched and sets the layer's QPainter up. A
 * view that is partly transparent is painted into a layer of its own, which `restore` blends into
 * the one below. Round boxes, borders and shadows come as small images from the store and are
 * stretched; pictures and glyphs come ready-made, too.
 */
#include "desktop/QtPainter.h"

#include <cmath>

#include "desktop/QtFonts.h"
#include "desktop/QtPicture.h"
#include "desktop/QtTypes.h"
#include "desktop/RoundBox.h"
#include "desktop/drawScaled.h"

namespace kx {
namespace {

// Holds the place of a picture that is on its way or can't be had; quiet on light and on dark grounds.
constexpr Color QuietShape{128, 138, 168, 0.18};

// Places are sums whose last digits depend on what else is painted. What is a hair below a pixel's edge lies on it, so
// that a view never jumps by a pixel.
double down(double pixels) { return std::floor(pixels + 1e-6); }
// Halves go up, also below zero: -0.5 becomes 0. So a shift by whole pixels never changes how a
// place is rounded.
double whole(double pixels) { return down(pixels + 0.5); }

// How many times finer than the screen a picture must be to look sharp when it is enlarged. Whole steps, so that one
// that is growing is not made anew for each frame.
double detailOf(const QTransform& turn) {
  // The root of the growth in area, a mean of both directions: 2 times across and 8 times down
  // count as 4. Then 1.3 gives a detail of 2, 3 gives 4, and more than 4 is never asked for.
  const double growth = std::sqrt(std::abs(turn.determinant()));
  return growth > 1.25 ? std::min(4., std::exp2(std::ceil(std::log2(growth)))) : 1;
}

// Most of a large box is painted again far from its corners, as a mere rectangle.
bool showsCorner(const QRectF& box, double radius, std::uint8_t corners, const QRect& shown) {
  // A corner can't be larger than half of the shorter side.
  const double r = std::min(radius, std::min(box.width(), box.height()) / 2);
  const QSizeF size(r, r);
  return ((corners & Corners::TopLeft) && QRectF(box.topLeft(), size).intersects(shown)) ||
         ((corners & Corners::TopRight) && QRectF({box.right() - r, box.top()}, size).intersects(shown)) ||
         ((corners & Corners::BottomLeft) && QRectF({box.left(), box.bottom() - r}, size).intersects(shown)) ||
         ((corners & Corners::BottomRight) && QRectF({box.right() - r, box.bottom() - r}, size).intersects(shown));
}

// A part of a round box in which its corners cut nothing off.
QRect freeInside(const QRectF& box, double radius) {
  // On its diagonal a round corner takes away 1 - √½ of the radius, 2.9 pixels of 10. The half
  // pixel more makes up for the rounding, which could otherwise move an edge out into the corner.
  const double cut = std::min(radius, std::min(box.width(), box.height()) / 2) * (1 - std::sqrt(0.5));
  return QRectF(box.adjusted(cut + 0.5, cut + 0.5, -cut - 0.5, -cut - 0.5)).toRect();
}

}  // namespace

QtPainter::QtPainter(QImage& target, double scale, QRect part, QtFonts& fonts, PaintStore& store, bool dark)
    : m_scale(scale), m_fonts(fonts), m_store(store), m_dark(dark) {
  part &= target.rect();
  // Layer 0 is the target itself. It is never ended by `endLayersAbove` and gives the others their
  // size.
  addLayer(target, 1);
  m_states.push_back({});
  state().clip = std::make_shared<Clip>(Clip{nullptr, {}, part, part});
}

// Blends what is still open, while the painter of the target exists.
QtPainter::~QtPainter() { endLayersAbove(0); }

// ---- States

void QtPainter::restore() {
  // The state goes first: it is the one below that tells which layers stay.
  m_states.pop_back();
  endLayersAbove(state().layer);
}

void QtPainter::shift(Point by) { state().origin += toQt(by) * m_scale; }

void QtPainter::turn(const ViewCore::Motion& motion, Size size) {
  const QPointF anchor(motion.anchor.x * size.width * m_scale, motion.anchor.y * size.height * m_scale);
  const QPointF center = state().origin + anchor;
  // Read it from the end: the anchor moves to 0, the view is scaled, then rotated, then moved
  // back. A flip of 60 degrees makes it half as wide, and one of 180 mirrors it.
  QTransform matrix;
  matrix.translate(center.x(), center.y());
  matrix.rotate(motion.degrees);
  matrix.scale(motion.scale.x * std::cos(motion.flipDegrees * M_PI / 180), motion.scale.y);
  matrix.translate(-center.x(), -center.y());
  apply(matrix);
}

void QtPainter::transform(const Matrix& m) {
  const QPointF origin = state().origin;
  apply(QTransform(m.a, m.b, m.c, m.d, origin.x() + m.tx * m_scale, origin.y() + m.ty * m_scale));
  // The origin is part of the matrix now and would count twice.
  state().origin = {};
}

void QtPainter::apply(const QTransform& matrix) {
  State& now = state();
  // The new matrix acts first and the older ones on its result, so a motion within a turned view
  // turns with it.
  now.turn = matrix * now.turn;
  // A mere shift counts as turned, too. From then on places are no longer rounded to pixels.
  now.turned = now.turn.type() != QTransform::TxNone;
}

// ---- Clips

void QtPainter::clip(const Rect& box, Corners corners) {
  const QRectF place = this->place(box);
  const bool round = corners.radius > 0 && corners.which;
  if (!round && !state().turned) {
    const Clip& outer = *state().clip;
    const QRect whole = place.toRect();
    // A straight box needs no shape, only a smaller `box`. An outer clip without a shape is
    // skipped, as its box is contained in this one, so the chain that `setClip` walks has few
    // links without shapes.
    state().clip = std::make_shared<Clip>(
        Clip{outer.shape.isEmpty() ? outer.outer : state().clip, {}, outer.box & whole, outer.free & whole});
    return;
  }
  addClip(roundBox(place, radius(corners), corners.which),
          state().turned ? QRect() : freeInside(place, radius(corners)));
}

// Nothing is known to be free in a path, so whatever is painted in it is clipped.
void QtPainter::clipTo(const Path& path) { addClip(pathOf(path), {}); }

// Kept in pixels of the image, with the transform already applied. `box` is rounded outwards so as
// not to lose an edge, while `free` may only shrink.
void QtPainter::addClip(QPainterPath shape, QRect free) {
  const std::shared_ptr<const Clip> outer = state().clip;
  if (state().turned) shape = state().turn.map(shape);
  const QRect box = outer->box & shape.boundingRect().toAlignedRect();
  state().clip = std::make_shared<Clip>(Clip{outer, std::move(shape), box, outer->free & free});
}

void QtPainter::setClip(QPainter& painter, const Clip& clip) {
  // The shapes are in pixels already, so no transform may act on them. `setClipRect` replaces the
  // former clip, and each shape then narrows it. `prepare` notes the hints that are set here;
  // change both together.
  painter.setTransform({});
  painter.setRenderHint(QPainter::SmoothPixmapTransform, false);
  painter.setRenderHint(QPainter::Antialiasing);
  painter.setClipRect(clip.box);
  for (const Clip* each = &clip; each; each = each->outer.get()) {
    if (!each->shape.isEmpty()) painter.setClipPath(each->shape, Qt::IntersectClip);
  }
}

// ---- Layers

void QtPainter::addLayer(QImage& image, double alpha) {
  m_layers.push_back(Layer{std::make_unique<QPainter>(&image), &image, alpha, {}, nullptr});
}

// Belongs between `save` and `restore`: it holds until the state is popped.
void QtPainter::alpha(double alpha) {
  if (alpha >= 1) return;
  if (alpha <= 0) {
    // An empty clip: `ready` gives no painter, and nothing is painted until `restore`.
    state().clip = std::make_shared<Clip>();
    return;
  }
  // As large as the target, so that places are the same in every layer.
  addLayer(*m_store.takeLayer(m_layers[0].image->size()), alpha);
  state().layer = m_layers.size() - 1;
}

// What lies in a layer has met its clips already.
void QtPainter::endLayersAbove(std::size_t kept) {
  // From the top down, so that a layer within a layer is blended into its own parent first.
  while (m_layers.size() > kept + 1) {
    const Layer layer = std::move(m_layers.back());
    m_layers.pop_back();
    Layer& below = m_layers.back();
    if (!layer.touched.isEmpty()) {
      prepare(below, nullptr, nullptr, false);
      below.touched |= layer.touched;
      below.painter->setOpacity(layer.alpha);
      below.painter->drawImage(layer.touched.topLeft(), *layer.image, layer.touched);
      below.painter->setOpacity(1);
      layer.painter->setClipping(false);
      layer.painter->setTransform({});
      // The layer goes back to the store and must be transparent for its next user. Painting with
      // transparent ink changes nothing unless it replaces what is there.
      layer.painter->setCompositionMode(QPainter::CompositionMode_Source);
      layer.painter->fillRect(layer.touched, Qt::transparent);
    }
    // The painter must let go of the image before another one can be given it.
    layer.painter->end();
    m_store.giveLayer(layer.image);
  }
}

// ---- Painting

QRectF QtPainter::place(const Rect& box) const {
  const State& now = m_states.back();
  const double left = now.origin.x() + box.x * m_scale, top = now.origin.y() + box.y * m_scale;
  const double right = left + box.width * m_scale, bottom = top + box.height * m_scale;
  // Turned edges don't meet the pixels anyway, and rounding would make a motion tremble.
  if (now.turned) return {left, top, right - left, bottom - top};
  // A line thinner than a pixel is still a line. It takes the one in which it begins: the next may be another view's.
  const auto begin = [](double from, double to) { return to - from < 1 ? down(from) : whole(from); };
  // Both edges are rounded, not the width, so neighbours that share an edge meet without a gap.
  // From 1.5 to 3 gives 2 to 3; a line from 2.6 to 2.9 takes the pixel at 2.
  const double x = begin(left, right), y = begin(top, bottom);
  const double width = box.width > 0 ? std::max(1., whole(right) - x) : 0;
  const double height = box.height > 0 ? std::max(1., whole(bottom) - y) : 0;
  return {x, y, width, height};
}

// Null means that there is nothing to paint. `box` must hold all that will be painted: only what
// is noted in `touched` is blended and wiped when the layer ends.
QPainter* QtPainter::ready(const QRectF& box, bool smooth) {
  const State& now = state();
  if (now.clip->box.isEmpty()) return nullptr;
  const QRect bounds = (now.turned ? now.turn.mapRect(box) : box).toAlignedRect();
  const QRect shown = bounds & now.clip->box;
  if (shown.isEmpty()) return nullptr;
  Layer& layer = m_layers[now.layer];
  layer.touched |= shown;
  // Where no clip cuts anything off, the painter works without one.
  prepare(layer, now.clip->free.contains(bounds) ? nullptr : now.clip, now.turned ? &now.turn : nullptr,
          smooth || now.turned);
  return layer.painter.get();
}

// Pictures have the size at which they are shown, unless the view is turned. A painter that is told to smooth them does
// so in any case, with several threads, and takes a hundred times as long.
void QtPainter::prepare(Layer& layer, const std::shared_ptr<const Clip>& clip, const QTransform* turn, bool smooth) {
  QPainter& painter = *layer.painter;
  // Only what differs from the last call is set. Clips are compared by address, which is sound
  // because the layer holds on to its clip and the address can't be used again meanwhile.
  if (clip && clip != layer.clip) {
    setClip(painter, *clip);
    layer.clip = clip;
    layer.clipped = true;
    layer.turned = false;
    layer.smooth = true;
  } else if (layer.clipped != bool(clip)) {
    // `layer.clip` is kept when clipping is switched off, so the same clip need only be switched
    // on again.
    painter.setClipping(bool(clip));
    layer.clipped = bool(clip);
  }
  if (turn || layer.turned) {
    // Also needed when nothing is turned now but the last thing was, to get rid of its transform.
    painter.setTransform(turn ? *turn : QTransform());
    painter.setRenderHint(QPainter::SmoothPixmapTransform, turn);
  }
  layer.turned = turn;
  if (layer.smooth != smooth) painter.setRenderHint(QPainter::Antialiasing, smooth);
  layer.smooth = smooth;
}

// The painter hands shapes that something shines through to another thread, in slices, unless they are small. To wake
// it costs more than to paint them here, as it does when they are opaque, and to fade the result.
template <class Paint>
void QtPainter::paintWith(const QColor& ink, const QRectF& shape, Paint paint) {
  constexpr double Small = 32;  // width and height together
  const QRectF shown = state().turned ? state().turn.mapRect(shape) : shape;
  if (ink.alpha() == 255 || shown.width() + shown.height() <= Small) return paint(ink);
  // `alpha` changes the layer, so `paint` has to call `ready` itself; a painter fetched earlier
  // would belong to the layer below.
  save();
  alpha(ink.alphaF());
  // Without its own transparency, which the layer adds: half of a half would be a quarter.
  paint(QColor(ink.rgb()));
  restore();
}

bool QtPainter::isRound(const QRectF& box, Corners corners) const {
  const State& now = m_states.back();
  return corners.radius > 0 && corners.which &&
         (now.turned || showsCorner(box, radius(corners), corners.which, now.clip->box));
}

// A box is cut into slices that are too small for another thread, see `isLarge`. Those of a turned one would leave
// seams.
template <class Ink>
void QtPainter::fillPlain(QPainter& painter, const QRectF& box, const Ink& ink) const {
  constexpr int MostLines = 64;
  const State& now = m_states.back();
  if (now.turned) return painter.fillRect(box, ink);
  const QRect shown = box.toRect() & now.clip->box;
  // 150 lines become 64, 64 and 22. Cutting with `shown` keeps the last slice from reaching below
  // the box.
  for (int top = shown.top(); top <= shown.bottom(); top += MostLines)
    painter.fillRect(QRect(shown.left(), top, shown.width(), MostLines) & shown, ink);
}

// The corners keep their size; between them one row and one column repeat.
void QtPainter::drawStretched(QPainter& painter, const QRect& target, const PaintStore::Box& box) const {
  const QSize from = box.image.size();
  if (from == target.size()) return painter.drawImage(target.topLeft(), box.image);
  // An image of 41 pixels with an edge of 20 is cut into 20, 1 and 20. Limiting the edge to what
  // is there keeps the parts from overlapping in a small one.
  const int left = std::min(box.edge, from.width() / 2), top = std::min(box.edge, from.height() / 2);
  const int right = std::min(box.edge, from.width() - left), bottom = std::min(box.edge, from.height() - top);
  struct Span {
    int at, from, size, source;
  };
  const Span across[] = {{0, 0, left, left},
                         {left, left, target.width() - left - right, from.width() - left - right},
                         {target.width() - right, from.width() - right, right, right}};
  const Span down[] = {{0, 0, top, top},
                       {top, top, target.height() - top - bottom, from.height() - top - bottom},
                       {target.height() - bottom, from.height() - bottom, bottom, bottom}};
  for (const Span& y : down) {
    for (const Span& x : across) {
      if (x.size <= 0 || y.size <= 0) continue;
      const QRect part(target.topLeft() + QPoint(x.at, y.at), QSize(x.size, y.size));
      // 0 for a corner, 1 for an edge, 2 for the middle. The middle is always of one colour and is
      // filled; edges are filled as well if the box says that they are plain.
      const int between = (&x == &across[1]) + (&y == &down[1]);
      if (between + box.hasPlainEdges >= 2)
        fillPlain(painter, part, box.image.pixelColor(x.from, y.from));
      else
        painter.drawImage(part, box.image, QRect(x.from, y.from, x.source, y.source));
    }
  }
}

void QtPainter::drawBox(const QRectF& box, const PaintStore::BoxLook& look) {
  if (box.isEmpty()) return;
  // A blur reaches beyond the box, and `ready` has to know of it.
  const double reach = look.blur > 0 ? look.blur + 1 : 0;
  QPainter* painter = ready(box.adjusted(-reach, -reach, reach, reach), false);
  if (!painter) return;
  const QRect inner = box.toRect();
  const PaintStore::Box& kept = m_store.box(inner.size(), look);
  drawStretched(*painter, inner.adjusted(-kept.reach, -kept.reach, kept.reach, kept.reach), kept);
}

template <class Ink>
void QtPainter::fillBox(const QRectF& box, Corners corners, const Ink& ink) {
  if (box.isEmpty()) return;
  const bool round = isRound(box, corners);
  QPainter* painter = ready(box, round);
  if (!painter) return;
  if (round)
    painter->fillPath(roundBox(box, radius(corners), corners.which), ink);
  else
    fillPlain(*painter, box, ink);
}

// Without visible corners it is a mere rectangle. With them, a box that isn't turned is taken from
// the store, and a turned one is drawn as a path.
void QtPainter::fill(const Rect& box, Corners corners, Color color) {
  if (color.isClear()) return;
  const QRectF place = this->place(box);
  if (!isRound(place, corners))
    fillBox(place, corners, toQt(color, m_dark));
  else if (state().turned)
    paintWith(toQt(color, m_dark), place, [&](const QColor& ink) { fillBox(place, corners, ink); });
  else
    drawBox(place, {radius(corners), corners.which, color.argb(m_dark)});
}

void QtPainter::fill(const Rect& box, Corners corners, const Gradient& gradient) {
  // Up to 256 by 256, for example, the finished box is kept in the store. Larger ones are painted
  // anew each time.
  constexpr double MostKept = 1 << 16;  // pixels
  const QRectF place = this->place(box);
  if (!state().turned && place.width() * place.height() <= MostKept)
    drawBox(place, {.radius = radius(corners), .corners = corners.which, .gradient = gradient, .dark = m_dark});
  else
    fillBox(place, corners, toQt(gradient, m_dark, place));
}

QPainterPath QtPainter::pathOf(const Path& path) const {
  const QPointF origin = m_states.back().origin;
  auto at = [&](Point p) { return origin + QPointF(p.x, p.y) * m_scale; };
  QPainterPath out;
  bool drawing = false;
  for (const Path::Step& step : path.steps) {
    if (step.verb == Path::MoveTo) out.moveTo(at(step.point));
    if (step.verb == Path::LineTo) out.lineTo(at(step.point));
    if (step.verb == Path::Close) out.closeSubpath();
    if (step.verb == Path::Arc) {
      const double r = step.radius * m_scale;
      const QRectF circle(at(step.point) - QPointF(r, r), QSizeF(2 * r, 2 * r));
      // Qt counts angles against the clock, the path with it, hence the signs. An arc that begins
      // a figure jumps to its start; otherwise a line leads there from the last point.
      if (!drawing) out.arcMoveTo(circle, -step.from);
      out.arcTo(circle, -step.from, -step.sweep);
    }
    // After a figure is closed, an arc begins a new one and must not be joined to it.
    drawing = step.verb != Path::Close;
  }
  return out;
}

void QtPainter::fill(const Path& path, Color color) {
  const QPainterPath outline = pathOf(path);
  paintWith(toQt(color, m_dark), outline.boundingRect(), [&](const QColor& ink) { fillPath(outline, ink); });
}
void QtPainter::fill(const Path& path, const Gradient& gradient, const Rect& over) {
  fillPath(pathOf(path), toQt(gradient, m_dark, place(over)));
}
// An edge takes as long where it can't be seen: rays that leave the page are cut off there.
void QtPainter::fillPath(const QPainterPath& path, const QBrush& brush) {
  // Enough for a closed shape with four corners, which has a start and four lines.
  constexpr int MostCorners = 5;
  QPainter* painter = ready(path.boundingRect(), true);
  if (!painter) return;
  QPainterPath seen;
  // One pixel more on each side, so that the smoothed edge of the cut stays out of sight.
  seen.addRect(m_layers[0].image->rect().adjusted(-1, -1, 1, 1));
  // The path isn't transformed yet, so the page is brought into its coordinates.
  if (state().turned) seen = state().turn.inverted().map(seen);
  const bool leaves = path.elementCount() <= MostCorners && !seen.boundingRect().contains(path.boundingRect());
  painter->fillPath(leaves ? path.intersected(seen) : path, brush);
}

void QtPainter::stroke(const Path& path, double width, Color color) {
  const QPainterPath line = pathOf(path);
  const double pixels = width * m_scale;
  // Half the width would do for the line itself; the rest leaves room for smoothed edges.
  const QRectF place = line.boundingRect().adjusted(-pixels, -pixels, pixels, pixels);
  paintWith(toQt(color, m_dark), place, [&](const QColor& ink) {
    if (QPainter* painter = ready(place, true))
      painter->strokePath(line, QPen(ink, pixels, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
  });
}

void QtPainter::border(const Rect& box, Corners corners, double width, Color color) {
  const QRectF place = this->place(box);
  // A line of 0.3 pixels is still drawn as one, and 1.5 becomes 2. Turned ones keep their exact
  // width.
  const double line = state().turned ? width * m_scale : std::max(1., whole(width * m_scale));
  if (width <= 0 || place.isEmpty()) return;
  if (!state().turned) return drawBox(place, {radius(corners), corners.which, color.argb(m_dark), 0, line});
  paintWith(toQt(color, m_dark), place,
            [&](const QColor& ink) { fillPath(roundRing(place, radius(corners), corners.which, line), ink); });
}

void QtPainter::shadow(const Rect& box, Corners corners, const Shadow& shadow) {
  if (shadow.color.isClear()) return;
  drawBox(place(box.moved(shadow.offset)),
          {radius(corners), corners.which, shadow.color.argb(m_dark), shadow.blur * m_scale});
}

void QtPainter::picture(Picture& picture, const Rect& box, Corners corners, PictureFit fit, double blur) {
  const QRectF place = this->place(box);
  if (place.isEmpty()) return;
  // Whatever isn't ready, or is another kind of picture, gets the quiet shape in its place.
  auto* pixels = picture.state == Picture::Ready ? dynamic_cast<QtPicture*>(&picture) : nullptr;
  if (!pixels) return fillBox(place, corners, toQt(QuietShape, m_dark));
  QPainter* painter = ready(place, false);
  if (!painter) return;
  // Radius and blur grow with the copy. For a view enlarged 1.6 times the detail is 2: 40 pixels
  // get a copy of 80, and a radius of 8 becomes 16 in it.
  const double detail = state().turned ? detailOf(state().turn) : 1;
  const QSize size = (place.size() * detail).toSize().expandedTo({1, 1});
  const double round = corners.which ? radius(corners) * detail : 0;
  const QImage& copy = pixels->copy({size, fit, round, corners.which, blur * m_scale * detail});
  if (state().turned)
    drawScaled(*painter, place, copy);
  else
    painter->drawImage(place.topLeft(), copy);
}

QPointF QtPainter::baselineOf(const TextLines::Piece& piece, Point origin) const {
  const State& now = m_states.back();
  const QPointF at = now.origin + toQt(origin + Point{piece.box.x, piece.baseline}) * m_scale;
  // Only the height is rounded, so that all texts of a line stand equally sharp; across, a piece
  // may begin between two pixels.
  return {at.x(), now.turned ? at.y() : whole(at.y())};
}

void QtPainter::text(const TextLines::Piece& piece, Point origin) {
  if (piece.text.empty()) return;
  const QPointF at = baselineOf(piece, origin);
  // Glyphs may reach out of their line.
  const double size = piece.font.size * m_scale;
  QPainter* painter =
      ready({at.x() - size / 2, at.y() - 1.2 * size, piece.box.width * m_scale + size, 1.7 * size}, true);
  if (!painter) return;
  painter->setPen(toQt(piece.color, m_dark));
  for (const QGlyphRun& run : m_fonts.glyphs(piece.text, piece.font, m_scale)) painter->drawGlyphRun(at, run);
}

void QtPainter::gradientText(const TextLines::Piece& piece, Point origin, const Gradient& gradient, const Rect& over) {
  const QPointF at = baselineOf(piece, origin);
  QPainterPath outline;
  // Where glyphs overlap, Qt's default rule would leave holes.
  outline.setFillRule(Qt::WindingFill);
  for (const QGlyphRun& run : m_fonts.glyphs(piece.text, piece.font, m_scale)) {
    const QRawFont font = run.rawFont();
    const QList<quint32> glyphs = run.glyphIndexes();
    const QList<QPointF> places = run.positions();
    for (qsizetype i = 0; i < glyphs.size(); ++i)
      outline.addPath(font.pathForGlyph(glyphs[i]).translated(at + places[i]));
  }
  // The colours run over `over`, not over this piece, so several pieces can share one gradient.
  fillPath(outline, toQt(gradient, m_dark, place(over)));
}

}  // namespace kx
