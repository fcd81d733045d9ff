#include "platform/views/LastTap.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostScrollView.h"
#include "platform/views/PageWindow.h"
#include "platform/views/ViewBackend.h"
#include "platform/views/WindowTouch.h"

namespace kx {
namespace {

constexpr double Patience = 3;     // who waits longer begins anew
constexpr double Insistence = 2;   // who taps on for longer means what lies there
constexpr double ItsEffect = 0.1;  // seconds after a tap in which that opens something
constexpr double SlidesIn = 0.6;   // at most; what moves later is an ornament
constexpr double FingerWidth = 3 * WindowTouch::DragSlop;

// On its page, which another one may cover.
bool isShown(const HostView& view) {
  if (!view.window()) return false;
  const HostView* each = &view;
  while (each && !ViewBackend::isAir(*each)) each = each->parent();
  return !each;
}

}  // namespace

// A view that has left its page under the finger may end at any time, without a word to us.
void LastTap::hit(const HostView& taker, Rect area, Point at) {
  m_taker = m_there = taker.window() ? &taker : nullptr;
  m_area = area;
  m_at = at;
  m_time = m_host.now();
  m_since = LongAgo;  // nothing else has come there yet
}

void LastTap::acted() { m_acted = m_host.now(); }

bool LastTap::isTooEarly(const HostView& taker, Point at) {
  look();
  const auto hasJustCome = [&](const Seen& each) {
    return m_host.now() < each.since + OnItsWay && isOn(*each.view, taker, at);
  };
  const auto isOnNewGround = [&](const Ground& each) {
    return m_host.now() < each.since + OnItsWay && taker.isInside(*each.view);
  };
  return std::ranges::any_of(m_seen, hasJustCome) || std::ranges::any_of(m_grounds, isOnNewGround) ||
         (&taker != m_taker && isWaitingAt(at));
}

bool LastTap::hasChangedSince(double began, const HostView& taker) {
  look();
  return std::ranges::any_of(m_seen,
                             [&](const Seen& each) { return each.since > began && taker.isInside(*each.view); });
}

void LastTap::insisted(Point at) {
  if (isWaitingAt(at) && m_host.now() < m_time + Insistence) m_since = m_host.now();
}

bool LastTap::isWaitingAt(Point at) const { return m_host.now() < m_since + ReadingTime && isSamePlace(at); }

// What has stood beside the first taker is meant, however near it lies: the next digit.
bool LastTap::isSamePlace(Point at) const {
  const Point way = at - m_at;
  const double distance = std::hypot(way.x, way.y);
  return distance <= WindowTouch::DragSlop || (distance <= FingerWidth && m_area.contains(at));
}

void LastTap::look() {
  lookAtGrounds();
  lookAtGuarded();
  if (const Ref<HostView> left = std::exchange(m_leaving, nullptr); left && !left->window()) m_taker = nullptr;
  if (m_host.now() > m_time + Patience) return;
  const HostView* there = whatLiesThere();
  if (std::exchange(m_there, there) != there) m_since = m_host.now();
}

void LastTap::lookAtGrounds() {
  const std::vector<Ground> before = std::exchange(m_grounds, {});
  if (const PageHost* page = m_host.navigator.top()) lookAtGround(page->window(), before);
}

// Only what is large can hold a ground. A card that still slides in, or grows, can't be read yet. What scrolls is no
// card, nor are its rows, however high: a list puts them back as it fills itself anew.
void LastTap::lookAtGround(const HostView& view, const std::vector<Ground>& before) {
  const Size size = view.size(), page = view.window()->size();
  if (ViewBackend::isAir(view) || size.width < page.width || size.height < page.height / 2) return;
  if (dynamic_cast<const ScrollCore*>(&view)) return;
  const bool isPage = &view == view.window();
  if (isPage || ViewBackend::isGround(view)) {
    const auto known = std::ranges::find(before, &view, &Ground::view);
    const double fresh = m_host.now() <= m_acted + ItsEffect ? LongAgo : m_host.now();
    Ground now = known == before.end() ? Ground{&view, fresh, fresh} : *known;
    if (m_host.now() < now.came + SlidesIn && !isPage && !view.children().empty()) {
      const Rect card = view.children().back()->frameInWindow();
      if (std::exchange(now.card, card) != card) now.since = m_host.now();
    }
    m_grounds.push_back(now);
  }
  for (const Ref<HostView>& child : view.children()) lookAtGround(*child, before);
}

void LastTap::guard(HostView& view, std::string wish) {
  std::erase_if(m_guarded, [&](const Guarded& each) { return !each.life.on() || each.view == &view; });
  if (!wish.empty()) m_guarded.push_back({&view, view, std::move(wish)});
}

// Lists put their rows into other cells as they like, so a wish is known by its name, not by its view. Who comes back
// from another page has seen it before.
void LastTap::lookAtGuarded() {
  const std::vector<Seen> before = std::exchange(m_seen, {});
  const double fresh = std::exchange(m_scrolled, false) ? LongAgo : m_host.now();
  const PageHost* top = m_host.navigator.top();
  for (const Guarded& each : m_guarded) {
    if (!each.life.on() || !isShown(*each.view)) continue;
    const PageWindow* window = each.view->window();
    const Point at = each.view->frameInWindow().center();
    const auto known = std::ranges::find_if(before, [&](const Seen& seen) {
      return seen.window == window && seen.wish == each.wish &&
             std::hypot(seen.at.x - at.x, seen.at.y - at.y) <= WindowTouch::DragSlop;
    });
    if (known != before.end())
      m_seen.push_back({each.view, window, each.wish, known->at, known->since});
    else if (top && window == &top->window())
      m_seen.push_back({each.view, window, each.wish, at, fresh});
  }
}

// Lists take the taps on their rows.
bool LastTap::isOn(const HostView& view, const HostView& taker, Point at) const {
  if (taker.isInside(view)) return true;
  const PageWindow& window = *view.window();
  return view.isInside(taker) && view.frameInWindow().contains(window.toOwn(at - cornerOf(window)));
}

const HostView* LastTap::whatLiesThere() const {
  const PageHost* page = m_host.navigator.top();
  if (!page) return nullptr;
  const Point at = page->window().toOwn(m_at - cornerOf(page->window()));
  return at.y < 0 ? &page->window() : ViewBackend::takerAt(page->window(), at);
}

Point LastTap::cornerOf(const PageWindow& window) {
  return {0, std::max(0., window.page().host().system.screen.height - window.sizeOnScreen().height)};
}

void LastTap::renewed(const HostView& place) {
  if (m_taker && m_taker->isInside(place)) m_taker = nullptr;
  if (m_there && m_there->isInside(place)) m_since = m_host.now();
  const auto ground = std::ranges::find(m_grounds, &place, &Ground::view);
  if (ground != m_grounds.end() && m_host.now() > m_acted + ItsEffect) ground->since = m_host.now();
}

void LastTap::left(HostView& view) {
  if (m_taker == &view) m_leaving = view;
  if (m_there == &view) m_there = nullptr;
  std::erase_if(m_grounds, [&view](const Ground& each) { return each.view == &view; });
}

void LastTap::closed(const PageWindow& window) {
  std::erase_if(m_grounds, [&window](const Ground& each) { return each.view == &window; });
  if (m_taker == &window) m_taker = nullptr;
  if (m_there == &window) m_there = nullptr;
}

}  // namespace kx
