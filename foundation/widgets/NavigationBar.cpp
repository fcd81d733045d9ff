/*
 * Builds a page's top bar and lets the page adjust it through chained setters. The bar spans the
 * status bar plus a row of 44 points; the row sits at the bottom, so its contents stay clear of
 * the status bar. Subtitle, red point and line are created hidden and wait for their setters. A
 * tap on the way back goes through back, which ends by closing the page.
 */
#include "foundation/widgets/NavigationBar.h"

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/safeClick.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"

namespace kx {

double NavigationBar::heightOn(const PageHost& page) { return ScreenMetrics::of(page).statusBarHeight + Row; }

NavigationBar::NavigationBar(PageHost& page, std::string_view title) : m_page(page) {
  width(Dim::match()).height(heightOn(page)).top(0);
  m_row = add<HostView>().width(Dim::match()).height(Row).bottom(0);
  m_title = m_row->add<HostLabel>()
                .text(title)
                .font(18, Weight::Bold)
                .color(Ink)
                .maxWidth(page.host().system.screen.width - 100)
                .center();
  m_subtitle = m_row->add<HostLabel>().centerX().bottom(2).gone();
  // The tap area is 51 wide, the 15 points before the picture and its 36, so a touch at the very
  // edge counts too.
  m_wayBack = m_row->add<HostView>().size(51, Row).left(0).onTap([this] { back(); });
  m_back = m_wayBack->add<HostImageView>().image("back_dark").size(36, 36).padding(Insets::all(6)).left(15).centerY();
  m_right = m_row->add<HostLinearLayout>().across().height(Dim::match()).right(15).contentGravity({.y = Align::Center});
  m_point = m_row->add<HostView>().size(7, 7).corner(3.5).background(Color{255, 0, 0}).right(18).top(8).gone();
  m_line = add<HostView>().width(Dim::match()).height(0.5).bottom(0).background(Hairline).gone();
}

void NavigationBar::back() {
  safeClick(m_page, *m_wayBack);
  // The handler runs while the page is still open and has no say in whether it closes.
  if (m_onBack) m_onBack();
  m_page.close();
}

NavigationBar& NavigationBar::title(std::string_view text) {
  m_title->text(text);
  return *this;
}
NavigationBar& NavigationBar::titleSize(double points) {
  m_title->font(points, Weight::Bold);
  return *this;
}
NavigationBar& NavigationBar::titleColor(Color color) {
  m_title->color(color);
  return *this;
}

NavigationBar& NavigationBar::subtitle(std::string_view text, double size, Color color) {
  m_subtitle->text(text).font(size).color(color).gone(text.empty());
  // The title moves up 8 points to make room for the subtitle, and an empty text brings it back to
  // the middle.
  m_title->centerY(text.empty() ? 0 : -8);
  return *this;
}

NavigationBar& NavigationBar::backPicture(std::string_view address, std::string_view dark) {
  m_back->image(address, dark);
  return *this;
}
NavigationBar& NavigationBar::onBack(std::function<void()> handler) {
  m_onBack = std::move(handler);
  return *this;
}
NavigationBar& NavigationBar::redPoint(bool shown) {
  m_point->gone(!shown);
  return *this;
}
NavigationBar& NavigationBar::line(bool shown) {
  m_line->gone(!shown);
  return *this;
}

}  // namespace kx
