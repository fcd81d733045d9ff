/*
 * Hosts a script page inside another page's view. A load, a changed box or being attached asks for
 * an arrange, which makes the page once the box has a size and later only resizes it. Drawing and
 * touches are shifted into the page's own coordinates. Ending hands the page to the navigator,
 * which finishes it in a later event.
 */
#include "platform/services/HostScriptPageView.h"

#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/Goto.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/PageWindow.h"
#include "platform/views/Painter.h"

namespace kx {

// The navigator lays out only its stacked pages and the glass, so this page is laid out here.
HostScriptPageView::HostScriptPageView(Host& host) : m_host(host) {
  host.loop.afterTurn(m_life, [this] {
    if (m_page) m_page->window().layout();
  });
}

HostScriptPageView::~HostScriptPageView() { end(); }

void HostScriptPageView::load(std::string_view url, const Value& params) {
  end();
  m_url = url;
  m_params = params;
  arrangeSoon();
}

void HostScriptPageView::placeChildren(Rect box) {
  HostView::placeChildren(box);
  if (std::exchange(m_box, box) != box) arrangeSoon();
}

// The page is made once its size is known.
void HostScriptPageView::arrange() {
  if (m_box.empty()) return;
  if (m_page) return m_page->window().resize(m_box.size());
  if (m_host.navigator.knows(m_url)) begin();
}

void HostScriptPageView::begin() {
  Record params = m_params.isMap() ? m_params.copy() : Value::map();
  const Goto to{"goto_universal_velapage", "", params.set("url", m_url), ""};
  m_page = std::make_unique<PageHost>(m_host, PageRequest{m_url, to.pageParams(), ""});
  PageHost& page = *m_page;
  page.closer = [this] { end(); };
  page.window().onDamage = [this] { redraw(); };
  // Starting may already call the closer, which empties m_page; endLater keeps the page for a
  // later event, so `page` still holds below.
  m_host.loop.run([&] { page.start(m_box.size()); });
  page.post(page.life(), [&page] { page.window().appear(); });
}

// Code of the page itself may have led here, so it ends after the running event.
void HostScriptPageView::end() {
  if (!m_page) return;
  // Both callbacks capture this view, which may be gone before the waiting page is finished.
  m_page->closer = nullptr;
  m_page->window().onDamage = nullptr;
  m_host.navigator.endLater(std::move(m_page));
  redraw();
}

void HostScriptPageView::drawContent(Painter& painter, Rect box) const {
  if (!m_page) return;
  PageWindow& window = m_page->window();
  window.takeDamage();
  painter.save();
  painter.clip(box, look().corners);
  painter.shift(box.origin());
  window.paint(painter, {0, 0, box.width, box.height});
  painter.restore();
}

void HostScriptPageView::touched(const Touch& touch) {
  // With the box at (20, 100), a touch at (50, 130) reaches the page as (30, 30).
  if (m_page) m_page->window().touch(touch.phase, touch.at - m_box.origin());
}

bool HostScriptPageView::wheeled(Point delta) {
  if (m_page) m_page->window().wheel({m_box.width / 2, m_box.height / 2}, delta);
  return m_page != nullptr;
}

void HostScriptPageView::appearanceChanged() {
  if (m_page) m_page->window().changeAppearance();
}

}  // namespace kx
