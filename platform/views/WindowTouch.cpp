#include "platform/views/WindowTouch.h"

#include <cmath>
#include <utility>

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"
#include "platform/views/ViewBackend.h"

namespace kx {

void WindowTouch::handle(Touch::Phase phase, Point at) {
  switch (phase) {
    case Touch::Begin: return begin(at);
    case Touch::Move: return move(at);
    case Touch::End: return end(at);
    case Touch::Cancel: return cancel();
  }
}

void WindowTouch::begin(Point at) {
  cancel();
  m_start = m_last = at;
  m_began = m_window.page().host().now();
  m_moved = false;
  m_taker = Ref<HostView>(ViewBackend::takerAt(m_window, at));
  const bool stopped = pressScrollers(at);
  m_heard = m_taker && m_taker->isEnabled() && !stopped && isMeant(at);
  m_mayTap = m_heard;
  if (!m_heard) return;
  if (const auto* handlers = ViewBackend::handlersOf(*m_taker); handlers && handlers->longPress) {
    m_window.page().after(LongPressTime, m_life, [this] { longPress(); });
  }
  tell(Touch::Begin, at);
}

// Also those that lie above the view that takes the touch: a gliding list stops under any finger.
bool WindowTouch::pressScrollers(Point at) {
  bool stopped = false;
  ViewBackend::visitAt(m_window, at, [&](HostView& view) {
    stopped = ViewBackend::pressed(view) || stopped;
    return !view.isEnabled();
  });
  return stopped;
}

// A page that lies inside another gets only what was meant for the view that holds it.
bool WindowTouch::isOnTop() const { return m_window.page().host().navigator.top() == &m_window.page(); }

bool WindowTouch::isMeant(Point at) const { return !isOnTop() || m_window.page().host().lastTap.isMeant(*m_taker, at); }

// Views that follow the finger know what it has pressed.
bool WindowTouch::hasChanged(const HostView& taker) const {
  const auto* handlers = ViewBackend::handlersOf(taker);
  return !(handlers && handlers->touch) && m_window.page().host().lastTap.hasChangedSince(m_began, taker, m_start);
}

void WindowTouch::remember(const HostView& taker, Point at) const {
  if (!ViewBackend::hears(taker)) return;
  LastTap& last = m_window.page().host().lastTap;
  last.acted();
  if (isOnTop()) last.hit(taker, taker.frameInWindow(), at);
}

void WindowTouch::move(Point at) {
  m_last = at;
  const Point way = at - m_start;
  if (!m_dragger && (m_moved || std::hypot(way.x, way.y) >= DragSlop)) {
    if (!std::exchange(m_moved, true)) m_life.restart();  // what moves is no long press
    findDragger(at);
  }
  if (std::hypot(way.x, way.y) >= SwipeSlop) m_mayTap = false;
  tell(Touch::Move, at);
}

// Asked at every step: a finger that began sideways may still turn to where a list scrolls.
void WindowTouch::findDragger(Point at) {
  if (!m_taker) return;
  if (const auto* handlers = ViewBackend::handlersOf(*m_taker); handlers && handlers->touch && handlers->keepsTouch)
    return;
  for (HostView* view = m_taker.get(); view; view = view->parent()) {
    if (!ViewBackend::wantsDrag(*view, at - m_start)) continue;
    const Ref<HostView> dragger(*view);
    tell(Touch::Cancel, at);
    m_dragger = dragger;
    return tell(Touch::Begin, m_start);
  }
}

void WindowTouch::end(Point at) {
  m_last = at;
  const Ref<HostView> taker = m_taker;
  if (m_mayTap && hasChanged(*taker)) return cancel();
  const bool mayTap = m_mayTap && !m_dragger && !pressScrollers(at);  // they may have changed under the finger
  if (!m_moved && !(taker && ViewBackend::hearsTaps(*taker))) m_window.missed();
  if (mayTap) remember(*taker, at);
  tell(Touch::End, at);
  finish();
  if (!mayTap || !taker->isEnabled() || taker->window() != &m_window) return;
  const Rect box{0, 0, taker->size().width, taker->size().height};
  const auto* handlers = ViewBackend::handlersOf(*taker);
  if (!handlers || !box.contains(taker->fromWindow(at))) return;
  if (handlers->back && m_window.keepWords(*taker)) return;
  if (const auto tap = handlers->tap) tap();  // a copy: the handler may end its view
}

void WindowTouch::cancel() {
  tell(Touch::Cancel, m_last);
  finish();
}

void WindowTouch::finish() {
  m_mayTap = false;
  m_taker = m_dragger = nullptr;
  m_life.restart();
}

void WindowTouch::longPress() {
  const Ref<HostView> taker = m_taker;
  if (!taker || taker->window() != &m_window || !taker->isEnabled()) return;
  const auto* handlers = ViewBackend::handlersOf(*taker);
  if (!handlers || !handlers->longPress) return;
  m_mayTap = false;
  m_window.page().host().lastTap.acted();
  const auto longPress = handlers->longPress;
  longPress();
}

// Whoever has left the window meanwhile hears nothing more.
void WindowTouch::tell(Touch::Phase phase, Point at) {
  const Ref<HostView> hearer = m_dragger ? m_dragger : m_taker;
  if (!hearer || hearer->window() != &m_window) return;
  const Touch touch{phase, hearer->fromWindow(at), at};
  if (m_dragger) return ViewBackend::dragged(*hearer, touch);
  if (!m_heard) return;
  ViewBackend::touched(*hearer, touch);
  const auto* handlers = ViewBackend::handlersOf(*hearer);
  if (!handlers) return;
  if (const auto handler = handlers->touch) handler(touch);
}

// It moves what a finger could move there.
void WindowTouch::wheel(Point at, Point delta) {
  for (Ref<HostView> view(ViewBackend::takerAt(m_window, at)); view && view->isEnabled();
       view = Ref<HostView>(view->parent())) {
    if (ViewBackend::wheeled(*view, delta)) return;
  }
}

}  // namespace kx
