/*
 * Keeps a tree of views consistent and turns changes into stale marks that a window can act on.
 * Parents hold their children by reference, while children point back with a plain pointer, so
 * each insertion or removal must update both sides. Reaching or leaving a window spreads down the
 * tree through `attach`; the need to repaint spreads up through `redraw`. Looks, motions and
 * handlers are allocated on first change, and until then the const readers of looks and motions
 * return shared defaults.
 */
#include "platform/views/HostView.h"

#include <algorithm>
#include <cassert>

#include "platform/views/Animator.h"
#include "platform/views/PageWindow.h"
#include "platform/views/ViewBackend.h"

namespace kx {

ViewCore::ViewCore() = default;

ViewCore::~ViewCore() {
  m_life.reset();
  // Children that are also referenced elsewhere outlive this view, and would otherwise keep a
  // dangling parent pointer.
  for (const Ref<HostView>& child : m_children) child->m_parent = nullptr;
}

ViewCore::operator LifeSign() const {
  if (!m_life) m_life = std::make_unique<Lifetime>();
  return *m_life;
}

// ---- The tree

void ViewCore::insert(Ref<HostView> child, int position) {
  if (!child) return;
  child->removeFromParent();
  // Counted after the removal, because the child may come from this same row: of three children,
  // one moved to position 3 is clamped to 2.
  const int top = topPosition();
  insertAt(std::move(child), position < 0 ? top : std::min(position, top));
}

void ViewCore::insertAt(Ref<HostView> child, int position) {
  const Ref<HostView> kept = child;  // it may be taken out again while it hears of its new window
  HostView& view = *kept;
  assert(!isInside(view) && "a view can't lie in itself");
  m_children.insert(m_children.begin() + position, std::move(child));
  view.m_parent = static_cast<HostView*>(this);
  layoutChanged();
  if (m_window) view.attach(m_window);
  view.redraw();
}

void ViewCore::removeFromParent() {
  if (!m_parent) return;
  // Must come first: once the parent is cleared, the walk that marks the ancestors has nowhere to
  // go.
  redraw();
  ViewCore& parent = *std::exchange(m_parent, nullptr);
  // The row may hold the last reference, and `attach` below still needs the view.
  const Ref<HostView> self(static_cast<HostView&>(*this));
  auto& row = parent.m_children;
  // The base of a reverse iterator lies one element further on, hence `next`: for B in {A, B, C},
  // the base is C, and after `next` it is B.
  row.erase(std::next(std::find(row.rbegin(), row.rend(), self)).base());  // the last one leaves first, as a rule
  parent.layoutChanged();
  if (m_window) attach(nullptr);
}

void ViewCore::removeAll() {
  while (const int count = topPosition()) m_children[std::size_t(count) - 1]->removeFromParent();
}

void ViewCore::bringToFront() {
  if (!m_parent) return;
  auto& row = m_parent->m_children;
  const auto self = std::find(row.begin(), row.end(), Ref<HostView>(static_cast<HostView&>(*this)));
  const auto top = row.begin() + m_parent->topPosition();
  // Also leaves alone a view above the top position, for which the range to rotate would be
  // invalid.
  if (self + 1 >= top) return;
  std::rotate(self, self + 1, top);
  m_parent->layoutChanged();
  redraw();
}

void ViewCore::sendToBack() {
  if (!m_parent) return;
  auto& row = m_parent->m_children;
  const auto self = std::find(row.begin(), row.end(), Ref<HostView>(static_cast<HostView&>(*this)));
  if (self == row.begin()) return;
  // The others keep their order: C in {A, B, C} gives {C, A, B}.
  std::rotate(row.begin(), self, self + 1);
  m_parent->layoutChanged();
  redraw();
}

PageWindow* ViewCore::window() const { return m_window; }

// A view counts as inside itself, so the assertion in `insertAt` also catches a view added to
// itself.
bool ViewCore::isInside(const HostView& ancestor) const {
  for (const ViewCore* view = this; view; view = view->m_parent) {
    if (view == &ancestor) return true;
  }
  return false;
}

// A view may take its children out, or add some, while it hears of its new window.
void ViewCore::attach(PageWindow* window) {
  if (m_window == window) return;
  const Ref<HostView> self(static_cast<HostView&>(*this));
  PageWindow* before = std::exchange(m_window, window);
  // A mark left from the former window would make `redraw` return early, and the new window would
  // never hear of the view.
  m_lookStale = m_belowStale = false;
  m_reach.reset();
  if (!window) {
    before->left(*self);
    detached();
  }
  // A copy, since the callbacks may change the row during the loop; the parent check then skips
  // children that have been taken out.
  const std::vector<Ref<HostView>> children = m_children;
  for (const Ref<HostView>& child : children) {
    if (child->m_parent == this) child->attach(window);
  }
  if (window) attached();
}

// ---- What is known of the last layout

Rect ViewCore::frame() const {
  if (m_placing.placed) return m_placing.frame;
  Rect frame = m_frame;
  // A fixed width of 40 set over a last layout of 100 reads back as 40 at once, while the position
  // stays that of the last layout.
  if (m_placing.width.isFixed() && m_layoutStale) frame.width = m_placing.width.points();
  if (m_placing.height.isFixed() && m_layoutStale) frame.height = m_placing.height.points();
  return frame;
}

Point ViewCore::toWindow(Point inside) const { return ViewBackend::toWindow(*this)(inside); }
Point ViewCore::fromWindow(Point inWindow) const { return ViewBackend::toWindow(*this).inverse()(inWindow); }
Rect ViewCore::frameInWindow() const {
  return ViewBackend::toWindow(*this).around({0, 0, frame().width, frame().height});
}

const ViewCore::Motion& ViewCore::motion() const {
  static const Motion still;
  return m_motion ? *m_motion : still;
}

// ---- What setters write to

ViewCore::Placing& ViewCore::changePlacing() {
  layoutChanged();
  return m_placing;
}

const ViewCore::Placing& ViewCore::placingOf(const HostView& view) { return view.m_placing; }

const ViewCore::Look& ViewCore::look() const {
  static const Look plain;
  return m_look ? *m_look : plain;
}

ViewCore::Look& ViewCore::changeLook() {
  if (!m_look) m_look = std::make_unique<Look>();
  redraw();
  return *m_look;
}

ViewCore::Handlers& ViewCore::handlers() {
  if (!m_handlers) m_handlers = std::make_unique<Handlers>();
  return *m_handlers;
}

ViewCore::Motion& ViewCore::moving() {
  if (!m_motion) m_motion = std::make_unique<Motion>();
  redraw();
  return *m_motion;
}

void ViewCore::hide(bool hidden) {
  if (m_hidden == hidden) return;
  redraw();
  m_hidden = hidden;
  redraw();
}

void ViewCore::leave(bool gone) {
  if (m_gone == gone) return;
  redraw();
  m_gone = gone;
  layoutChanged();
  redraw();
}

// The window learns where the view is now; where it will be it finds out when it paints.
void ViewCore::redraw() {
  if (!m_window || m_lookStale) return;
  m_lookStale = true;
  // Stops at the first marked ancestor, because the walk that marked it went on to the root.
  for (ViewCore* view = m_parent; view && !view->m_belowStale; view = view->m_parent) view->m_belowStale = true;
  m_window->damaged(*this);
}

// Shift and alpha don't count. The comparison is exact, so a full 360 degrees still counts as
// turned.
bool ViewCore::turned() const {
  return m_motion && (m_motion->scale != Point{1, 1} || m_motion->degrees != 0 || m_motion->flipDegrees != 0);
}

bool ViewCore::isHeld() const { return m_window && m_window->isHeld(static_cast<const HostView&>(*this)); }

void ViewCore::arrangeSoon() {
  if (m_window) m_window->arrangeLater(static_cast<HostView&>(*this));
}

void silence(HostView& view) {
  // Leaving the parent may drop the last other reference, and the handlers are dropped only after
  // that.
  const Ref<HostView> kept(view);
  view.removeFromParent();
  ViewBackend::silence(view);
}

}  // namespace kx
