// Pull to refresh and load more.
#include <algorithm>

#include "platform/views/ListState.h"

namespace kx {

void ListCore::hearRows(Event event, const LifeSign& owner, std::function<void(int)> handler) {
  m_list->heard[event].add(owner, std::move(handler));
  enable(event, true);
}

void ListCore::enable(Event event, bool enabled) {
  m_list->enabled[event] = enabled;
  arrangeSoon();
}

// ---- Refresh

// While it refreshes the ring has a row of its own before the first one.
double ListCore::firstOffset() const {
  return HostScrollView::firstOffset() - (m_list->refreshing ? ListEnd::Length : 0);
}

bool ListCore::canGo(double way) const { return HostScrollView::canGo(way) || (way < 0 && m_list->enabled[Refreshes]); }

void ListCore::released() {
  if (m_list->enabled[Refreshes] && offset() <= HostScrollView::firstOffset() - ListEnd::Length) startRefreshing();
}

void ListCore::startRefreshing() {
  if (m_list->refreshing) return;
  const Ref<HostView> kept(*this);
  const bool showsStart = isAtStart();
  m_list->refreshing = true;
  m_list->rowsAtLoad = -1;
  if (showsStart && !isScrolling()) scrollToStart(true);
  m_list->heard[Refreshes].tell(0);
}

void ListCore::stopRefreshing() {
  if (!m_list->refreshing) return;
  m_list->refreshing = false;
  if (offset() < firstOffset() && !isDragged()) scrollToStart(true);
  arrangeSoon();
}

bool ListCore::isRefreshing() const { return m_list->refreshing; }

// ---- Load more

void ListCore::setLoadAhead(double points) {
  m_list->loadAhead = points;
  arrangeSoon();
}

void ListCore::State::setLoad(Load now) {
  load = now;
  list.arrangeSoon();
}

void ListCore::stopLoading() {
  if (isLoading()) m_list->setLoad(State::Idle);
}

void ListCore::resetLoadMore() {
  m_list->rowsAtLoad = -1;
  m_list->setLoad(State::Idle);
}

void ListCore::noMoreData() { m_list->setLoad(State::NoMore); }
void ListCore::loadError() { m_list->setLoad(State::Failed); }
bool ListCore::isLoading() const { return m_list->load == State::Loading; }

// A call that brought nothing is not repeated by itself, or a page would ask its server without end.
void ListCore::State::loadIfNear() {
  if (load != Idle || refreshing || footerLength() == 0 || window() <= 0) return;
  if (sections.rows() == rowsAtLoad && (list.offset() == offsetAtLoad || !list.isMovedByHand())) return;
  if (lead() + places->length() - list.offset() - window() < loadAhead) loadMore();
}

void ListCore::State::loadMore() {
  const Ref<HostView> kept(list);
  rowsAtLoad = sections.rows();
  offsetAtLoad = list.offset();
  setLoad(Loading);
  heard[LoadsMore].tell(0);
}

// ---- What is seen of both. A ring turns only where somebody sees it.

void ListCore::State::showEnds() {
  const double start = list.HostScrollView::firstOffset(), pulled = start - list.offset();
  const bool refreshes = pulled > 0 && (refreshing || enabled[Refreshes]);
  if (refreshes && !refreshRow) list.insert(refreshRow = makeRef<ListEnd>(), 0);
  if (refreshRow) {
    refreshRow->hidden(!refreshes);
    refreshing&& refreshes ? refreshRow->turn() : refreshRow->show(std::clamp(pulled / ListEnd::Length, 0., 1.));
    placeEnd(*refreshRow, start - ListEnd::Length);
  }

  const double end = lead() + places->length();
  const bool hasFooter = footerLength() > 0 && end < list.offset() + window();
  if (hasFooter && !footer) {
    list.insert(footer = makeRef<ListEnd>(), 0);
    footer->onTap([this] {
      if (load == Failed) loadMore();
    });
  }
  if (!footer) return;
  footer->hidden(!hasFooter);
  switch (load) {
    case Idle: footer->show(0); break;
    case Loading: hasFooter ? footer->turn() : footer->show(0); break;
    case NoMore: footer->say("没有更多了"); break;
    case Failed: footer->say("加载失败，点击重试"); break;
  }
  placeEnd(*footer, end);
}

void ListCore::State::placeEnd(ListEnd& end, double start) {
  const Size whole = list.size();
  place(end, list.m_scroll.across ? Rect{start, 0, ListEnd::Length, whole.height}
                                  : Rect{0, start, whole.width, ListEnd::Length});
}

}  // namespace kx
