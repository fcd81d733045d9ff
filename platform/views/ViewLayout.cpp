// How views find their sizes and places.
#include <algorithm>

#include "platform/views/HostView.h"
#include "platform/views/PageWindow.h"
#include "platform/views/ViewBackend.h"

namespace kx {
namespace {

double within(double value, double least, double most) { return std::max(least, std::min(value, most)); }

double placeOn(Align align, double start, double room, double size, double before, double after) {
  if (align == Align::Center) return start + (room - size) / 2 + before - after;
  if (align == Align::End) return start + room - size - after;
  return start + before;
}

Align either(Align own, Align parents) { return own == Align::Unset ? parents : own; }

}  // namespace

// What a view above has measured no longer holds. A view that is stale and unmeasured was not asked since the last
// change, and so was none above it that depends on it.
void ViewCore::layoutChanged() {
  m_layoutStale = true;
  m_isMeasured = false;
  for (ViewCore* view = m_parent; view && (view->m_isMeasured || !view->m_layoutStale); view = view->m_parent) {
    view->m_layoutStale = true;
    view->m_isMeasured = false;
  }
}

Size ViewCore::measured(Size most) {
  if (m_isMeasured && m_askedFor == most) return m_answer;
  const Insets& padding = m_placing.padding;
  const Size content = measureContent({std::max(0., most.width - padding.across()), std::max(0., most.height - padding.down())});
  m_askedFor = most;
  m_answer = {content.width + padding.across(), content.height + padding.down()};
  m_isMeasured = true;
  return m_answer;
}

Size ViewCore::sizeWithin(Size room) {
  const Placing& p = m_placing;
  if (p.placed) return p.frame.size();
  const auto known = [](Dim dim, bool matches, double offered, double margins, double least, double most) {
    return within(matches ? offered - margins : dim.points(), std::max(0., least), most);
  };
  const double margins[] = {p.margin.across(), p.margin.down()};
  Size size{known(p.width, p.matchesWidth(), room.width, margins[0], p.least.width, p.most.width),
            known(p.height, p.matchesHeight(), room.height, margins[1], p.least.height, p.most.height)};
  if (!p.wrapsWidth() && !p.wrapsHeight()) return size;
  const Size natural = measured({p.wrapsWidth() ? std::min(std::max(0., room.width - margins[0]), p.most.width) : size.width,
                                 p.wrapsHeight() ? std::min(std::max(0., room.height - margins[1]), p.most.height) : size.height});
  if (p.wrapsWidth()) size.width = within(natural.width, p.least.width, p.most.width);
  if (p.wrapsHeight()) size.height = within(natural.height, p.least.height, p.most.height);
  return size;
}

Size ViewCore::naturalSize(double maxWidth) { return measured({maxWidth, Unlimited}); }

Size ViewCore::sizeOf(HostView& child, Size room) { return child.sizeWithin(room); }

// Children that match this view's size don't count towards it; they are measured against what the others found.
Size ViewCore::measureContent(Size most) {
  const auto reach = [](const HostView& child, Size size) {
    const Placing& p = placingOf(child);
    return p.placed ? Size{p.frame.right(), p.frame.bottom()}
                    : Size{size.width + p.margin.across(), size.height + p.margin.down()};
  };
  Size found;
  bool someMatch = false;
  for (const Ref<HostView>& child : m_children) {
    if (child->m_gone) continue;
    const Placing& p = child->m_placing;
    if (!p.placed && p.matchesWidth()) {
      someMatch = true;
      continue;
    }
    const Size taken = reach(*child, child->sizeWithin(most));
    found.width = std::max(found.width, taken.width);
    if (p.placed || !p.matchesHeight()) found.height = std::max(found.height, taken.height);
  }
  if (!m_placing.wrapsWidth()) found.width = most.width;
  for (std::size_t i = 0; someMatch && i < m_children.size(); ++i) {
    HostView& child = *m_children[i];
    const Placing& p = child.m_placing;
    if (child.m_gone || p.placed || !p.matchesWidth() || p.matchesHeight()) continue;
    found.height = std::max(found.height, reach(child, child.sizeWithin({found.width, most.height})).height);
  }
  return found;
}

Rect ViewCore::placeIn(const Rect& box, const HostView& child, Size size) const {
  const Placing& p = child.m_placing;
  if (p.placed) return p.frame;
  return {placeOn(either(p.own.x, m_placing.ofChildren.x), box.x, box.width, size.width, p.margin.left, p.margin.right),
          placeOn(either(p.own.y, m_placing.ofChildren.y), box.y, box.height, size.height, p.margin.top, p.margin.bottom),
          size.width, size.height};
}

void ViewCore::placeChildren(Rect box) {
  for (std::size_t i = 0; i < m_children.size(); ++i) {
    HostView& child = *m_children[i];
    if (!child.m_gone) place(child, placeIn(box, child, child.sizeWithin(box.size())));
  }
}

void ViewCore::place(HostView& child, Rect frame) {
  const bool moved = child.m_frame != frame;
  const bool resized = child.m_frame.size() != frame.size();
  if (moved) {
    child.redraw();  // where it was
    child.m_frame = frame;
  }
  if (child.m_layoutStale || resized) {
    child.m_layoutStale = false;
    const Insets& padding = child.m_placing.padding;
    child.placeChildren({padding.left, padding.top, std::max(0., frame.width - padding.across()),
                         std::max(0., frame.height - padding.down())});
  }
  if (moved) child.redraw();
}

void ViewCore::layoutNow() {
  HostView& self = static_cast<HostView&>(*this);
  if (m_window) return m_window->layout();
  place(self, placeIn({}, self, sizeWithin({Unlimited, Unlimited})));
}

void ViewBackend::layOut(HostView& root, Size size) { ViewCore::place(root, {0, 0, size.width, size.height}); }

}  // namespace kx
