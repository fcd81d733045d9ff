/*
 * Announces streamers in a single bar below the title bar, one after another. Callers queue rows
 * with addQueue and then call play, which shows the first at once and leaves the rest to a ticker.
 */
#include "live_feed/page/OpenLiveView.h"

#include "foundation/color/palette.h"
#include "foundation/widgets/NavigationBar.h"
#include "live_feed/core/LiveContext.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/HostImageView.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx::live {
namespace {

// Shown and faded out takes 4.3 seconds, so the bar is gone before the next tip is due.
constexpr double Height = 45, SecondsBetween = 5, SecondsShown = 4;

}  // namespace

OpenLiveView::OpenLiveView(LiveContext& live) : m_live(live), m_ticks(live.page().loop(), SecondsBetween) {
  m_bar = live.page().window().add<HostView>().left(10).right(10).top(NavigationBar::heightOn(live.page()));
  m_bar->height(Height).corner(Height / 2).clip().background(Azure).gone();
  // Reads m_shown when tapped, so one handler serves every tip.
  m_bar->onTap([this] { m_live.executeGoto(m_shown); });
  m_bar->add<HostImageView>().image("live_now_white").size(16, 16).left(15).centerY();
  m_title = m_bar->add<HostLabel>().font(16).color(white()).left(35).right(15).centerY();
}

void OpenLiveView::addQueue(const Value& row) { m_waiting.push_back(row); }

void OpenLiveView::play() {
  if (!m_live.isInSight()) closeAnim();  // the answer has come late
  if (m_waiting.empty()) return;
  m_ticks.start([this] { tryPlayAnim(); });
  tryPlayAnim();
}

void OpenLiveView::tryPlayAnim() {
  // The ticker runs on after the last tip and stops at the first tick that finds nothing waiting.
  if (m_waiting.empty()) return m_ticks.stop();
  const Value row = m_waiting.front();
  // Removed before it is shown, so a row without words uses up its turn instead of blocking the
  // queue.
  m_waiting.pop_front();
  playAnim(row);
}

// Later news of a row that waits may have taken its words.
void OpenLiveView::playAnim(const Value& row) {
  if (row["tip_text"].text().empty()) return;
  // Ends the hiding that is still planned for the tip before, which would otherwise take this one
  // away too early.
  m_shows.restart();
  m_shown = row;
  m_title->text(row["tip_text"].text());
  m_bar->gone(false);
  PageHost& page = m_live.page();
  page.host().lastTap.guard(*m_bar, row["kanuid"].text());
  page.animate(*m_bar).scaleY(0, 1).alpha(0, 1).seconds(0.2).curve(Curve::Overshoot).start();
  page.after(SecondsShown, m_shows, [this, &page] {
    const auto hide = [this](bool) { m_bar->gone(); };
    page.animate(*m_bar).alpha(1, 0).seconds(0.3).onEnd(m_shows, hide).start();
  });
}

}  // namespace kx::live
