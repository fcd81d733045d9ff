// How views find their sizes and places.
#include <algorithm>

#include "platform/views/HostView.h"
#include "platform/views/PageWindow.h"
#include "platform/views/ViewBackend.h"

namespace kx {
namespace {

// When the limits contradict each other, `least` wins: 5 between 10 and 8 gives 10.
double within(double value, double least, double most) { return std::max(least, std::min(value, most)); }

double placeOn(Align align, double start, double room, double size, double before, double after) {
  // Margins move a centred view by their full difference: size 20 in a room of 100 with 10 before
  // it lies at 40 + 10 = 50.
  if (align == Align::Center) return start + (room - size) / 2 + before - after;
  if (align == Align::End) return start + room - size - after;
  return start + before;
}

Align either(Align own, Align parents) { return own == Align::Unset ? parents : own; }

// Sums of lengths differ in their last digits.
constexpr double SumSlack = 1e-6;

// What fitted into a large room takes the same in any smaller one that still holds it.
bool alsoHolds(double room, double asked, double answer) {
  // Asked with 300 and answered 120, a room of 200 still holds; 100 is too small, and 400 might
  // let the content grow, so both are measured again.
  return room == asked || (room <= asked && room + SumSlack >= answer);
}

}  // namespace

// What a view above has measured no longer holds. A view that is stale and unmeasured was not asked since the last
// change, and so was none above it that depends on it.
void ViewCore::layoutChanged() {
  m_layoutStale = true;
  m_isMeasured = false;
  // A stale parent may have been measured since it became stale. Its answer rests on the old size
  // of this view, so it is cleared as well.
  for (ViewCore* view = m_parent; view && (view->m_isMeasured || !view->m_layoutStale); view = view->m_parent) {
    view->m_layoutStale = true;
    view->m_isMeasured = false;
  }
}

// Keeps one question and its answer, which must hold in both directions to be used again. Padding
// is taken off before the content is asked and added afterwards: with 200 offered and 10 on each
// side, the content gets 180, and if it needs 50 the answer is 70. Where the view doesn't wrap,
// the answer is the room itself.
Size ViewCore::measured(Size most) {
  if (m_isMeasured && alsoHolds(most.width, m_askedFor.width, m_answer.width) &&
      alsoHolds(most.height, m_askedFor.height, m_answer.height)) {
    return m_answer;
  }
  const Insets& padding = m_placing.padding;
  const Size content =
      measureContent({std::max(0., most.width - padding.across()), std::max(0., most.height - padding.down())});
  m_askedFor = most;
  m_answer = {m_placing.wrapsWidth() ? content.width + padding.across() : most.width,
              m_placing.wrapsHeight() ? content.height + padding.down() : most.height};
  m_isMeasured = true;
  return m_answer;
}

// A fixed frame goes before all else. A direction that matches takes the room less its margins,
// one with a length takes that, and only wrapping ones need the content measured.
Size ViewCore::sizeWithin(Size room) {
  const Placing& p = m_placing;
  if (p.placed) return p.frame.size();
  const auto known = [](Dim dim, bool matches, double offered, double margins, double least, double most) {
    // With margins wider than the room the difference is negative, and the lower limit of 0
    // catches it.
    return within(matches ? offered - margins : dim.points(), std::max(0., least), most);
  };
  const double margins[] = {p.margin.across(), p.margin.down()};
  Size size{known(p.width, p.matchesWidth(), room.width, margins[0], p.least.width, p.most.width),
            known(p.height, p.matchesHeight(), room.height, margins[1], p.least.height, p.most.height)};
  if (!p.wrapsWidth() && !p.wrapsHeight()) return size;
  const Size natural =
      measured({p.wrapsWidth() ? std::min(std::max(0., room.width - margins[0]), p.most.width) : size.width,
                p.wrapsHeight() ? std::min(std::max(0., room.height - margins[1]), p.most.height) : size.height});
  if (p.wrapsWidth()) size.width = within(natural.width, p.least.width, p.most.width);
  if (p.wrapsHeight()) size.height = within(natural.height, p.least.height, p.most.height);
  return size;
}

// What its parent has measured still holds afterwards.
Size ViewBackend::sizeIf(ViewCore& view, const ViewCore::Placing& placing, Size (ViewCore::*ask)(Size room),
                         Size room) {
  const ViewCore::Placing own = std::exchange(view.m_placing, placing);
  // The kept answer belongs to the real placing, so it is set aside while `ask` runs and put back
  // with its question afterwards. Otherwise `measured` could return it for the borrowed placing.
  const bool wasMeasured = std::exchange(view.m_isMeasured, false);
  const Size askedFor = view.m_askedFor, answer = view.m_answer;
  const Size size = (view.*ask)(room);
  view.m_placing = own;
  view.m_isMeasured = wasMeasured, view.m_askedFor = askedFor, view.m_answer = answer;
  return size;
}

Size ViewCore::naturalSize(double maxWidth) {
  const Size most{maxWidth, Unlimited};
  // A view that wraps both ways can use and keep its ordinary answer; others are asked as if they
  // wrapped.
  if (m_placing.wrapsWidth() && m_placing.wrapsHeight()) return measured(most);
  Placing wrapping = m_placing;
  wrapping.width = wrapping.height = Dim::wrap();
  wrapping.widthSet = wrapping.heightSet = true;
  wrapping.placed = false;
  return ViewBackend::sizeIf(*this, wrapping, &ViewCore::measured, most);
}

Size ViewBackend::sizeAcross(HostView& view, Size room) {
  ViewCore::Placing across = static_cast<ViewCore&>(view).m_placing;
  across.width = Dim::match();
  across.widthSet = true;
  return sizeIf(view, across, &ViewCore::sizeWithin, room);
}

Size ViewCore::sizeOf(HostView& child, Size room) { return child.sizeWithin(room); }

// Children that match this view's size don't count towards it; they are measured against what the others found.
Size ViewCore::measureContent(Size most) {
  const auto reach = [](const HostView& child, Size size) {
    const Placing& p = placingOf(child);
    return p.placed ? Size{p.frame.right(), p.frame.bottom()}
                    : Size{size.width + p.margin.across(), size.height + p.margin.down()};
  };
  // The first round finds the width from children that don't match it. The second measures the
  // matching ones at that width, for their height only: beside a label 80 wide, a matching text is
  // broken at 80 and may make the view higher. Children that match the height never count towards
  // it.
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
  // A width that doesn't depend on the content is known already, so matching children get all of
  // it.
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
  // Such a frame counts from the parent's corner; padding, margins and alignment don't touch it.
  if (p.placed) return p.frame;
  return {
      placeOn(either(p.own.x, m_placing.ofChildren.x), box.x, box.width, size.width, p.margin.left, p.margin.right),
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
  const bool resized = child.m_frame.size() != frame.size();
  if (child.m_frame != frame) {
    child.redraw();
    child.m_frame = frame;
  }
  // A view that only moved needs no new layout inside, since its children's frames count from its
  // own corner.
  if (child.m_layoutStale || resized) {
    // Cleared before the children are placed, so that a change reported meanwhile sets it again
    // and isn't lost.
    child.m_layoutStale = false;
    const Insets& padding = child.m_placing.padding;
    child.placeChildren({padding.left, padding.top, std::max(0., frame.width - padding.across()),
                         std::max(0., frame.height - padding.down())});
  }
}

void ViewCore::layoutNow() {
  if (m_window) return m_window->layout();
  ViewCore* top = this;
  while (top->m_parent) top = top->m_parent;
  // Without a window there is no given size, so the uppermost view gets unlimited room and takes
  // the size it asks for.
  const Size size = top->sizeWithin({Unlimited, Unlimited});
  place(static_cast<HostView&>(*top), {0, 0, size.width, size.height});
}

// The root fills the given size, whatever width, height or margins its own placing names.
void ViewBackend::layOut(HostView& root, Size size) { ViewCore::place(root, {0, 0, size.width, size.height}); }

}  // namespace kx
