#include "platform/views/HostLinearLayout.h"

#include <algorithm>
#include <numeric>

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

// Sizes are found in falling priority, each child within the room that those before it have left; what has a weight
// shares the rest. Lengths run along the axis. `wraps`: the layout is as long as its children.
std::vector<HostLinearLayout::Item> HostLinearLayout::measureItems(Size room, bool wraps) {
  std::vector<Item> items;
  for (const Ref<HostView>& child : children()) {
    if (!child->isGone() && !placingOf(*child).placed) items.push_back({child.get(), {}});
  }
  double left = along(room) - m_gap * std::max(0, int(items.size()) - 1);
  double weights = 0;
  for (const Item& item : items) {
    const Placing& p = placingOf(*item.view);
    left -= m_across ? p.margin.across() : p.margin.down();
    weights += p.weight;
  }

  std::vector<Item*> order;
  for (Item& item : items) order.push_back(&item);
  std::stable_sort(order.begin(), order.end(), [](const Item* a, const Item* b) {
    return placingOf(*a->view).priority > placingOf(*b->view).priority;
  });
  const bool shares = weights > 0 && !wraps;
  for (Item* item : order) {
    const Placing& p = placingOf(*item->view);
    if (shares && p.weight > 0) continue;
    const bool follows = wraps && (m_across ? p.matchesWidth() : p.matchesHeight());  // gets its length from the result
    item->size = sizeOf(*item->view, offered(room, follows ? 0 : std::max(0., left), p));
    left -= along(item->size);
  }
  for (Item* item : order) {
    const Placing& p = placingOf(*item->view);
    if (!shares || p.weight <= 0) continue;
    const double share = std::max(0., left) * p.weight / weights;
    item->size = sizeOf(*item->view, offered(room, share, p));
    (m_across ? item->size.width : item->size.height) = share;
  }
  return items;
}

// `sizeOf` takes the margins off again, so they are part of the room.
Size HostLinearLayout::offered(Size room, double length, const Placing& p) const {
  return m_across ? Size{length + p.margin.across(), room.height} : Size{room.width, length + p.margin.down()};
}

Size HostLinearLayout::measureContent(Size most) {
  const Placing& own = placingOf(*this);
  double length = 0, breadth = 0;
  const auto breadthOf = [this](const Item& item) {
    const Insets& margin = marginOf(*item.view);
    return m_across ? item.size.height + margin.down() : item.size.width + margin.across();
  };
  const auto follows = [this](const Item& item) {
    const Placing& p = placingOf(*item.view);
    return m_across ? p.matchesHeight() : p.matchesWidth();
  };
  const bool wraps = m_across ? own.wrapsWidth() : own.wrapsHeight();
  std::vector<Item> items = measureItems(most, wraps);
  for (const Item& item : items) {
    if (!follows(item)) breadth = std::max(breadth, breadthOf(item));
  }
  // Rows as wide as the widest may need more lines, once that width is known.
  if (!m_across && own.wrapsWidth() && std::any_of(items.begin(), items.end(), follows)) {
    items = measureItems({breadth, most.height}, wraps);
  }
  for (const Item& item : items) {
    const Insets& margin = marginOf(*item.view);
    length += along(item.size) + (m_across ? margin.across() : margin.down());
  }
  length += m_gap * std::max(0, int(items.size()) - 1);
  Size found = m_across ? Size{length, breadth} : Size{breadth, length};
  if (!own.wrapsWidth()) found.width = most.width;
  if (!own.wrapsHeight()) found.height = most.height;
  return found;
}

void HostLinearLayout::placeChildren(Rect box) {
  const std::vector<Item> items = measureItems(box.size(), false);
  double length = m_gap * std::max(0, int(items.size()) - 1);
  for (const Item& item : items) {
    const Insets& margin = marginOf(*item.view);
    length += along(item.size) + (m_across ? margin.across() : margin.down());
  }
  const Align run = m_across ? placingOf(*this).ofChildren.x : placingOf(*this).ofChildren.y;
  const double free = along(box.size()) - length;
  double at = (m_across ? box.x : box.y) + (run == Align::Center ? free / 2 : run == Align::End ? free : 0);
  for (const Item& item : items) {
    const Insets& margin = marginOf(*item.view);
    Rect frame = placeIn(box, *item.view, item.size);
    (m_across ? frame.x : frame.y) = at + (m_across ? margin.left : margin.top);
    at += along(item.size) + (m_across ? margin.across() : margin.down()) + m_gap;
    place(*item.view, frame);
  }
  for (const Ref<HostView>& child : children()) {
    if (!child->isGone() && placingOf(*child).placed) place(*child, child->frame());
  }
}

}  // namespace kx
