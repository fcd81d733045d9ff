#include "platform/views/HostLinearLayout.h"

#include <algorithm>

#include "platform/views/ViewBackend.h"

namespace kx {

HostLinearLayout& HostLinearLayout::across(bool horizontal) {
  layoutChanged();
  m_across = horizontal;
  return *this;
}

HostLinearLayout& HostLinearLayout::gap(double between) {
  layoutChanged();
  m_gap = between;
  return *this;
}

HostLinearLayout::Items HostLinearLayout::items(bool withFollowers) const {
  Items items;
  items.reserve(children().size());
  for (const Ref<HostView>& child : children()) {
    const Placing& p = placingOf(*child);
    if (!child->isGone() && !p.placed && (withFollowers || !matchesBreadth(p))) items.push_back({child.get(), {}});
  }
  return items;
}

double HostLinearLayout::lengthOf(const Items& items) const {
  double sum = items.empty() ? 0 : m_gap * double(items.size() - 1);
  for (const Item& item : items) sum += length(item.size) + lengthOf(marginOf(*item.view));
  return sum;
}

// `sizeOf` takes the margins off again, so they are part of the room.
void HostLinearLayout::measure(Item& item, Size room, double most) {
  length(room) = std::max(0., most) + lengthOf(marginOf(*item.view));
  item.size = sizeOf(*item.view, room);
}

// Each child is measured within the room that those before it have left, in falling priority. What matches a length
// that follows from the others comes last.
std::vector<HostLinearLayout::Item*> HostLinearLayout::byPriority(Items& items) const {
  std::vector<Item*> order;
  order.reserve(items.size());
  for (Item& item : items) order.push_back(&item);
  const auto before = [this](const Item* a, const Item* b) {
    const Placing &first = placingOf(*a->view), &second = placingOf(*b->view);
    const bool follows = wrapsLength() && matchesLength(first), alsoFollows = wrapsLength() && matchesLength(second);
    return follows != alsoFollows ? alsoFollows : first.priority > second.priority;
  };
  if (!std::is_sorted(order.begin(), order.end(), before)) std::stable_sort(order.begin(), order.end(), before);
  return order;
}

// Weights share what is left. In a layout as long as its children they add to the lengths that these have anyway.
void HostLinearLayout::measure(Items& items, Size room, bool grows) {
  double left = length(room) - lengthOf(items), weights = 0;
  for (Item* item : byPriority(items)) {
    const Placing& p = placingOf(*item->view);
    weights += p.weight;
    if (p.weight > 0 && !wrapsLength()) continue;
    measure(*item, room, grows && matchesLength(p) ? 0 : left);
    left -= length(item->size);
  }
  if (grows || weights <= 0) return;
  for (Item& item : items) {
    const double weight = placingOf(*item.view).weight;
    if (weight <= 0) continue;
    const double share = length(item.size) + std::max(0., left) * weight / weights;
    measure(item, room, share);
    // What matches the width of a view that is wider than it needs stands in fewer lines there.
    const auto follows = [](const Ref<HostView>& child) { return placingOf(*child).matchesWidth(); };
    if (m_across && item.size.width < share && std::ranges::any_of(item.view->children(), follows)) {
      item.size = ViewBackend::sizeAcross(*item.view, {share + marginOf(*item.view).across(), room.height});
    }
    length(item.size) = share;
  }
}

// Children that match the breadth get it from the widest of the others, and only then is their length known.
Size HostLinearLayout::measureContent(Size most) {
  if (wrapsBreadth()) {
    Items others = items(false);
    measure(others, most, wrapsLength());
    double widest = 0;
    for (Item& item : others) widest = std::max(widest, breadth(item.size) + breadthOf(marginOf(*item.view)));
    breadth(most) = widest;
  }
  Items all = items(true);
  measure(all, most, wrapsLength());
  length(most) = lengthOf(all);
  return most;
}

void HostLinearLayout::placeChildren(Rect box) {
  Items all = items(true);
  measure(all, box.size(), false);
  const Align run = m_across ? placing().ofChildren.x : placing().ofChildren.y;
  const double free = (m_across ? box.width : box.height) - lengthOf(all);
  double at = (m_across ? box.x : box.y) + (run == Align::Center ? free / 2 : run == Align::End ? free : 0);
  for (const Item& item : all) {
    const Insets& margin = marginOf(*item.view);
    Rect frame = placeIn(box, *item.view, item.size);
    (m_across ? frame.x : frame.y) = at + (m_across ? margin.left : margin.top);
    at += length(item.size) + lengthOf(margin) + m_gap;
    place(*item.view, frame);
  }
  for (const Ref<HostView>& child : children()) {
    if (!child->isGone() && placingOf(*child).placed) place(*child, child->frame());
  }
}

}  // namespace kx
