/*
 * Serves a window with its tree of views: it works out where they lie, which areas are stale,
 * paints them, finds the ones at a point and takes the tree apart. Areas climb from child to
 * parent through `outOf`, while painting and touches go down through the same frame, motion and
 * content shift, so these must agree. The reach of a view is kept in `m_reach` until a stale flag
 * is set; `takeStale` clears the flags and lets it be stored anew.
 */
#include "platform/views/ViewBackend.h"

#include <numbers>

#include "platform/views/Animator.h"
#include "platform/views/PageWindow.h"
#include "platform/views/Painter.h"

namespace kx {
namespace {

// Stands for the part to paint inside a turned view, whose own coordinates the real part isn't
// converted to; so nothing in it is left out by mistake.
constexpr Rect Everything{-1e7, -1e7, 2e7, 2e7};

}  // namespace

// Boxes that don't meet give a negative size: 0 to 10 and 20 to 30 give left 20 and width -10.
Rect ViewBackend::common(const Rect& a, const Rect& b) {
  const double left = std::max(a.x, b.x), top = std::max(a.y, b.y);
  return {left, top, std::min(a.right(), b.right()) - left, std::min(a.bottom(), b.bottom()) - top};
}

// As it was last laid out, and as people see it: a size that was just set is that of the next frame.
Rect ViewBackend::boxOf(const ViewCore& view) { return {0, 0, view.m_frame.width, view.m_frame.height}; }

// ---- Ways between views

Matrix ViewBackend::toParent(const ViewCore& view) {
  const ViewCore::Motion& motion = view.motion();
  const Rect& frame = view.m_frame;
  const Matrix place = Matrix::shifting(frame.origin() + motion.shift);
  if (!view.turned()) return place;
  const Point anchor{frame.width * motion.anchor.x, frame.height * motion.anchor.y};
  const double angle = motion.degrees * std::numbers::pi / 180, flip = motion.flipDegrees * std::numbers::pi / 180;
  const Matrix rotation{std::cos(angle), std::sin(angle), -std::sin(angle), std::cos(angle), 0, 0};
  // Read from right to left: the anchor goes to the origin, the view is scaled, then rotated, then
  // put back and placed. A flip about the upright axis only narrows the width by its cosine: 60
  // degrees halve it, 180 mirror it.
  return place * Matrix::shifting(anchor) * rotation *
         Matrix::scaling(motion.scale.x * std::cos(flip), motion.scale.y) * Matrix::shifting(Point{} - anchor);
}

// From where children lie: scrolled content.
Matrix ViewBackend::insideToParent(const ViewCore& view) {
  return toParent(view) * Matrix::shifting(view.contentShift());
}

Matrix ViewBackend::toWindow(const ViewCore& view) {
  Matrix way = toParent(view);
  // Parents multiply from the left, since their step comes later. The view's own content shift
  // isn't included: it moves what lies in the view, not the view.
  for (const ViewCore* parent = view.m_parent; parent; parent = parent->m_parent) way = insideToParent(*parent) * way;
  return way;
}

// ---- What must be painted anew

Rect ViewBackend::ownReach(const ViewCore& view) {
  Rect box = boxOf(view);
  if (!view.m_look || !view.m_look->shadow) return box;
  const Shadow& shadow = *view.m_look->shadow;
  // The shadow is the box moved by the offset and grown by the blur on each side. A box of 100 by
  // 40 with offset (0, 4) and blur 10 reaches from (-10, -6) to (110, 54).
  return box.united({shadow.offset.x - shadow.blur, shadow.offset.y - shadow.blur, box.width + 2 * shadow.blur,
                     box.height + 2 * shadow.blur});
}

// Takes what lies among the children of a view to where the view itself lies, as far as it can be seen.
Rect ViewBackend::outOf(const ViewCore& view, Rect inside) {
  if (inside.empty() || view.m_hidden || view.m_gone) return {};
  inside = inside.moved(view.contentShift());
  // Clipping comes after the content shift and before `toParent`, because the box is in the view's
  // own, unturned coordinates.
  if (view.m_clips) inside = common(inside, boxOf(view));
  return inside.empty() ? Rect{} : toParent(view).around(inside);
}

// With all that lies in it, in the coordinates of its parent.
Rect ViewBackend::wholeReach(const ViewCore& view) {
  if (view.m_hidden || view.m_gone) return {};
  const bool isStale = view.m_lookStale || view.m_belowStale;
  if (view.m_reach && !isStale) return *view.m_reach;
  Rect children;
  for (const Ref<HostView>& child : view.m_children) children = children.united(wholeReach(*child));
  const Rect reach = toParent(view).around(ownReach(view)).united(outOf(view, children));
  // With a flag still set the reach is worked out but not stored, so that the next change can't
  // find an outdated one.
  if (!isStale) view.m_reach = reach;
  return reach;
}

Rect ViewBackend::reach(const ViewCore& view) {
  Rect reach = wholeReach(view);
  for (const ViewCore* above = view.m_parent; above; above = above->m_parent) reach = outOf(*above, reach);
  return reach;
}

// A view that is stale itself gives its whole reach at once, and the flags below it are settled
// with it. Otherwise only the stale parts of its children are gathered, each clipped and moved on
// its way up.
Damage ViewBackend::takeStale(ViewCore& view) {
  if (view.m_lookStale) {
    // Must come before `wholeReach`, which stores its result only when the flags are clear.
    forgetStale(view);
    return wholeReach(view);
  }
  Damage stale;
  if (!std::exchange(view.m_belowStale, false)) return stale;
  // Something below has changed, so the kept reach of this view may be wrong, although its own
  // look is not stale.
  view.m_reach.reset();
  for (const Ref<HostView>& child : view.m_children) {
    const Damage inside = takeStale(*child);
    for (const Rect& box : inside.boxes()) stale.add(outOf(view, box));
  }
  return stale;
}

void ViewBackend::forgetStale(ViewCore& view) {
  view.m_lookStale = false;
  view.m_reach.reset();
  // Where nothing below is stale the walk ends, and the views there keep their reaches.
  if (!std::exchange(view.m_belowStale, false)) return;
  for (const Ref<HostView>& child : view.m_children) forgetStale(*child);
}

// ---- Painting. Most views neither cut, turn nor fade: they need no state of their own.

void ViewBackend::paint(const ViewCore& view, Painter& painter, const Rect& part) {
  const ViewCore::Motion& motion = view.motion();
  if (view.m_hidden || view.m_gone || motion.alpha <= 0) return;
  const Point origin = view.m_frame.origin() + motion.shift;
  if (!wholeReach(view).intersects(part)) return;
  const bool turned = view.turned();
  const Rect inside = turned ? Everything : part.moved(Point{} - origin);

  const bool saves = view.m_clips || turned || motion.alpha < 1;
  if (saves) painter.save();
  painter.shift(origin);
  if (turned) painter.turn(motion, view.m_frame.size());
  if (motion.alpha < 1) painter.alpha(motion.alpha);
  paintInside(view, painter, inside);
  if (saves) {
    painter.restore();
  } else {
    // Without a saved state the shift is undone by its opposite, so that the next sibling starts
    // from the same origin.
    painter.shift(Point{} - origin);
  }
}

void ViewBackend::paintInside(const ViewCore& view, Painter& painter, const Rect& part) {
  const Rect box = boxOf(view);
  // Children may stick out of the view, so they are painted even when its own area lies outside
  // `part`.
  const bool shows = ownReach(view).intersects(part);
  const Insets& padding = view.m_placing.padding;
  const Rect content{padding.left, padding.top, box.width - padding.across(), box.height - padding.down()};
  if (shows) {
    painter.view(view);
    paintOwn(view, painter, box);
    view.drawContent(painter, content);
    if (view.m_look && view.m_look->borderWidth > 0) {
      painter.border(box, view.m_look->corners, view.m_look->borderWidth, view.m_look->borderColor);
    }
  }
  if (!view.m_children.empty()) {
    // Set only after the view's own painting, so that its shadow isn't cut off. It still holds for
    // `drawAbove`, and ends with the `restore` in `paint`, which saves for views that clip.
    if (view.m_clips) painter.clip(box, view.look().corners);
    const Point shift = view.contentShift();
    const Rect below = (view.m_clips ? common(part, box) : part).moved(Point{} - shift);
    if (shift != Point{}) painter.shift(shift);
    for (const Ref<HostView>& child : view.m_children) paint(*child, painter, below);
    if (shift != Point{}) painter.shift(Point{} - shift);
  }
  if (shows) view.drawAbove(painter, content);
}

void ViewBackend::paintOwn(const ViewCore& view, Painter& painter, const Rect& box) {
  if (!view.m_look) return;
  const ViewCore::Look& look = *view.m_look;
  if (look.shadow) painter.shadow(box, look.corners, *look.shadow);
  // A gradient takes the place of the background colour; the two are not laid over each other.
  if (!look.gradient.colors.empty()) {
    painter.fill(box, look.corners, look.gradient);
  } else if (!look.background.isClear()) {
    painter.fill(box, look.corners, look.background);
  }
}

void ViewCore::drawContent(Painter&, Rect) const {}
void ViewCore::drawAbove(Painter&, Rect) const {}

// ---- Touch

bool ViewBackend::isAir(const HostView& view) {
  const ViewCore::Motion& motion = view.motion();
  // A scale of 0 has no inverse matrix, so the searches below ask this before they lead a point
  // back into the view.
  return view.m_hidden || view.m_gone || !view.m_touchable || motion.scale.x == 0 || motion.scale.y == 0;
}

bool ViewBackend::hearsTaps(const HostView& view) {
  const ViewCore::Handlers* handlers = view.m_handlers.get();
  return view.hearsTaps() || (handlers && (handlers->tap || handlers->longPress || handlers->touch));
}

bool ViewBackend::hears(const HostView& view) { return view.catchesTouches() || hearsTaps(view); }

bool ViewBackend::isGround(const HostView& view) {
  const ViewCore::Handlers* handlers = view.m_handlers.get();
  return view.m_swallows || (handlers && (handlers->tap || handlers->back));
}

bool ViewBackend::hearsWithin(const HostView& view) {
  const auto hearsIt = [](const Ref<HostView>& child) { return hearsWithin(*child); };
  return !isAir(view) && (hears(view) || std::ranges::any_of(view.m_children, hearsIt));
}

// What a disabled view holds can't be touched either, also where it sticks out.
HostView* ViewBackend::takerAt(HostView& view, Point inParent) {
  if (isAir(view)) return nullptr;
  const Point at = toParent(view).inverse()(inParent);
  const bool inside = boxOf(view).contains(at);
  if (!inside && view.m_clips) return nullptr;
  // A disabled view takes the touch itself, so that it reaches neither its children nor what lies
  // behind.
  if (inside && !view.m_enabled) return &view;
  const Point below = at - view.contentShift();
  // From the last child to the first, as the last is painted on top.
  for (std::size_t i = view.m_children.size(); i-- > 0;) {
    if (HostView* taker = takerAt(*view.m_children[i], below)) return view.m_enabled ? taker : &view;
  }
  return inside && (hears(view) || view.m_swallows) ? &view : nullptr;
}

HostView* ViewBackend::backTakerIn(HostView& view, const HostView* writes) {
  if (isAir(view)) return nullptr;
  for (std::size_t i = view.m_children.size(); i-- > 0;) {
    if (HostView* taker = backTakerIn(*view.m_children[i], writes)) return taker;
  }
  return &view == writes || (view.m_handlers && view.m_handlers->back) ? &view : nullptr;
}

bool ViewBackend::visitAt(HostView& view, Point inParent, const std::function<bool(HostView&)>& visit) {
  if (isAir(view)) return false;
  const Point at = toParent(view).inverse()(inParent);
  const bool inside = boxOf(view).contains(at);
  if (!inside && view.m_clips) return false;
  const Point below = at - view.contentShift();
  // `visit` may change the tree: the copy keeps the walk in order and the children alive.
  const std::vector<Ref<HostView>> children = view.m_children;
  for (std::size_t i = children.size(); i-- > 0;) {
    if (visitAt(*children[i], below, visit)) return true;
  }
  return inside && visit(view);
}

void ViewBackend::appearanceChanged(HostView& view) {
  view.appearanceChanged();
  const std::vector<Ref<HostView>> children = view.m_children;
  for (const Ref<HostView>& child : children) appearanceChanged(*child);
}

void ViewBackend::silence(HostView& view) {
  // Handlers may hold the last reference to this view, and dropping them must not destroy it
  // halfway.
  const Ref<HostView> kept(view);
  view.m_handlers.reset();
  view.m_life.reset();
  Animator::drop(view);
  view.silenced();
  const std::vector<Ref<HostView>> children = view.m_children;
  for (const Ref<HostView>& child : children) silence(*child);
}

void ViewBackend::end(HostView& view) {
  const Ref<HostView> kept(view);
  view.pageEnded();
  // The list is read anew in each round, as it shrinks with each removal. `child` keeps the view
  // alive until its own children are gone too.
  while (!view.m_children.empty()) {
    const Ref<HostView> child = view.m_children.back();
    child->removeFromParent();
    end(*child);
  }
}

}  // namespace kx
