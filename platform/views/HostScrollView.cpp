/*
 * Scrolls content by a single offset along one axis. Code, glides and the way back from beyond an
 * end change it through `moveTo`, which stores the offset unclamped and asks for `arrange`. There
 * a pending jump or the clamp is applied with the lengths that `placeChildren` has found, and
 * listeners are told. Animated ways run in `frame`, which takes steps from `m_drag` until that
 * rests.
 */
#include "platform/views/HostScrollView.h"

#include <algorithm>
#include <cmath>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/Animator.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"
#include "platform/views/Painter.h"
#include "platform/views/SharedScroll.h"

namespace kx {

ScrollCore::ScrollCore() { clip(); }
ScrollCore::~ScrollCore() = default;

// What was at its start stays there when the start moves.
void ScrollCore::setOptions(const Options& options) {
  // Asked before the options change, as the start depends on the inset: at 0, a top inset that
  // becomes 40 takes the offset to -40.
  const bool wasAtStart = isAtStart();
  m_scroll = options;
  if (wasAtStart) moveTo(firstOffset());
  layoutChanged();
}

// ---- Its content

double ScrollCore::firstOffset() const { return -before(m_scroll.inset); }

double ScrollCore::lastOffset() const {
  // Content of 100 in a window of 400 would give -300, so the start is the end too. This also
  // keeps the bounds in the order that std::clamp needs.
  return std::max(firstOffset(), contentLength() + after(m_scroll.inset) - along(size()));
}

double ScrollCore::clamped(double offset) const { return std::clamp(offset, firstOffset(), lastOffset()); }

// How far the children reach that do not follow this view's own size.
Size ScrollCore::reach(Size room) const {
  Size reach;
  for (const Ref<HostView>& child : children()) {
    if (child->isGone()) continue;
    const Placing& p = placingOf(*child);
    const Size size = sizeOf(*child, room);
    // What matches the window counts as 0, or it would reach as far as the unlimited room.
    // Children lie over one another, so the farthest edge counts, not the sum.
    const double right = p.placed ? p.frame.right() : p.matchesWidth() ? 0 : size.width + p.margin.across();
    const double bottom = p.placed ? p.frame.bottom() : p.matchesHeight() ? 0 : size.height + p.margin.down();
    reach = {std::max(reach.width, right), std::max(reach.height, bottom)};
  }
  return reach;
}

Size ScrollCore::measureContent(Size most) {
  const Size found = reach(m_scroll.across ? Size{Unlimited, most.height} : Size{most.width, Unlimited});
  return {std::min(found.width, most.width), std::min(found.height, most.height)};
}

void ScrollCore::placeChildren(Rect box) {
  double& length = m_scroll.across ? box.width : box.height;
  // `length` refers into `box`, so the box is unlimited along the axis from here on, and `window`
  // keeps its real length.
  const double window = std::exchange(length, Unlimited);
  const double content = along(reach(box.size()));
  m_length = content + before(placing().padding) + after(placing().padding);
  length = std::max(window, content);
  HostView::placeChildren(box);
  arrangeSoon();
}

Point ScrollCore::contentShift() const { return m_scroll.across ? Point{-m_offset, 0} : Point{0, -m_offset}; }

// Listeners hear once of what a turn or a frame has moved, when all views have their places.
void ScrollCore::arrange() {
  const Ref<HostView> kept(*this);
  // While it is dragged or animated it may stand beyond an end. At rest it is brought back: 600
  // becomes 300 when content of 1000 shrinks to 700 in a window of 400.
  if (!jump() && !isScrolling()) moveTo(clamped(m_offset));
  m_jumps = false;
  tellMoved();
  if (std::exchange(m_rested, false)) tell(Rested);
}

void ScrollCore::drawAbove(Painter& painter, Rect) const {
  const double window = along(size()), all = lastOffset() - firstOffset() + window;
  if (!m_scroll.indicator || !(m_showsBar || isScrolling()) || all <= window + 1) return;
  constexpr double Thickness = 3, Distance = 3, Shortest = 32;
  const Color color = Color::pair(black(0.3), white(0.4));
  // For 1000 points in a window of 400 this is 160 - 6 = 154. Halfway the bar then begins at 3 +
  // 0.5 * 240 = 123.
  const double length = std::max(Shortest, window * window / all) - 2 * Distance;
  const double way = std::clamp((m_offset - firstOffset()) / (all - window), 0., 1.);
  const double at = Distance + way * (window - length - 2 * Distance);
  const Rect bar = m_scroll.across ? Rect{at, size().height - Distance - Thickness, length, Thickness}
                                   : Rect{size().width - Distance - Thickness, at, Thickness, length};
  painter.fill(bar, {Thickness / 2}, color);
}

// ---- Listeners

void ScrollCore::hear(Report report, const LifeSign& owner, std::function<void(double)> handler) {
  m_heard[report].add(owner, std::move(handler));
}

void ScrollCore::silenced() {
  for (auto& listeners : m_heard) listeners.clear();
}

void ScrollCore::tell(Report report) {
  const Ref<HostView> kept(*this);
  tellMoved();
  m_heard[report].tell(m_offset);
}

void ScrollCore::tellMoved() {
  if (std::exchange(m_told, m_offset) != m_offset) m_heard[Moved].tell(m_offset);
}

// ---- Moved by code

void ScrollCore::moveTo(double offset) {
  if (m_offset == offset) return;
  m_offset = offset;
  redraw();
  arrangeSoon();
}

void ScrollCore::shiftPlace(double by) {
  // The target moves along, so that an animated `scrollTo` still ends at the same content.
  m_target += by;
  moveTo(m_offset + by);
}

void ScrollCore::scrollTo(double offset, bool animated) {
  m_target = offset;
  go([this] { return m_target; }, animated);
}

void ScrollCore::go(std::function<double()> goal, bool animated) {
  m_goal = std::move(goal);
  m_jumps = !animated || !window();
  if (!m_jumps) {
    m_drag.travel();
    return goOn();
  }
  stopScrolling();
  jump();
  // Needed even if the offset stayed: the layout may still change the ends in this turn, and
  // `arrange` jumps to the goal again before it clears `m_jumps`.
  arrangeSoon();
}

bool ScrollCore::jump() {
  if (m_jumps) moveTo(clamped(m_goal()));
  return m_jumps;
}

void ScrollCore::stopScrolling() {
  if (isScrolling() && !isDragged()) rest();
}

// ---- Moved by itself

double ScrollCore::now() const { return window()->page().now(); }

void ScrollCore::goOn() {
  m_frames.restart();
  m_lastFrame = now();
  m_showsBar = true;
  window()->page().host().animator.eachFrame(m_frames, [this](double now) {
    frame(now);
    return 0.;
  });
}

void ScrollCore::rest() {
  m_drag.rest();
  m_frames.restart();
  m_rested = true;
  arrangeSoon();
  // Without a window there is no page to time the bar, so it goes at once instead of after its
  // half second.
  if (!std::exchange(m_showsBar, false) || !window()) return;
  constexpr double BarStays = 0.5;
  m_showsBar = true;
  m_bar.restart();
  window()->page().after(BarStays, m_bar, [this] {
    m_showsBar = false;
    redraw();
  });
}

void ScrollCore::detached() {
  if (isScrolling()) rest();
}

void ScrollCore::frame(double now) {
  const double seconds = now - std::exchange(m_lastFrame, now);
  if (m_drag.phase() == ScrollDrag::Gliding) {
    // Way left over means that the glide has run into an end.
    if (moveWithin(m_drag.step(seconds, 0)) != 0) m_scroll.bounces ? m_drag.comeBack() : m_drag.rest();
  } else {
    if (m_drag.phase() == ScrollDrag::Returning)
      window()->page().host().lastTap.scrolled(*this);  // a finger has pulled it
    // Clamped anew in each frame, as the ends may move. On the way back the goal is the end that
    // was passed: 0 when it stands at -86.
    const double goal = clamped(m_drag.phase() == ScrollDrag::Travelling ? m_goal() : m_offset);
    moveTo(m_offset + m_drag.step(seconds, goal - m_offset));
  }
  if (!isScrolling()) rest();
}

// Moves between the ends, and the header above with it. Gives the way that neither of them could go.
double ScrollCore::moveWithin(double way) {
  window()->page().host().lastTap.scrolled(*this);
  SharedScroll* const header = this->header();
  // Towards the end the header goes first; towards the start it gets only what the content has
  // left over.
  if (header && way > 0) way -= header->share(way);
  const double offset = m_offset;
  // The bounds include the present offset, so beyond an end it can come back but go no further:
  // from -86, a way of 30 leads to -56 and one of -30 nowhere.
  moveTo(std::clamp(offset + way, std::min(offset, firstOffset()), std::max(offset, lastOffset())));
  way -= m_offset - offset;
  if (header && way < 0) way -= header->share(way);
  // `frame` compares with 0, so a rounding error must not look like an end.
  return std::abs(way) < 1e-6 ? 0 : way;
}

SharedScroll* ScrollCore::header() const {
  for (HostView* view = m_scroll.across ? nullptr : parent(); view; view = view->parent()) {
    if (auto* header = dynamic_cast<SharedScroll*>(view)) return header;
  }
  return nullptr;
}

}  // namespace kx
