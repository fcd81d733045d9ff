// Pull to refresh and load more.
#include <algorithm>

#include "platform/views/ListState.h"

namespace kx {

// Also enables the event, so hearing refreshes is enough to let the list be pulled.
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
  // Lower by the ring's length, so the list can rest with the ring in view.
  return HostScrollView::firstOffset() - (m_list->refreshing ? ListEnd::Length : 0);
}

// Also where nothing moves: a touch asks for rows that didn't come by themselves.
bool ListCore::canGo(double way) const {
  if (HostScrollView::canGo(way)) return true;
  return way < 0 ? m_list->enabled[Refreshes] : m_list->next() && m_list->next()->waitsForTouch();
}

void ListCore::released() {
  // Measured from the plain start, as the list's own firstOffset moves while it refreshes.
  if (m_list->enabled[Refreshes] && offset() <= HostScrollView::firstOffset() - ListEnd::Length) startRefreshing();
}

void ListCore::startRefreshing() {
  if (m_list->refreshing) return;
  // Holds the list until the method returns, even if a handler drops the last other reference.
  const Ref<HostView> kept(*this);
  // Asked before `refreshing` changes, because that moves firstOffset.
  const bool showsStart = isAtStart();
  m_list->refreshing = true;
  if (showsStart && !isScrolling()) scrollToStart(true);
  m_list->heard[Refreshes].tell(0);
}

void ListCore::stopRefreshing() {
  if (!m_list->refreshing) return;
  m_list->refreshing = false;
  // `refreshing` is already false here, so this finds a list that still rests on the ring's row. A
  // finger that drags it is left alone.
  if (offset() < firstOffset() && !isDragged()) scrollToStart(true);
  arrangeSoon();
}

bool ListCore::isRefreshing() const { return m_list->refreshing; }

// ---- More rows

void ListCore::follow(MoreRows& more) {
  State& l = *m_list;
  // Following the same rows again changes nothing.
  if (follows(more)) return;
  l.following.restart();
  l.more = {&more, more.life()};
  more.onChange(l.following, [this] { arrangeSoon(); });
  arrangeSoon();
}

bool ListCore::follows(const MoreRows& more) const { return m_list->next() == &more; }

void ListCore::sayEnd(bool says) {
  m_list->saysEnd = says;
  arrangeSoon();
}

void ListCore::setLoadAhead(double points) {
  m_list->loadAhead = points;
  arrangeSoon();
}

void ListCore::grabbed() {
  if (MoreRows* const next = m_list->next()) next->touched();
}

void ListCore::State::loadIfNear() {
  MoreRows* const more = next();
  if (!more || refreshing || window() <= 0) return;
  // What is left below the window: with 2000 of rows, no lead, an offset of 1200 and a window of
  // 600 it is 200, near enough for a loadAhead of 300.
  if (lead() + places->length() - list.offset() - window() < loadAhead) more->reached(sections.rows());
}

// ---- What is seen of both. A ring turns only where somebody sees it.

void ListCore::State::showEnds() {
  const double start = list.HostScrollView::firstOffset(), pulled = start - list.offset();
  const bool refreshes = pulled > 0 && (refreshing || enabled[Refreshes]);
  // Made at the first pull, later only hidden and shown.
  if (refreshes && !refreshRow) list.insert(refreshRow = makeRef<ListEnd>(), 0);
  if (refreshRow) {
    refreshRow->hidden(!refreshes);
    if (refreshing && refreshes) {
      refreshRow->turn();
    } else {
      // Half the ring's length pulled shows it at 0.5.
      refreshRow->show(std::clamp(pulled / ListEnd::Length, 0., 1.));
    }
    placeEnd(*refreshRow, start - ListEnd::Length);
  }

  const double end = lead() + places->length();
  const bool hasFooter = footerLength() > 0 && end < list.offset() + window();
  if (hasFooter && !footer) {
    list.insert(footer = makeRef<ListEnd>(), 0);
    footer->onTap([this] {
      // Asks for the rows at the tap, as the list may follow others by then.
      if (MoreRows* const lost = next(); lost && lost->isLost()) lost->load();
    });
  }
  if (!footer) return;
  footer->hidden(!hasFooter);
  const MoreRows* const more = next();
  if (!more || !more->hasMore())
    footer->say("没有更多了");
  else if (more->isLost())
    footer->say("加载失败，点击重试");
  else if (hasFooter && more->isLoading())
    footer->turn();
  else
    footer->show(0);
  placeEnd(*footer, end);
}

void ListCore::State::placeEnd(ListEnd& end, double start) {
  const Size whole = list.size();
  // A list that scrolls across has its ends side by side with the rows, as high as the list.
  place(end, list.m_scroll.across ? Rect{start, 0, ListEnd::Length, whole.height}
                                  : Rect{0, start, whole.width, ListEnd::Length});
}

}  // namespace kx
