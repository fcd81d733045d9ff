/*
 * Shows a card on a dim ground that fills its parent. The constructor sets the size and starts the
 * zoom in; dismiss() starts the same movement backwards, and the view is silenced when the card's
 * animation ends. With `inColumn`, the card's width follows the page's column whenever the size
 * changes.
 */
#include "nimbus/core/widgets/ZoomCard.h"

#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "platform/PageHost.h"
#include "platform/views/PageWindow.h"

namespace kx::nimbus {

ZoomCard::ZoomCard(PageHost& page, const Look& look) : m_page(page), m_look(look) {
  fill().background(black(look.dim)).swallow().onLeave([this] {
    if (m_look.closesOutside) dismiss();
  });
  m_card = add<HostLinearLayout>().size(look.width, look.height).margin(Insets::all(15)).center();
  // It also fits when the phone is folded meanwhile.
  if (look.width.isFixed()) m_card->width(Dim::match()).maxWidth(look.width.points());
  if (look.height.isFixed()) m_card->height(Dim::match()).maxHeight(look.height.points());
  if (look.inColumn) page.window().onSize(m_life, [this](Size) { fitColumn(); });
  m_card->corner(15).clip().swallow();
  m_card->contentGravity({Align::Center, Align::Start});
  zoom(true);
}

void ZoomCard::fitColumn() {
  constexpr double Beside = 30;
  // A column of 390 gives 390 - 60 = 330; a `shape` of 1.2 then allows a height of 396. With a
  // `shape` of 0 the height from the constructor stays.
  const double width = ScreenMetrics::of(m_page).column - 2 * Beside;
  m_card->width(Dim::match()).maxWidth(width);
  if (m_look.shape > 0) m_card->height(Dim::match()).maxHeight(width * m_look.shape);
}

void ZoomCard::zoom(bool in) {
  const auto move = [&](HostView& view) {
    return m_page.animate(view).alpha(in ? 0 : 1, in ? 1 : 0).seconds(0.2).curve(Curve::Accel);
  };
  // The ground only fades, while the card fades and scales, by default from 0.4 to 1.
  move(*this).start();
  move(*m_card)
      .scale(in ? m_look.from : 1, in ? 1 : m_look.from)
      .onEnd(m_life,
             [this, in](bool) {
               if (!in) silence(*this);
             })
      .start();
}

void ZoomCard::dismiss() {
  // The flag is never reset: a second call would start the fade again from full strength.
  if (std::exchange(m_isLeaving, true)) return;
  enabled(false);
  zoom(false);
}

ZoomCard& openZoomCard(PageHost& page, const ZoomCard::Look& look) {
  return page.window().above(PageWindow::Above::Dialog).add<ZoomCard>(page, look);
}

}  // namespace kx::nimbus
