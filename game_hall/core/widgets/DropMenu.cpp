/*
 * Builds a menu as a dimmed overlay over the whole layer with a panel below the bar. The overlay
 * is made once, hidden, and show and hide only switch it, so rows and their dots keep their state
 * between openings. The callbacks hold "this", so the menu must stay at its address.
 */
#include "game_hall/core/widgets/DropMenu.h"

#include <utility>

#include "foundation/color/palette.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/safeClick.h"
#include "game_hall/core/HallContext.h"
#include "platform/views/HostLabel.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {

DropMenu::DropMenu(HallContext& hall, HostView& layer, Look look) : m_hall(hall) {
  m_overlay = layer.add<HostView>().fill().background(black(0.4)).gone().onLeave([this] { hide(); });
  m_panel = m_overlay->add<HostLinearLayout>().width(look.width).right(look.right);
  m_panel->top(hall.statusBar() + HallContext::NavigationBar + look.gap).background(white()).corner(15).swallow();
  if (!look.grows) return;
  // Follows the window's size: a width of 148 at scale 1.2 becomes 177.6.
  hall.page().window().onSize(
      *m_panel, [this, width = look.width](Size) { m_panel->width(width * ScreenMetrics::of(m_hall.page()).scale); });
}

DropMenu::Row DropMenu::add(std::string_view icon, std::string_view title, std::function<void()> action) {
  HostView& row = m_panel->add<HostView>().width(Dim::match()).height(50);
  HostImageView& picture = row.add<HostImageView>().image(icon).size(24, 24).fit(PictureFit::Fit).left(18).centerY();
  // Starts hidden; the caller switches it through the returned Row.
  HostView& dot = row.add<HostView>().size(8, 8).corner(4).background(Color{255, 59, 48}).left(37).top(11).gone();
  row.add<HostLabel>().text(title).font(15).color(Ink).left(54).centerY();
  row.onTap([this, &row, action = std::move(action)] {
    safeClick(m_hall.page(), row);
    // Closes first, so the menu is already gone when the action opens something.
    hide();
    action();
  });
  return {picture, dot};
}

void DropMenu::show() { m_overlay->gone(false).bringToFront(); }

void DropMenu::hide() { m_overlay->gone(); }

}  // namespace kx::hall
