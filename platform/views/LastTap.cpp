#include "platform/views/LastTap.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/Matrix.h"
#include "platform/views/PageWindow.h"
#include "platform/views/ViewBackend.h"
#include "platform/views/WindowTouch.h"

namespace kx {
namespace {

constexpr double Patience = 3;     // who waits longer begins anew
constexpr double Insistence = 2;   // who taps on for longer means what lies there
constexpr double ItsEffect = 0.1;  // seconds after a tap in which that opens something
constexpr double SlidesIn = 0.6;   // at most; what moves later is an ornament
constexpr double SlidesOut = 0.6;  // at most; what goes later after a tap goes by itself
constexpr double FingerWidth = 3 * WindowTouch::DragSlop;

double distance(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }

// On its page, which another one may cover.
bool isShown(const HostView* view) {
  if (!view || !view->window()) return false;
  while (view && !ViewBackend::isAir(*view)) view = view->parent();
  return !view;
}

}  // namespace

bool LastTap::isTooEarly(const HostView& taker, Point at) {
  look();
  return (isWaitingAt(at) && m_taker.get() != &taker) || isOnNewGround(taker) || isForCard(taker) ||
         isOnNewWish(taker, at, m_host.now() - OnItsWay);
}

bool LastTap::isMeant(const HostView& taker, Point at) {
  if (!isTooEarly(taker, at)) return true;
  if (isWaitingAt(at) && m_host.now() < m_time + Insistence) m_since = m_host.now();
  return false;
}

void LastTap::look() {
  lookAtTaps();
  lookAtGrounds();
  lookAtGuarded();
  m_scrolled.clear();
}

void LastTap::renewed(const HostView& place) {
  if (m_taker.isInside(place)) m_taker = {};
  if (m_there.isInside(place)) m_since = m_host.now(), m_needs = ReadingTime;
  const auto ground = std::ranges::find(m_grounds, Known(place), &Ground::view);
  if (ground != m_grounds.end() && m_host.now() > m_acted + ItsEffect) ground->since = m_host.now();
}

// ---- Where he has just tapped

void LastTap::hit(const HostView& taker, Rect area, Point at) {
  const Matrix onScreen = m_host.navigator.top()->window().onScreen();
  m_taker = m_there = taker;
  m_area = onScreen.around(area);
  m_at = onScreen(at);
  m_time = m_host.now();
  m_since = LongAgo;  // nothing else has come there yet
  m_pages = m_host.navigator.pages().size();
}

// A list may take its cells out and put them back at once. What the user himself has scrolled there, he has looked for.
void LastTap::lookAtTaps() {
  if (const HostView* taker = m_taker.get(); !taker || !taker->window()) m_taker = {};
  if (m_host.now() > m_time + Patience) return;
  const Known there = whatLiesThere();
  if (std::exchange(m_there, there) == there) return;
  m_since = isScrolled(there) ? LongAgo : m_host.now();
  // Who closes a page has seen the one below before.
  const bool hasClosedPage = m_host.navigator.pages().size() < m_pages && m_host.now() <= m_time + ItsEffect;
  m_needs = hasClosedPage ? OnItsWay : ReadingTime;
}

LastTap::Known LastTap::whatLiesThere() const {
  const PageHost* page = m_host.navigator.top();
  if (!page) return {};
  const Point at = page->window().onScreen().inverse()(m_at);
  const HostView* there = at.y < 0 ? &page->window() : ViewBackend::takerAt(page->window(), at);
  return there ? Known(*there) : Known();
}

// What has stood beside the first taker is meant, however near it lies: the next digit.
bool LastTap::isWaitingAt(Point at) const {
  if (m_host.now() >= m_since + m_needs) return false;
  const Point there = m_host.navigator.top()->window().onScreen()(at);
  const double away = distance(there, m_at);
  return away <= WindowTouch::DragSlop || (away <= FingerWidth && m_area.contains(there));
}

// ---- Cards, sheets and pages

void LastTap::acted() { m_acted = m_lastAct = m_host.now(); }
void LastTap::newsCame() { m_acted = LongAgo; }

bool LastTap::hasJustCome(const HostView& card) {
  look();
  return std::ranges::any_of(m_grounds, [&](const Ground& each) {
    return m_host.now() < std::max(each.came, each.since) + OnItsWay && card.isInside(*each.view.get());
  });
}

bool LastTap::isOnNewGround(const HostView& taker) const {
  return std::ranges::any_of(m_grounds, [&](const Ground& each) {
    return m_host.now() < each.since + OnItsWay && taker.isInside(*each.view.get());
  });
}

// The tap was on its way to a card that has gone. Nobody holds a card, so whoever holds a button below it means that,
// such as the one with which he speaks.
bool LastTap::isForCard(const HostView& taker) const {
  const auto* handlers = ViewBackend::handlersOf(taker);
  const bool isHeld = handlers && handlers->touch && !handlers->tap;
  return !isHeld && m_host.now() < m_cardWent + OnItsWay;
}

void LastTap::lookAtGrounds() {
  const std::vector<Ground> before = std::exchange(m_grounds, {});
  const std::size_t depth = m_host.navigator.pages().size();
  m_isUncovered = depth < std::exchange(m_depth, depth);
  const PageHost* page = m_host.navigator.top();
  if (!page) return;
  const auto isReadBelow = [&](const Ground& each) {
    const HostView* card = each.view.get();
    const PageWindow* below = card ? card->window() : nullptr;
    return below && below != &page->window() && below != card && m_host.now() >= each.since + OnItsWay;
  };
  std::ranges::copy_if(before, std::back_inserter(m_grounds), isReadBelow);
  lookAtGround(page->window(), before);
  if (!before.empty() && hasGoneByItself(before.back())) m_cardWent = m_host.now();
}

bool LastTap::hasGoneByItself(const Ground& ground) const {
  const HostView* view = ground.view.get();
  const bool stands = isShown(view) && (view == view->window() || ViewBackend::isGround(*view));
  return ground.hears && !stands && m_host.now() > m_lastAct + SlidesOut;
}

// Only what is large can hold a ground. A card that still slides in, or grows, can't be read yet. What scrolls is no
// card, nor are its rows, however high: a list puts them back as it fills itself anew. Whoever closes a page has seen
// the one below, but maybe not the card that has come there meanwhile.
void LastTap::lookAtGround(const HostView& view, const std::vector<Ground>& before) {
  const Size size = view.size(), page = view.window()->size();
  if (ViewBackend::isAir(view) || size.width < page.width || size.height < page.height / 2) return;
  if (dynamic_cast<const ScrollCore*>(&view)) return;
  const bool isPage = &view == view.window();
  if (isPage || ViewBackend::isGround(view)) {
    const auto known = std::ranges::find(before, Known(view), &Ground::view);
    const bool isWished = m_host.now() <= m_acted + ItsEffect && (isPage || !m_isUncovered);
    const double fresh = isWished ? LongAgo : m_host.now();
    Ground now = known == before.end() ? Ground{view, m_host.now(), fresh, fresh + SlidesIn, {}, false} : *known;
    if (m_host.now() < now.slidesUntil && !isPage && !view.children().empty()) {
      const Rect card = view.children().back()->frameInWindow();
      if (std::exchange(now.card, card) != card) now.since = m_host.now();
    }
    now.hears = now.hears || ViewBackend::hearsWithin(view);
    m_grounds.push_back(now);
  }
  for (const Ref<HostView>& child : view.children()) lookAtGround(*child, before);
}

// ---- What says so

void LastTap::guard(HostView& view, std::string wish) {
  std::erase_if(m_guarded, [&](const Guarded& each) { return !each.view.get() || each.view.get() == &view; });
  if (!wish.empty()) m_guarded.push_back({view, std::move(wish)});
}

// Lists take the taps on their rows.
bool LastTap::isOnNewWish(const HostView& taker, Point at, double sinceThen) const {
  return std::ranges::any_of(m_seen, [&](const Seen& each) {
    const HostView& view = *each.view.get();
    const bool isOn = taker.isInside(view) || (view.isInside(taker) && view.frameInWindow().contains(at));
    return isOn && each.since > sinceThen;
  });
}

bool LastTap::hasChangedSince(double began, const HostView& taker, Point at) {
  look();
  return isOnNewWish(taker, at, began);
}

// Lists put their rows into other cells as they like, so a wish is known by its name, not by its view. Who comes back
// from another page has seen it before.
void LastTap::lookAtGuarded() {
  const std::vector<Seen> before = std::exchange(m_seen, {});
  const PageHost* top = m_host.navigator.top();
  for (const Guarded& each : m_guarded) {
    const HostView* view = each.view.get();
    if (!isShown(view)) continue;
    const PageWindow* window = view->window();
    const Point at = view->frameInWindow().center();
    const auto known = std::ranges::find_if(before, [&](const Seen& seen) {
      return seen.window == window && seen.wish == each.wish && distance(seen.at, at) <= WindowTouch::DragSlop;
    });
    if (known != before.end())
      m_seen.push_back({*view, window, each.wish, known->at, known->since});
    else if (top && window == &top->window())
      m_seen.push_back({*view, window, each.wish, at, isScrolled(each.view) ? LongAgo : m_host.now()});
  }
}

// ---- What he has scrolled. A list may glide on while he taps elsewhere.

void LastTap::scrolled(const HostView& view) { m_scrolled.emplace_back(view); }

bool LastTap::isScrolled(const Known& view) const {
  return std::ranges::any_of(m_scrolled, [&](const Known& each) { return each.get() && view.isInside(*each.get()); });
}

}  // namespace kx
